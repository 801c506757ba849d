#include "client/avatar/stores/customise_character_panel_base.h"

#include "api/property/playable_location_service.h"
#include "client/avatar/fitting/texture_to_png_helper.h"
#include "client/frame/alerts/alert_elements.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/component_extensions.h"
#include "client/frame/rules.h"
#include "client/frame/widgets/touch_canvas_controller.h"
#include "client/map/camera/flyin_camera_controller.h"
#include "client/map/player/character_brain.h"
#include "client/map/player/player_manager.h"
#include "client/net/api_controller.h"
#include "client/net/api_requests.h"
#include "client/net/current.h"
#include "design/config/default_config.h"
#include "design/config/player_defaults.h"
#include "design/costs/cost_reward_string.h"
#include "model/lists.h"
#include "model/user/look_parts.h"
#include "model/user/user.h"

using namespace engine;
using namespace game;

namespace client {

namespace {

using Self = CustomiseCharacterPanelBase;

constexpr double kStatusSeconds = 1;

template <class Selection, class Kind> void Choose(Selection& selection, Kind kind, const StoreCosmetic& cosmetic) {
    const auto entry = std::ranges::find(selection, kind, &Selection::value_type::first);
    if (entry == selection.end()) selection.emplace_back(kind, cosmetic);
    else entry->second = cosmetic;
}

void PauseFigureOnTheMap(bool isPaused) {
    const auto player = PlayerManager::Instance();
    if (!player || !player->characterContainer) return;
    if (auto* brain = player->characterContainer->Find<CharacterBrain>()) brain->isPauseOtherAni = isPaused;
}

}  // namespace

Ref<const UserLookConfig> Self::SavedLook() {
    return CurrentPlayer() ? CurrentPlayer()->GetUserLookConfig() : std::make_shared<UserLookConfig>();
}

// ---- Coming and going

void Self::Bind(Binder& binder) {
    MenuPanel::Bind(binder);
    BIND(binder, saveOutfitBt, zoomInOutBt, resetBt, _tabPanelController, stage_, touchCanvasController,
         cartPriceController, cartContainer, updatingIndicator, purchaseStatusText, close_);
}

void Self::OnCreate() {
    MenuPanel::OnCreate();
    ResetCurrentCosDict();
    for (const auto& list : AllLists())
        list->changeCosmeticDesignDelegate.Connect(*this, std::bind_front(&Self::CosmeticDesignChangeProcess, this));
}

void Self::OnEnable() {
    outfitCameraController = _tabPanelController->camera = stage_->SwitchOnDressingCamera();
    touchCanvasController->rotateTargetTransform = stage_->Turntable();
    ResetDesignModel();
    PauseFigureOnTheMap(true);
}

void Self::OnStart() {
    _tabPanelController->TabPressed(0);
    saveOutfitBt->clicked.Connect(*this, [this] { SaveBtOnClick(); });
    zoomInOutBt->clicked.Connect(*this, [this] { ZoomInOutOnClick(); });
    resetBt->clicked.Connect(*this, [this] { ResetBtOnClick(); });
    close_->clicked.Connect(*this, [this] { HandleClose(); });
    UpdateSaveBtStatus();
    GetStoreData();
}

// The answer to "Pay & Save" may come when the next store is open, which must not send the look from before.
void Self::OnUpdate(const Frame& frame) {
    MenuPanel::OnUpdate(frame);
    if (!IsShown() || isSavingCosmetic || !CurrentPlayer() || *SavedLook() == *knownLook_) return;
    ResetBtOnClick();
    GetStoreData();
}

void Self::OnDisable() {
    if (auto* flyin = FlyinCameraController::Find()) flyin->FlyBack();
    PauseFigureOnTheMap(false);
}

void Self::GetStoreData() {
    if (!MyModel || !CurrentPlayer()) return;
    const auto show = [this](Ref<ZVPlayableStore> store, std::string, bool success, int) {
        if (success && store) ShowStore(*store);
    };
    APIController::Instance()->QueryDressingStore(MyModel->googlePlaceId.str(), MyModel->s2CellId, {*this, show});
}

void Self::ShowStore(const ZVPlayableStore& store) {
    updatingIndicator->SetActive(false);
    for (const auto& list : AllLists()) list->GetStoreData(store);
}

void Self::CloseMenu() {
    const bool hasUnsavedChoice = IsShown() && !isSavingCosmetic && CurrentPlayer();
    if (hasUnsavedChoice && itemsInCartCostObj->HasItems()) {
        ShowWholeBody(true);
        return CheckOutAlert();
    }
    if (hasUnsavedChoice && IsCosmeticItemChanged()) BuyCosmeticProcess(true);
    MenuPanel::CloseMenu();
}

// ---- The selection

void Self::ResetCurrentCosDict() {
    const auto saved = SavedLook();
    const GenderType gender = CurrentPlayer() ? CurrentPlayer()->genderType : GenderType::Unknown;
    currentCosDesignDict.clear();
    currentSubCosDesignDict.clear();
    for (const LookPart& part : LookParts()) {
        const StoreCosmetic worn = OwnedCosmetic((*saved).*part.field);
        if (part.type != CosmeticType::Makeup) currentCosDesignDict.emplace_back(part.type, worn);
        else if (part.onlyFor == GenderType::Unknown || part.onlyFor == gender)
            currentSubCosDesignDict.emplace_back(part.subType, worn);
    }
    knownLook_ = saved;
    newUserLook = Clone(*saved);
}

void Self::ResetDesignModel() {
    const GenderType gender = CurrentPlayer() ? CurrentPlayer()->genderType : GenderType::Unknown;
    cosmeticCharacterController = stage_->Characters().Show(gender, SavedLook());
}

void Self::ResetBtOnClick() {
    ResetCurrentCosDict();
    ResetDesignModel();
    for (const auto& list : AllLists()) list->ResetScrollPanel();
    UpdateTotalPriceForBlendshapeChanged();
    cartContainer->SetActive(false);
    UpdateSaveBtStatus();
}

void Self::CosmeticDesignChangeProcess(const StoreCosmetic& cosmetic, SubCosmeticType subType) {
    const auto design = cosmetic->zvCosmeticDesign(Rules());
    if (!design) return;
    if (design->cosmeticType == CosmeticType::Makeup) {
        cosmeticCharacterController->ChangeSubTypeCosmeticStyle(subType, *design);
        Choose(currentSubCosDesignDict, subType, cosmetic);
    } else {
        cosmeticCharacterController->ChangeCosmeticStyle(*design);  // new hair keeps the colour that was tried
        Choose(currentCosDesignDict, design->cosmeticType, cosmetic);
    }
    UpdateCosmeticInUserLook();
    UpdateTotalPrice(true);
    UpdateSaveBtStatus();
}

void Self::UpdateCosmeticInUserLook() {
    for (const auto& [type, cosmetic] : currentCosDesignDict)
        StoreCurrentCosmeticDesigns(type, {}, cosmetic->cosmeticDesignId);
    for (const auto& [subType, cosmetic] : currentSubCosDesignDict)
        StoreCurrentCosmeticDesigns(CosmeticType::Makeup, subType, cosmetic->cosmeticDesignId);
}

void Self::StoreCurrentCosmeticDesigns(CosmeticType type, SubCosmeticType subType, const Text& designId) {
    if (const LookPart* part = FindLookPart(type, subType)) (*newUserLook).*part->field = designId;
}

bool Self::IsCosmeticItemChanged() const {
    const auto saved = SavedLook();
    return std::ranges::any_of(LookParts(), [&](const LookPart& part) {
        return ((*newUserLook).*part.field).str() != ((*saved).*part.field).str();
    });
}

void Self::UpdateSaveBtStatus() {
    saveOutfitBt->SetInteractable(!isSavingCosmetic && (IsCosmeticItemChanged() || isBlendShapeChanged));
    resetBt->SetInteractable(!isSavingCosmetic);
}

// ---- The cart

void Self::UpdateTotalPriceForBlendshapeChanged() {
    isBlendShapeChanged = IsReshaped(*newUserLook, *SavedLook());
    UpdateTotalPrice(true);
}

std::vector<StoreCosmetic> Self::UpdateTotalPrice(bool shouldUpdateUI) {
    std::vector<StoreCosmetic> cart;
    for (const auto& entry : currentCosDesignDict) cart.push_back(entry.second);
    for (const auto& entry : currentSubCosDesignDict) cart.push_back(entry.second);
    std::erase_if(cart, [](const StoreCosmetic& cosmetic) { return cosmetic->costString.empty(); });

    itemsInCartCostObj = std::make_shared<CostRewardObject>();
    for (const StoreCosmetic& cosmetic : cart) itemsInCartCostObj->Merge(*cosmetic->Cost(Rules()));
    if (isBlendShapeChanged)
        itemsInCartCostObj->Merge(*CostRewardStringHelper::ExtractFromString(
            Rules(), Rules().Config().userDefault->changeUserLookingCostString));

    if (!shouldUpdateUI) return cart;
    if (purchaseStatusText->GetObject().IsActive()) Later(GetObject(), kStatusSeconds, [this] { UpdatePriceUI(); });
    else UpdatePriceUI();
    return cart;
}

void Self::UpdatePriceUI() {
    if (isSavingCosmetic) return;  // "Purchasing..." stays until the answer
    purchaseStatusText->GetObject().SetActive(false);
    cartContainer->SetActive(itemsInCartCostObj->HasItems());
    if (itemsInCartCostObj->HasItems()) cartPriceController->UpdateRewards(itemsInCartCostObj->allItems);
}

void Self::UpdatePurchaseStatus(bool isPurchased) {
    cartContainer->SetActive(false);
    purchaseStatusText->GetObject().SetActive(true);
    purchaseStatusText->SetText(isPurchased ? Translate("Purchased") : Translate("Purchasing..."));
}

// ---- The camera

void Self::ShowWholeBody(bool isWhole) {
    zoomInOutBt->SetIcon(isWhole ? zoomInImage : zoomOutImage);
    if (isWhole) return outfitCameraController->ShowWholeBody();
    outfitCameraController->isWholeBody = false;
    outfitCameraController->MoveTo(_tabPanelController->SelectedType());
}

void Self::ZoomInOutOnClick() {
    GetRect().GetScreen().Renew(zoomInOutBt->GetObject());
    ShowWholeBody(!outfitCameraController->isWholeBody);
}

// ---- Buying

void Self::SaveAndBuyProcess(bool isFromSaveButton) {
    if (!CurrentPlayer() || isSavingCosmetic) return;
    const auto cart = UpdateTotalPrice(true);
    const bool wasWholeBody = outfitCameraController->isWholeBody;
    ShowWholeBody(true);
    saveOutfitBt->SetInteractable(false);
    if (!PassesVipGate(cart)) return;
    if (!CurrentPlayer()->HasEnoughResources(Rules(), itemsInCartCostObj))
        return AlertController::ShowNotEnoughResourcesAlert(*itemsInCartCostObj, {}, GoingOn(!wasWholeBody));
    BuyCosmeticProcess(wasWholeBody);
    if (!isFromSaveButton) MenuPanel::CloseMenu();
}

bool Self::PassesVipGate(const std::vector<StoreCosmetic>& cart) {
    for (const StoreCosmetic& cosmetic : cart) {
        const auto design = cosmetic->zvCosmeticDesign(Rules());
        if (!CurrentPlayer()->VipBuyableCheck(Rules(), *design)) continue;
        const std::string text =
            Translate("{0} is for VIP only. Would you like to join VIP Membership to get benefits?",
                      Translate(design->cosmeticName));
        AlertController::ShowOnlyVIPPurchaseAlert({}, text, GoingOn(true));
        return false;
    }
    return true;
}

// For when an alert has been dismissed.
std::function<void()> Self::GoingOn(bool returnsCamera) {
    return WhileExists(*this, [this, returnsCamera] {
        UpdateSaveBtStatus();
        if (returnsCamera) ShowWholeBody(false);
    });
}

void Self::BuyCosmeticProcess(bool wasWholeBody) {
    if (!MyModel) return;
    List<Text> designIds = Empty;
    for (const StoreCosmetic& cosmetic : UpdateTotalPrice(true)) designIds.Edit().push_back(cosmetic->cosmeticDesignId);
    isSavingCosmetic = true;
    UpdateSaveBtStatus();
    UpdatePurchaseStatus(false);
    // The photograph is due also when the store has closed meanwhile.
    const auto answered = [panel = Handle(this), designIds,
                           wasWholeBody](Ref<BuyCosmeticAndSaveUserLookingResponse> answer) {
        if (answer) PortraitBooth::PhotographPlayer();
        if (panel) answer ? panel->Bought(designIds, wasWholeBody) : panel->NotBought();
    };
    APIController::Instance()->BuyOutfit(MyModel->googlePlaceId.str(), MyModel->s2CellId, designIds,
                                         {GetWorld().Root(), answered}, newUserLook);
}

void Self::NotBought() {
    isSavingCosmetic = false;
    UpdateSaveBtStatus();
    UpdatePriceUI();
}

void Self::Bought(const List<Text>& designIds, bool wasWholeBody) {
    isSavingCosmetic = false;
    knownLook_ = SavedLook();
    UpdatePurchaseStatus(true);
    if (!wasWholeBody) ShowWholeBody(false);
    const auto takeOutOfCart = [&](StoreCosmetic& cosmetic) {
        if (Contains(designIds, cosmetic->cosmeticDesignId)) cosmetic = OwnedCosmetic(cosmetic->cosmeticDesignId);
    };
    for (auto& entry : currentCosDesignDict) takeOutOfCart(entry.second);
    for (auto& entry : currentSubCosDesignDict) takeOutOfCart(entry.second);
    if (IsShown()) GetStoreData();
    UpdateTotalPriceForBlendshapeChanged();
    UpdateSaveBtStatus();
}

void Self::CheckOutAlert() {
    AlertController::ShowOptionAlert([this](ZVAlertPanel& alert) {
        alert.DefaultIconType = AlertIconType::AlertPig;
        AddDescriptionElement(alert, Translate("You haven't payed for your items. Would you like to buy them now?"));
        const auto pay = [panel = Handle(this), shown = Handle<Alert>(alert)] {
            if (shown) shown->HideAlert();  // dismissing would also say "No thanks"
            if (panel) panel->SaveAndBuyProcess(false);
        };
        AddCostRewardActionElement(alert, Translate("Pay & Save"), *itemsInCartCostObj, pay);
        AddDismissActionElement(alert, Translate("No thanks"), WhileExists(*this, [this] {
                                    ResetBtOnClick();
                                    MenuPanel::CloseMenu();
                                }));
    });
}

}  // namespace client
