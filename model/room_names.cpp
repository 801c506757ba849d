/*
 * Gives the table from which formulas take a room's named numbers: each lowercase name comes with
 * a function that computes an integer from a DesignedRoom. That room brings its division, its
 * context and a design that may be null. The functions that read the design, the room card or the
 * place size answer 0 when it is absent.
 */
#include "model/room_names.h"

#include "base/numbers.h"
#include "design/building_design.h"
#include "design/formulas.h"
#include "design/tiers.h"
#include "model/division.h"

namespace game {
namespace {

using Room = const DesignedRoom&;

// A room without a card counts as floor 0, so the two cases look alike to a formula.
int64_t Floor(Room room) { return room.division.roomCard ? room.division.roomCard->floor : 0; }
int64_t FloorCount(Room room) { return room.division.placeTotalFloorCount; }

int64_t BaseRentalPerSqm(Room room) {
    if (!room.design || !room.design->rentalCalculator) return 0;
    return Truncate<int32_t>(room.design->rentalCalculator->baseRentalPerSqm);
}

int64_t BasePrice(Room room) {
    const auto& size = room.division.placeSize;
    if (!size) return 0;
    return Formulas::BasePriceFor(room.context, size->width, size->height, size->length, int32_t(Floor(room)),
                                  room.division.placeDivisionPerFloor);
}

// The member is a template argument, so each instance is a plain function that fits into the
// table.
template <auto figure> int64_t OfDesign(Room room) { return room.design ? room.design->*figure : 0; }
template <auto rule> int64_t ByRule(Room room) { return (room.division.*rule)(room.context); }

// A name that contains another stands before it.
constexpr RoomName names[] = {
    {"baserentalpersqm", BaseRentalPerSqm},
    {"divisionbaseprice", BasePrice},
    {"divisionsublevel", [](Room room) -> int64_t { return room.division.divisionSubLevel; }},
    {"divisionlevel", OfDesign<&ZVBuildingDesign::level>},
    {"rentholdingcapacityinseconds", OfDesign<&ZVBuildingDesign::rentHoldingCapacityInSeconds>},
    {"totalfloor", FloorCount},
    {"totalspace", ByRule<&ZVDivision::TotalSpace>},
    {"availablespace", ByRule<&ZVDivision::AvailableSpace>},
    {"topfloor", FloorCount},
    {"floor", Floor},
    {"sqm", [](Room room) { return int64_t(room.division.Area()); }},
    {"luxury", ByRule<&ZVDivision::Luxury>},
    {"comfort", ByRule<&ZVDivision::Comfort>},
    {"technology", ByRule<&ZVDivision::Technology>},
    {"food", ByRule<&ZVDivision::Food>},
    {"industry", ByRule<&ZVDivision::Industry>},
    {"entertainment", ByRule<&ZVDivision::Entertainment>},
    {"commerce", ByRule<&ZVDivision::Commerce>},
};

}  // namespace

// Whoever replaces names in a text must keep this order: with "floor" taken first, "topfloor"
// would become "top2" for a room on floor 2.
std::span<const RoomName> RoomNames() { return names; }

}  // namespace game
