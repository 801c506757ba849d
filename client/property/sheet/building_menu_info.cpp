// What the building's sheet tells of the building and of the selected room.
#include "base/texts.h"
#include "client/cells/attribute_cells.h"
#include "client/cells/cost_reward_cells.h"
#include "client/cells/portrait.h"
#include "client/frame/rules.h"
#include "client/frame/text/formatting.h"
#include "client/frame/widgets/collapsible_panel.h"
#include "client/frame/widgets/stars.h"
#include "client/frame/widgets/updating_indicator.h"
#include "client/map/places/place_component.h"
#include "client/property/room_texts.h"
#include "client/property/sheet/building_menu_panel.h"
#include "client/property/sheet/improvements.h"
#include "client/property/sheet/room_contents.h"
#include "design/config/default_config.h"
#include "design/designs.h"
#include "design/formulas/formulas.h"
#include "design/tables/building_design.h"
#include "model/division/room_value.h"
#include "model/map/place.h"

namespace client {

using namespace engine;
using namespace game;

namespace {

// A line for each part of the address. The first is the title: smaller if it then fits its line, and else wrapped.
void ShowAsTitle(Label& label, const std::string& address) {
    constexpr float kLine = 288, kSmallest = 14;  // points
    const std::string lines = base::Replaced(base::Replaced(address, ", ", "\n"), ",", "\n");
    const std::size_t end = std::min(lines.find('\n'), lines.size());
    const std::string title = TextBlock::Escape(lines.substr(0, end));
    const std::string rest = lines.find_first_not_of("\n ", end) == lines.npos ? "" : lines.substr(end);
    label.SetText(title);
    const float full = label.GetRect().GetScreen().theme.GetText("sheetTitle").size;
    const float size = std::clamp(std::floor(full * kLine / std::max(1.f, label.ContentWidth())), kSmallest, full);
    label.SetText(Fill("<size={0}>{1}</size><small>{2}</small>", size, title, TextBlock::Escape(rest)));
}

}  // namespace

void BuildingMenuPanel::UpdateInfoPanel(const Division& division) {
    const auto place = DisplayingModel();
    const Ownership ownership = OwnershipOf(division);
    ShowAddress(place.get(), division);
    ShowFacts(place.get());
    roomInfoText->SetText(RoomName(SelectedFloor, SelectedRoom));
    forSaleImage->SetActive(place && !division && ownership == Ownership::ForSale);
    notForSaleText->SetActive(ownership == Ownership::Others);
    usernameTitleText->SetText(Translate(division ? "Owner" : "No Owner"));
    avatarIconImage->Clear();
    for (Object* part : {usernameContainer.Get(), &usernameText->GetObject(), &starPopulator->GetObject(),
                         &attributesContainer->GetObject()})
        part->SetActive(division != nullptr);

    if (division) ShowRoom(*division);
    else if (place) ShowFreeRoom(*place);
}

void BuildingMenuPanel::ShowAddress(const ZVPlace* place, const Division& division) {
    std::string address;
    if (place) {
        address = ReadableAddress(place->name, place->address.get());
        CollapseAddress->SetText(place->name.empty() ? address : place->name.str());
        if (const auto& at = place->address; at && !place->name.empty() && at->city != at->suburb && !at->city.empty())
            address += ", " + at->city.str();
    } else if (division) {
        address = division->ReadableAddress();
        CollapseAddress->SetText(division->ShortCutAddress());
    } else if (const ZVPlaceComponent* piece = FirstPiece()) {
        address = piece->Address();
        CollapseAddress->SetText(address);
    }
    ShowAsTitle(*addressText, address);
    RefreshCollapseButtonLayout();
}

void BuildingMenuPanel::ShowFacts(const ZVPlace* place) {
    if (place && place->placeSize)
        sqmText->SetText(Translate("{0} m²", int64_t{place->placeSize->width} * place->placeSize->length));
    else sqmText->SetText(Translate("Space: {0}", static_cast<int64_t>(_calculatedVolume.x * _calculatedVolume.z)));
    floorsText->SetText(place ? Translate("Floors: {0}", place->floorCount) : "-");
    trafficText->SetText(place ? Translate("Traffic: NA") : "-");
    buildingTypeText->SetText(place ? place->BuildingType() : "-");
}

void BuildingMenuPanel::RefreshCollapseButtonLayout() {
    CollapseAddress->GetObject().SetActive(!CollapsiblePanelComp->IsOpen());
    CollapseIconLocation->SetActive(!CollapsiblePanelComp->IsOpen());
}

void BuildingMenuPanel::ShowRoom(const ZVDivision& division) {
    const RuleContext& rules = Rules();
    const bool isNameless = division.ownerName.empty() && division.IsOwnedByUser(rules);
    usernameText->SetText(isNameless ? Translate("You") : division.ownerName.str());
    avatarIconImage->ShowPlayer(division.ownerId.str());
    attributesContainer->UpdateAttributes(division, false);
    attributesContainer->GetObject().SetActive(attributesContainer->CellCount() > 0);
    itemAmountText->SetText(Fill("({0}/{1})", division.UsedSpace(rules), division.TotalSpace(rules)));

    const auto design = division.BuildingDesign(rules);
    rentTitle->SetText(Translate("Rent"));
    UpdateRentInfo(division, design.get());
    buildingDesignNameText->SetText(design ? Translate(design->buildingDesignName) : "");
    starPopulator->GetObject().SetActive(design != nullptr);
    if (design) starPopulator->PopulateStars(design->level, division.divisionSubLevel, design->maxSubLevel);
    const auto value = RoomValue(rules, division);
    valueCostRewardController->UpdateRewards(value ? value->allItems : Empty);
}

void BuildingMenuPanel::ShowFreeRoom(const ZVPlace& place) {
    const RuleContext& rules = Rules();
    auto design = place.ZvBuildingDesign(rules);
    if (!design) design = rules.GetDesigns().buildings.FindById(rules.Config().defaultDivisionBuildingDesignId);
    if (!design) return rules.Report({"The design of new rooms is missing"});
    const auto card = std::make_shared<ZVRoomCard>();
    card->floor = SelectedFloor;
    card->roomNumber = SelectedRoom;
    const auto room = ZVDivision::CreateDefaultInstance(rules, design->buildingDesignId, place.placeSize,
                                                        Formulas::DivisionSizeFromPlace(place, 1), card,
                                                        place.floorCount, place.divisionPerFloor);
    room->boostedModifier = 1;
    rentTitle->SetText(Translate("Possible rent"));  // it comes empty
    UpdateRentInfo(*room, design.get());
    valueCostRewardController->UpdateReward(CostRewardItem(CurrencyType::Cash, Price()));
    buildingDesignNameText->SetText(Translate(design->buildingDesignName));
    itemAmountText->SetText(Fill("({0}/{1})", room->GetDivisionInventoryItems(rules).size(), room->TotalSpace(rules)));
}

void BuildingMenuPanel::UpdateRentInfo(const ZVDivision& division, const ZVBuildingDesign* design) {
    Ref<CostRewardObject> rent;
    Formulas::DailyRentalValueOf(Rules(), division, design, rent, 1);
    rentCostRewardController->UpdateRewards(rent->allItems, {.appendText = Translate(" /Day")});
}

void BuildingMenuPanel::UpdateItemList(const Division& division) {
    const bool isEditable = division && division->IsOwnedByUser(Rules()) && !division->IsInAuction();
    auto items = division ? division->GetDivisionInventoryItems(Rules()) : InventoryScrollPanelController::Items();
    const bool hasList = isEditable || !items.empty();
    itemOuterPanel->SetActive(hasList);
    inventoryScrollPanelController->UpdateList(std::move(items));
    inventoryScrollPanelController->ToggleEditButton(isEditable);
    inventoryScrollPanelController->editButtonPressedAction = [this] { ItemEditButtonClicked(); };
}

void BuildingMenuPanel::UpdateDeliveryTruckPanels(const Division& division) {
    if (!division) return deliveryPanelController->ClearDeliveryTruckPanels();
    deliveryPanelController->UpdateDeliveryTrucks(division->GetDivisionDeliveryTrucks(Rules()));
}

void BuildingMenuPanel::UpdateImprovementTabPanelUI(const Division& division) {
    improvementScrollPanelController->GetObject().SetActive(division != nullptr);
    if (division) improvementScrollPanelController->UpdateList(division);
    improvementScrollPanelController->onImprovementFinishPurchase = [this] { OnImprovementPurchased(); };
}

void BuildingMenuPanel::OnImprovementPurchased() {
    if (_selectedDivision) improvementScrollPanelController->UpdateList(_selectedDivision);
    UpdateImprovementBonusCollapsePanel(_selectedDivision);
}

void BuildingMenuPanel::UpdateImprovementBonusCollapsePanel(const Division& division) {
    if (division) improvementBonusScrollController->UpdateImprovementBonusCollapsePanel(*division);
}

}  // namespace client
