#include "client/property/contract_menu_panel.h"

#include "base/game_time.h"
#include "client/frame/alerts/alert_elements.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/rules.h"
#include "client/frame/widgets/swipe_mask.h"
#include "client/map/hud/level_up_presenter.h"
#include "client/map/main_scene_controller.h"
#include "client/map/places/place_component.h"
#include "client/map/player/player_manager.h"
#include "client/map/previews/building_previews.h"
#include "client/net/api_controller.h"
#include "client/net/tutorial.h"
#include "client/property/quick_list/quick_list_data.h"
#include "client/property/room_texts.h"
#include "client/property/sheet/building_menu_panel.h"
#include "design/costs/cost_reward.h"
#include "model/division/division.h"
#include "model/map/place.h"
#include "model/user/user.h"

namespace client {

using namespace engine;
using namespace game;

namespace {

constexpr Vec2 kPicture{304, 130};                     // points
constexpr double kBeforeStamp = 0.5, kAfterStamp = 3;  // seconds

std::string AddressOf(const ZVPlace* place, const ZVDivision* division) {
    const auto address = place ? place->address : division ? division->address : nullptr;
    return address && !address->address.empty() ? address->address.str() : Translate("Unknown location");
}

std::string Today() {
    const std::chrono::year_month_day today{std::chrono::floor<std::chrono::days>(Rules().UtcNow())};
    const auto month = base::DateTimeHelper::ConvertMonthToShortString(static_cast<int32_t>(unsigned(today.month())));
    return Translate("Signed {0} {1}", unsigned(today.day()), Translate(month));
}

// The map's part in a purchase. It does not need the contract, which may have closed by now.
void FinishOnMap(const std::vector<Handle<ZVPlaceComponent>>& components,
                 const List<DivisionBoostedModifierUpdate>& updates, bool success) {
    std::vector<ZVPlaceComponent*> pieces;
    for (const auto& piece : components) {
        if (!piece) continue;
        pieces.push_back(piece.Get());
        if (!success) piece->purchaseNewSignal = false;
    }
    if (const auto scene = MainSceneController::instance) scene->ResetAllPlacePrice();
    if (const auto player = PlayerManager::Instance(); player && success) player->NewPlaceCreated(pieces, updates);
}

}  // namespace

void ContractMenuPanel::Bind(Binder& binder) {
    MenuPanel::Bind(binder);
    BIND(binder, buildingImage, buildingImageManually, addressText, roomText_, costText, taxText, totalText,
         signatureText, dateText, stampText_, outcomeText_, signatureArea_, stampAnimator,
         &ContractMenuPanel::ToggleSignedState, &ContractMenuPanel::ShowTaxInfo);
}

void ContractMenuPanel::CloseMenu() {
    MenuPanel::CloseMenu();
    onContractMenuPanelClose.Raise();
}

// ---- What it says

void ContractMenuPanel::UpdateUi(const std::vector<ZVPlaceComponent*>& placeComponents, Ref<ZVPlace> place,
                                 int32_t floor, int32_t room, Ref<ZVDivision> division,
                                 BuildingMenuPanel* buildingMenuPanel) {
    _zvPlaceComponents.assign(placeComponents.begin(), placeComponents.end());
    _displayingModel = std::move(place);
    _selectedFloor = floor;
    _selectedRoom = room;
    _buildingMenuPanel = buildingMenuPanel;
    addressText->SetText(AddressOf(_displayingModel.get(), division.get()));
    roomText_->SetText(RoomName(floor, room));
    ShowAmounts();
    ShowSignature();
    if (const auto previews = BuildingPreviews::Instance(); previews && buildingMenuPanel) {
        const Vec2 pixels = kPicture * GetRect().GetScreen().Scale();
        buildingImage->SetSprite(previews->TakePicture(static_cast<int>(pixels.x), static_cast<int>(pixels.y)));
    }
}

void ContractMenuPanel::UpdateUi(SpriteRef sprite, ZVPlaceComponent& placeComponent, int32_t floor, int32_t room,
                                 Ref<ZVDivision> division, std::shared_ptr<AssetQuickListData> entry) {
    _assetQuickListData = std::move(entry);
    buildingImage->GetObject().SetActive(false);
    buildingImageManually->GetObject().SetActive(true);
    if (sprite) buildingImageManually->SetSprite(std::move(sprite));
    else if (_assetQuickListData) Run(WaitForPicture());
    UpdateUi({&placeComponent}, placeComponent.ZVPlace(), floor, room, std::move(division), nullptr);
}

Routine ContractMenuPanel::WaitForPicture() {
    while (!_assetQuickListData->BuildingImage) co_await Seconds(0.1);
    buildingImageManually->SetSprite(_assetQuickListData->BuildingImage);
}

void ContractMenuPanel::ShowAmounts() {
    if (_displayingModel) {
        _price = _displayingModel->PriceForUser(Rules(), _selectedFloor, _selectedRoom, _locationDistanceDuty,
                                                _stampDutyForUser);
        _duties = _locationDistanceDuty + _stampDutyForUser;
    }
    const auto cash = [](int64_t amount) { return "💵 " + ToFormattedString(amount); };
    costText->SetText(cash(_price - _duties));
    taxText->SetText(cash(_duties));
    totalText->SetText(cash(_price));
}

// A long name is written smaller.
void ContractMenuPanel::ShowSignature() {
    constexpr float kLine = 222;  // points
    const Text& name = Rules().CurrentUser()->userName;
    signatureText->SetText(name.empty() ? Translate("A. Newcomer") : name.str());
    signatureText->GetObject().scale = Vec3(std::min(1.f, kLine / signatureText->ContentWidth()));
}

void ContractMenuPanel::ShowTaxInfo() {
    AlertController::ShowOptionAlert([this](ZVAlertPanel& alert) {
        alert.DefaultIconType = AlertIconType::AlertPig;
        AddTitleElement(alert, Translate("Purchase Tax"));
        if (_locationDistanceDuty > 0)
            AddCostRewardElement(alert, Translate("Distance Duty"),
                                 CostRewardItem(CurrencyType::Cash, _locationDistanceDuty));
        if (_stampDutyForUser > 0)
            AddCostRewardElement(alert, Translate("Stamp Duty"), CostRewardItem(CurrencyType::Cash, _stampDutyForUser));
        AddDismissActionElement(alert, Translate("Ok"));
    });
}

// ---- Signing

void ContractMenuPanel::ToggleSignedState() {
    if (!_displayingModel || std::exchange(singed, true)) return;
    if (TutorialInterface* tutorial = TutorialInterface::Current()) tutorial->UpdateGuideHandAnimation(0);
    for (const auto& piece : _zvPlaceComponents)
        if (piece) piece->purchaseNewSignal = true;
    if (_buildingMenuPanel) _buildingMenuPanel->BuyAndCloseFromPurchase = true;
    if (_assetQuickListData) _assetQuickListData->MakePurchase = true;
    LevelUpPresenter::WaitFor(GetObject());
    SendPurchase();
    Run(Sign());
}

void ContractMenuPanel::SendPurchase() {
    const auto answered = [contract = Handle(this), pieces = _zvPlaceComponents, sheet = _buildingMenuPanel,
                           entry = _assetQuickListData](const List<DivisionBoostedModifierUpdate>& updates, auto,
                                                        bool success, int) {
        FinishOnMap(pieces, updates, success);
        if (sheet && !success) sheet->BuyAndCloseFromPurchase = false;
        if (entry && !success) entry->MakePurchase = false;
        if (contract) contract->ShowOutcome(success);
    };
    Object& asker = MainSceneController::instance ? MainSceneController::instance->GetObject() : GetObject();
    APIController::Instance()->PurchasePlace(_displayingModel->googlePlaceId.str(), _selectedFloor, _selectedRoom,
                                             {asker, answered});
}

void ContractMenuPanel::ShowOutcome(bool success) {
    outcomeText_->SetText(Translate(success ? "The room is yours." : "Nothing has been bought."));
    if (success) return stampAnimator->SetOn("IsBought");
    outcomeText_->SetColour(GetRect().GetScreen().theme.GetColour("red"));
    stampText_->SetText(Translate("VOID"));
}

Routine ContractMenuPanel::Sign() {
    dateText->SetText(Today());
    if (signatureArea_->Reveal()) co_await Seconds(kBeforeStamp);  // no finger has written it
    stampAnimator->Trigger(Stamp);
    co_await Seconds(kAfterStamp);
    if (IsShown()) MenuPanelController::CloseAllMenuPanels();
}

}  // namespace client
