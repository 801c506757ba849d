// Which buttons the building's sheet has for the selected room, and what they do.
#include <algorithm>

#include "client/cells/property_alerts.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/audio/sound_manager.h"
#include "client/frame/colour_tables.h"
#include "client/frame/open_panel.h"
#include "client/frame/rules.h"
#include "client/frame/text/translate.h"
#include "client/map/hud/main_scene_ui_controller.h"
#include "client/map/main_scene_controller.h"
#include "client/map/places/place_component.h"
#include "client/map/player/player_manager.h"
#include "client/net/api_controller.h"
#include "client/net/current.h"
#include "client/net/tutorial.h"
#include "client/property/contract_menu_panel.h"
#include "client/property/property_limit.h"
#include "client/property/sell_property_menu_panel.h"
#include "client/property/sheet/building_menu_panel.h"
#include "client/property/sheet/collect_rent_button.h"
#include "client/property/sheet/tenant_button.h"
#include "client/property/tenants/tenant_application_menu_panel.h"
#include "design/formulas/formulas.h"
#include "design/tables/building_design.h"
#include "model/map/place.h"
#include "model/user/user.h"
#include "model/user/user_side_tables.h"

namespace client {

using namespace engine;
using namespace game;

namespace {

bool IsInTaxi() { return PlayerManager::Instance() && PlayerManager::Instance()->isRunningTaxi; }
// Far from where they are, players buy only beside their own rooms.
bool MayBuyHere() { return !IsRoaming() || MainSceneController::instance->isRoamingPrivacy; }

}  // namespace

// ---- Which are there

BuildingMenuPanel::Ownership BuildingMenuPanel::OwnershipOf(const Division& division) const {
    if (division && division->IsOwnedByUser(Rules())) return Ownership::Own;
    if (division && !division->IsDuzurover()) return Ownership::Others;
    const auto place = DisplayingModel();
    return place && place->IsRoomSold(SelectedFloor, SelectedRoom) ? Ownership::SoldNotLoaded : Ownership::ForSale;
}

void BuildingMenuPanel::UpdateState(const Division& division) {
    const Ownership ownership = OwnershipOf(division);
    const auto design = division && ownership != Ownership::ForSale ? division->BuildingDesign(Rules()) : nullptr;
    _rarityUIController->SetRarityColor(design ? design->rarityType : RarityType::Common);

    const bool isOwn = ownership == Ownership::Own, isFree = isOwn && !division->IsInAuction();
    sellButton->GetObject().SetActive(isFree);
    upgradeButton->GetObject().SetActive(isFree);
    CardButton->SetActive(isFree);
    visitConglomerateButton->GetObject().SetActive(isOwn && !IsRoaming() && !IsInTaxi());
    const bool canLet = isFree && division->CanHaveTenant(Rules()) && !design->HasDesignTag("conglomerate");
    collectButton->Show(canLet ? division : nullptr);
    UpdateTenantButtons(canLet ? division : nullptr);
    purchaseButton->GetObject().SetActive(ownership == Ownership::ForSale && MayBuyHere());
    if (ownership == Ownership::ForSale) UpdatePurchaseButton();
}

void BuildingMenuPanel::UpdateTenantButtons(const Division& toLet) {
    tenantButton->GetObject().SetActive(toLet != nullptr);
    if (toLet) tenantButton->UpdateUI(toLet);
    tenantEventButton->SetActive(toLet && toLet->HasTenantEvents(Rules()) && !toLet->HasTenantGiftReward());
}

// With the duties: what the contract will ask.
int64_t BuildingMenuPanel::Price() const {
    int64_t distanceDuty = 0, stampDuty = 0;
    if (const auto place = DisplayingModel())
        return place->PriceForUser(Rules(), SelectedFloor, SelectedRoom, distanceDuty, stampDuty);
    return FirstPiece() ? FirstPiece()->Price() : 0;
}

void BuildingMenuPanel::UpdatePurchaseButton() {
    const int64_t price = Price();
    const bool canPay = Rules().CurrentUser()->Cash() >= price;
    buyText_->SetActive(canPay);
    purchaseButton->UpdateButton(Translate("Price:"));
    purchaseButton->SetSupplementaryText(!canPay                ? Translate("Can't afford")
                                         : HasReachedCapacity() ? Translate("Reached Building Capacity")
                                                                : "");
    purchaseButton->SetInteractable(canPay && MayBuyHere());
    purchaseButtonCostRewardController->UpdateReward(CostRewardItem(CurrencyType::Cash, price),
                                                     {.showAffordState = true});
}

// ---- What they do

void BuildingMenuPanel::PurchaseButtonClicked() {
    if (HasReachedCapacity()) return ShowPropertyLimit();
    SoundManager::PlayContractOpenSound();
    TellTutorial(TutorialPlayerAction::BuyBuilding);
    if (auto* contract = OpenPanel<ContractMenuPanel>("ContractMenuPanel"))
        contract->UpdateUi(Pieces(), DisplayingModel(), SelectedFloor, SelectedRoom, _selectedDivision, this);
}

void BuildingMenuPanel::SellButtonClicked() {
    if (auto* panel = OpenPanel<SellPropertyMenuPanel>("SellPropertyMenuPanel")) panel->division = _selectedDivision;
}

void BuildingMenuPanel::UpgradeButtonClicked() {
    OpenPanelFor("UpgradeDivisionMenuPanel", _selectedDivision);
    SoundManager::PlayMenuPopupSound();
}

void BuildingMenuPanel::ItemEditButtonClicked() {
    TutorialAllows(TouchTargetType::None);  // it only wants to hear of the touch
    if (auto* panel = OpenPanel<Renovating>("DivisionEditItemsMenuPanel"))
        panel->Renovate({.Division = _selectedDivision, .PlaceComponent = FirstPiece()});
}

void BuildingMenuPanel::VisitConglomerateClicked() {
    const auto scene = MainSceneController::instance;
    if (!scene || !TutorialAllows(TouchTargetType::Outside)) return;
    const auto place = DisplayingModel();
    const LatLng goal = place && place->location ? LatLng{place->location->lat, place->location->lng} : _latLng;
    scene->isRoamingPrivacy = _selectedDivision && _selectedDivision->IsOwnedByUser(Rules());
    fliedIn = false;  // the journey has flights of its own
    scene->RoamTo(goal.latitude, goal.longitude);
}

void BuildingMenuPanel::CollectButtonClicked() {
    if (!_selectedDivision || !TutorialAllows(TouchTargetType::Outside)) return;
    Ref<CostRewardObject> rent;
    Formulas::RentalOf(Rules(), *_selectedDivision, Rules().UtcNow(), rent);
    collectButton->SetBusy(true);
    const auto collected = [this, rent](auto, bool success, int) {
        collectButton->SetBusy(false);
        if (const auto hud = MainSceneUIController::instance; hud && success)
            hud->StartFlyingResourceAnimation(collectButton->GetRect(), *rent);
        UpdateUI();
    };
    APIController::Instance()->CollectRental(_selectedDivision, {*this, collected});
}

void BuildingMenuPanel::OpenTenantMenuPanel() {
    if (_selectedDivision) TenantApplicationMenuPanel::OpenFor(_selectedDivision);
}

void BuildingMenuPanel::CardButtonPressed() {
    AlertController::ShowBasicAlert(Translate("Sorry"), Translate("This feature is coming soon!"));
}

}  // namespace client
