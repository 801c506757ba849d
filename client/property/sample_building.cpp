#include "client/property/sample_building.h"

#include <iterator>
#include <sstream>

#include "client/frame/menu_panel.h"
#include "client/net/sample_data.h"
#include "design/formulas/formulas.h"
#include "model/map/delivery_truck.h"
#include "model/user/user.h"
#include "model/user/user_items.h"
#include "model/user/user_side_tables.h"

namespace client {

using namespace game;

namespace {

Ref<ZVUserItem> Stack(const std::string& designId, int64_t count) {
    const auto item = std::make_shared<ZVUserItem>();
    item->userItemId = "placed-" + designId;
    item->itemDesignId = designId;
    item->storedCount = count;
    return item;
}

}  // namespace

SampleBuilding::SampleBuilding(const std::string& plan, const SampleTexts& texts)
    : data(UseSampleData(texts.person)), place(std::make_shared<ZVPlace>()) {
    std::istringstream words(plan);
    const std::vector<std::string> floors{std::istream_iterator<std::string>(words), {}};
    place->googlePlaceId = kPlaceId;
    place->name = texts.street;
    place->address = std::make_shared<ZVAddress>();
    place->address->address = texts.street;
    place->address->suburb = "Northgate";
    place->address->postCode = "2000";
    place->location = Clone(*data.PlayerLocation());
    place->floorCount = static_cast<int32_t>(floors.size());
    place->divisionPerFloor = static_cast<int32_t>(floors.front().size());
    place->placeSize = std::make_shared<ZVPlaceSize>();
    place->placeSize->width = 11 * place->divisionPerFloor;
    place->placeSize->length = 14;
    place->placeSize->height = 3 * place->floorCount;
    data.NewDataReceived(place);
    for (int32_t floor = 1; floor <= place->floorCount; ++floor)
        for (int32_t room = 1; room <= place->divisionPerFloor; ++room)
            AddRoom(floors[floor - 1][room - 1], floor, room, texts.company);
}

void SampleBuilding::AddRoom(char kind, int32_t floor, int32_t room, const std::string& otherName) {
    if (kind == 'f') return;
    const auto card = std::make_shared<ZVSystemHoldRoomCard>();
    card->floor = floor;
    card->roomNumber = room;
    card->buyBackPrice = 9000;
    kind == 's' ? place->systemHoldRooms.Edit().push_back(card) : place->soldRooms.Edit().push_back(card);

    const auto division = ZVDivision::CreateDefaultInstance(data, "apartment1", place->placeSize,
                                                            Formulas::DivisionSizeFromPlace(*place, 1), card,
                                                            place->floorCount, place->divisionPerFloor);
    division->divisionId = Fill("room-{0}-{1}", floor, room);
    division->googlePlaceId = place->googlePlaceId;
    division->placeName = place->name;
    division->address = place->address;
    division->boostedModifier = 1;
    division->ownerId = kind == 'm' ? data.CurrentUser()->userId : Text("player-2");
    division->ownerName = kind == 'm' ? data.CurrentUser()->userName : Text(otherName);
    if (kind == 's') division->UpdateToSystemHold();
    data.NewDataReceived(division);
}

Ref<ZVDivision> SampleBuilding::Room(int32_t floor, int32_t room) const {
    return place->DivisionForFloor(data, floor, room);
}

Ref<ZVDivision> SampleBuilding::Let(int32_t floor, int32_t room, std::chrono::minutes since) {
    const auto division = Room(floor, room);
    division->tenantDesignId = "greataunt";
    division->lastCollectionDate = data.UtcNow() - since;
    division->tenantLeavingDate = data.UtcNow() + std::chrono::hours(24) - since;
    ++division->ModelVersion;
    return division;
}

void SampleBuilding::SetCash(int64_t cash) {
    data.CurrentUser()->GetUserItemByItemDesignId("cash")->storedCount = cash;
}

Ref<ZVDivision> SampleBuilding::Furnish(int32_t floor, int32_t roomNumber) {
    const auto room = Room(floor, roomNumber);
    room->buildingDesignId = "familyflat";
    room->divisionSubLevel = 2;
    room->buildingItems.Edit() = {Stack("sofa", 1), Stack("armchair", 2), Stack("radio", 1), Stack("teapot", 1),
                                  Stack("vase", 3)};
    room->AddImprovementDesign("brassplate");
    room->CalculateImprovementBenefit(data);
    return room;
}

void SampleBuilding::SendTruck(const ZVDivision& room) {
    const auto truck = std::make_shared<ZVDeliveryTruck>();
    truck->deliverTruckId = "truck";
    truck->deliveryTargetType = DeliveryTargetType::Division;
    truck->targetId = room.divisionId;
    truck->receiverUserId = room.ownerId;
    truck->arrivalTime = data.UtcNow() + std::chrono::minutes(12);
    truck->userItems.Edit() = {Stack("sofa", 1), Stack("vase", 2)};
    data.NewDataReceived(truck);
}

void SampleBuilding::StartResearch(const std::string& designId, std::chrono::seconds left) {
    const auto running = std::make_shared<ZVUnderResearch>();
    running->researchDesignId = designId;
    running->finishDate = data.UtcNow() + left;
    data.UserResearch()->underResearches.Edit() = {running};
}

void ShowWithoutScene(MenuPanel& panel) {
    engine::Animator::Of(panel).SetOn(panel.animationMode == AnimationMode::ScaleMiddle ? "PanelOpen-ScaleMiddle"
                                                                                        : "PanelOpen");
}

}  // namespace client
