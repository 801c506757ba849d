#include "client/property/quick_list/quick_list_cell.h"

#include "api/account/user_service.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/audio/sound_manager.h"
#include "client/frame/open_panel.h"
#include "client/frame/rules.h"
#include "client/frame/text/formatting.h"
#include "client/map/hud/main_scene_ui_controller.h"
#include "client/net/current.h"
#include "client/net/data_controller.h"
#include "client/property/contract_menu_panel.h"
#include "client/property/property_limit.h"
#include "model/map/place.h"
#include "model/user/user.h"

namespace client {

using namespace engine;
using Self = AssetQuickScrollCellController;

namespace {

std::string PlayersSuburb() {
    const auto& ranks = DataController::Instance()->UserRank();
    const bool isRanked = ranks && ranks->userRank && !ranks->userRank->suburb.empty();
    return (isRanked ? ranks->userRank->suburb : CurrentPlayer()->suburb).str();
}

void ShowBusy() {
    AlertController::ShowBasicAlert(Translate("Sorry"),
                                    Translate("Current selected place is busy at the moment. Please try again!"));
}

}  // namespace

void Self::Bind(Binder& binder) {
    BIND(binder, propertyImage, loadingImage, soldText, price, address, floor, area, from, distance_, buyButton,
         enableColor, disableColor, &Self::CellClicked, &Self::BuyClicked);
}

void Self::OnCreate() {
    ContractMenuPanel::onContractMenuPanelClose.Connect(*this, [this] { RefreshSoldState(); });
    if (const auto data = DataController::Instance())
        data->NewPlaceExploredDelegate.Connect(*this, [this] { OnDataUpdate(); });
}

// ---- What it shows

void Self::UpdateUI(QuickListEntry data) {
    _assetQuickListData = std::move(data);
    price->SetText("💵 " + ToFormattedPriceString(Data()->Price));
    area->SetText(Fill("{0} m²", Data()->Area));
    floor->SetText(std::to_string(Data()->TotalFloor));
    distance_->SetText(ToDistanceString(Data()->DistanceFromUser / 1000.));
    const ButtonKind& colours = *(CurrentPlayer()->Cash() < Data()->Price ? disableColor : enableColor);
    buyButton->SetKind(colours);
    price->SetColour(colours.colour);
    from->SetColour(colours.colour);
    OnDataUpdate();
    ActivateBuildingImage();
    RefreshSoldState();
}

void Self::OnDataUpdate() {
    if (!Data() || !CurrentPlayer()) return;
    const bool isKnown = Data()->place && Data()->place->ZVPlace();
    address->SetText(isKnown ? Data()->place->Address() : Translate("Near {0}", PlayersSuburb()));
}

void Self::RefreshSoldState() {
    if (!Data()) return;
    buyButton->SetInteractable(!Data()->MakePurchase && !Data()->isExploring);
    soldText->SetActive(Data()->MakePurchase);
}

void Self::ActivateBuildingImage() {
    loadingImage->SetActive(!Data()->BuildingImage);
    propertyImage->SetSprite(Data()->BuildingImage);
}

// It also notices a purchase that is refused after its contract has closed.
Routine Self::CheckLoadingImage() {
    for (;;) {
        co_await Seconds(2);
        if (!Data()) continue;
        ActivateBuildingImage();
        RefreshSoldState();
    }
}

// ---- What it does

void Self::CellClicked() {
    const auto hud = MainSceneUIController::instance;
    if (!hud || !Data()->place) return;
    Data()->place->FakeClickBuilding();
    hud->ZVPlaceClicked(*Data()->place);
}

void Self::BuyClicked() {
    if (Data()->isExploring) return;
    if (HasReachedCapacity()) return ShowPropertyLimit();
    if (CurrentPlayer()->Cash() < Data()->Price)
        return AlertController::ShowBasicAlert(Translate("Not enough cash"),
                                               Translate("You don't have enough cash to make purchase!"));
    if (!Data()->place) return ShowBusy();
    Data()->Explored() ? OpenContractMenuPanel(Data()) : Explore();
}

// By the time of the answer this cell may show another building, and the player may have gone elsewhere.
void Self::Explore() {
    Data()->isExploring = true;
    RefreshSoldState();
    const auto answered = [this, data = Data()](bool success) {
        data->isExploring = false;
        RefreshSoldState();
        OnDataUpdate();
        if (MenuPanelController::GetVisibleMenuPanel() != GetObject().FindInParents<MenuPanel>()) return;
        success ? OpenContractMenuPanel(data) : ShowBusy();
    };
    Data()->place->Explore({*this, answered});
}

void Self::OpenContractMenuPanel(const QuickListEntry& data) {
    const auto record = data->place ? data->place->ZVPlace() : nullptr;
    if (!record) return ShowBusy();
    SoundManager::PlayContractOpenSound();
    data->place->FakeClickBuilding();
    if (auto* contract = OpenPanel<ContractMenuPanel>("ContractMenuPanel"))
        contract->UpdateUi(data->BuildingImage, *data->place, data->CheapestFloorNumber, data->RoomNumber,
                           record->DivisionForFloor(Rules(), data->CheapestFloorNumber, data->RoomNumber), data);
    assetQuickListCellClickDelegate.Raise(data);
}

}  // namespace client
