#include "client/economy/inventory/user_item_details.h"

#include "api/economy/item_service.h"
#include "client/cells/items/item_details.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/feature_manager.h"
#include "client/frame/rules.h"
#include "client/frame/text/translate.h"
#include "client/map/hud/main_scene_ui_controller.h"
#include "client/map/main_scene_controller.h"
#include "client/map/reveals/blueprint_reveal.h"
#include "client/net/api_controller.h"
#include "client/net/current.h"
#include "design/costs/cost_reward_string.h"
#include "model/lists.h"
#include "model/user/impacted_user_data.h"
#include "model/user/user.h"
#include "model/user/user_side_tables.h"

namespace client {

using namespace engine;
using Extension = UserItemDetailsMenuPanelExtension;

namespace {

void RevealBlueprint(const std::string& templateName, const game::ZVItemDesign& blueprint, const game::Text& reward) {
    auto unlocked = Rules().GetDesigns().buildings.FindAll([&](const game::ZVBuildingDesign& design) {
        return !design.visualRequirementString.empty() && design.visualRequirementString == reward;
    });
    if (unlocked.empty()) return;
    std::ranges::sort(unlocked, {}, [](const auto& design) { return design->ModelId(); });
    App::Current()
        .templates.Create(templateName, *GameSceneController::CurrentUIController().GetAlertContainer())
        ->Find<BlueprintUnlockAniController>()
        ->InitBlueprintAni(blueprint.ZvModelAssetDesign(Rules()), unlocked);
}

void RevealGifts(const game::OpenGiftBoxResponse& answer) {
    const auto reward = game::CostRewardStringHelper::ExtractFromString(Rules(), answer.rewardString);
    if (!reward->HasItems() || !MainSceneController::instance) return;
    // Absent, the overlay would leave its badge on everything.
    game::List<game::Text> newIds = game::Empty;
    if (answer.impactedUserData) newIds.Edit() = answer.impactedUserData->newUnlockedItemDesignIds.Get();
    MainSceneController::instance->ShowOpenGiftBoxAnimation(reward->allItems, newIds);
}

// Over the request routine's alert with the server's own words.
void OfferSupport(const game::ApiResponseBase& answer, bool isBluePrint) {
    if (!answer.status || answer.status->code != game::ApiStatusCode::CriticalError) return;
    const std::string start = isBluePrint ? "It appears an error has occured with this blueprint. Please contact "
                                          : "It appears an error has occured with this gift box. Please contact ";
    AlertController::ShowErrorAlert(Translate("Oops"),
                                    Translate(start + Configuration::SupportEmail() + " for support."));
}

}  // namespace

void Extension::Bind(Binder& binder) {
    BIND(binder, blueprintUnlockPrefab_, canvasGroup_, useButton_, discardButton_, sellButton_, otherButtons_,
         &Extension::UseButtonClicked, &Extension::DiscardButtonClicked, &Extension::SellButtonClicked);
}

ItemDetailsMenuPanel& Extension::Panel() const { return *GetObject().Find<ItemDetailsMenuPanel>(); }

void Extension::Close() const {
    if (Panel().IsShown()) Panel().HandleClose();
}

void Extension::InitPanel(game::Ref<game::ZVUserItem> item) { item ? Init(item->ItemDesign(Rules()), item) : Close(); }

void Extension::Init(game::Ref<const game::ZVItemDesign> itemDesign, game::Ref<game::ZVUserItem> userItem) {
    itemDesign_ = itemDesign ? std::move(itemDesign) : std::make_shared<game::ZVItemDesign>();
    userItem_ = std::move(userItem);
    tracker_.Cleanup();
    tracker_.AddTracker(userItem_, [this] { UpdateUI(); });
    UpdateUI();
}

void Extension::UpdateUI() {
    if (userItem_->count() <= 0) return Close();
    Panel().Init(*userItem_);
    const game::Text& id = itemDesign_->itemDesignId;
    const bool isOwn = userItem_->IsOwnItem(Rules());
    const bool sells = isOwn && itemDesign_->IsTradable();
    const bool combines = isOwn && !game::ZVItemDesign::GetFormulasThatConsumeItemDesign(Rules(), id).empty();
    sellButton_->GetObject().SetActive(sells);
    discardButton_->GetObject().SetActive(combines);
    otherButtons_->SetActive(sells || combines);
    ShowUseButton(isOwn);

    const game::ZVUserUnlock* unlocks = Rules().ItemDesignUnlocked();
    if (isOwn && !id.empty() && unlocks && !game::Contains(unlocks->checkedDesignIds, id))
        APIController::Instance()->MarkItemAsCheckedInInventory(id.str());
}

void Extension::ShowUseButton(bool isOwn) {
    const game::ZVItemDesign& design = *itemDesign_;
    useButton_->GetObject().SetActive(isOwn && (design.IsGiftBox() || design.IsFurniture() || design.IsVehicle()));
    if (!canvasGroup_->GetRect()->interactable) return;  // it tells of a request that is under way
    if (design.IsFurniture()) useButton_->SetText(Translate("Send"));
    if (!design.IsVehicle()) return;
    const bool isEquipped = CurrentPlayer() && CurrentPlayer()->vehicleItemDesignId == design.itemDesignId;
    useButton_->SetText(isEquipped ? Translate("Equipped") : Translate("Equip"));
    if (isEquipped) useButton_->SetInteractable(false);
}

void Extension::SetUsable(bool isUsable, const std::string& useText) {
    canvasGroup_->GetRect()->interactable = isUsable;
    useButton_->SetText(useText);
}

bool Extension::MayOpen() const {
    if (AlertController::ShowKnownBlueprintAlert(*itemDesign_)) return false;
    const auto box = itemDesign_->GetAdditionalObject<game::GiftBox>();
    const auto content = box ? game::CostRewardStringHelper::ExtractFromString(Rules(), box->rewardString) : nullptr;
    if (CurrentPlayer()->EnoughInventorySpaceToOpen(Rules(), *itemDesign_, content)) return true;
    AlertController::ShowBasicAlert(Translate("Not enough space"),
                                    Translate("You don't have enough inventory space for what is in it"));
    return false;
}

void Extension::UseButtonClicked() {
    if (itemDesign_->IsGiftBox() && !MayOpen()) return;
    canvasGroup_->GetRect()->interactable = false;
    if (itemDesign_->IsGiftBox()) {
        useButton_->SetText(Translate("Using..."));
        OpenBoxAction(!itemDesign_->HasDesignTag("giftbox"));
    } else if (itemDesign_->IsFurniture()) {
        if (const auto hud = MainSceneUIController::instance) hud->OpenAssetMenuPanel(userItem_);
        Close();
    } else if (itemDesign_->IsVehicle()) {
        Equip();
    } else {
        AlertController::ShowBasicAlert(Translate("Can't use"),
                                        Translate("This item can't be used currently. Check back later."));
        SetUsable(true, Translate("Use"));
        useButton_->SetInteractable(false);
    }
}

void Extension::Equip() {
    useButton_->SetInteractable(false);
    useButton_->SetText(Translate("Equipping..."));
    const auto answered = [this](bool success) {
        SetUsable(true, success ? Translate("Equipped") : Translate("Equip"));
        useButton_->SetInteractable(!success);
    };
    APIController::Instance()->EquipVehicle(userItem_->userItemId.str(), {*this, answered});
}

// The reveal belongs to the scene: closing the panel meanwhile does not lose it.
void Extension::OpenBoxAction(bool isBluePrint) {
    game::OpenGiftBoxRequest request;
    request.userItemId = userItem_->userItemId;
    const auto answered = [self = Handle(this),
                           layer = Handle(GameSceneController::CurrentUIController().GetAlertContainer()),
                           design = itemDesign_, reveal = blueprintUnlockPrefab_.name,
                           isBluePrint](const game::OpenGiftBoxResponse& answer, ApiState state) {
        if (self) self->SetUsable(true, Translate("Use"));
        if (state != ApiState::Success) return OfferSupport(answer, isBluePrint);
        if (layer) isBluePrint ? RevealBlueprint(reveal, *design, answer.rewardString) : RevealGifts(answer);
        if (self && (!isBluePrint || self->userItem_->count() <= 0)) self->Close();
    };
    APIController::Instance()->PrivateApiRoutine(api::openGiftBox, request, answered);
}

void Extension::DiscardButtonClicked() {
    if (const auto hud = MainSceneUIController::instance) hud->ShowItemCombinePanel(userItem_);
    Close();
}

void Extension::SellButtonClicked() {
    OpenPanelFor("SellItemDetailsPanel", userItem_);
    Close();
}

}  // namespace client
