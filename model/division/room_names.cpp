/*
 * Pairs the names used in the texts of designs with functions that work out their values for one
 * room. A caller goes through RoomNames in order and calls valueIn with a DesignedRoom, which
 * bundles the context, the division and a design that may be null. The functions keep no state and
 * return whole numbers.
 */
#include "model/division/room_names.h"

#include "base/numbers.h"
#include "design/formulas/formulas.h"
#include "design/formulas/tiers.h"
#include "design/names/vocabulary.h"
#include "design/tables/building_design.h"
#include "model/division/division.h"

namespace game {
namespace {

namespace Names = ExpressionStringHelper::DivisionPredefinedVariableNames;
using Room = const DesignedRoom&;

int64_t Floor(Room room) { return room.division.roomCard ? room.division.roomCard->floor : 0; }
int64_t FloorCount(Room room) { return room.division.placeTotalFloorCount; }

// 0 unless there is both a design and its calculator. The figure is narrowed to int32_t before it
// widens again.
int64_t BaseRentalPerSqm(Room room) {
    if (!room.design || !room.design->rentalCalculator) return 0;
    return Truncate<int32_t>(room.design->rentalCalculator->baseRentalPerSqm);
}

// 0 without a placeSize. A room without a card is still priced, as if on floor 0.
int64_t BasePrice(Room room) {
    const auto& size = room.division.placeSize;
    if (!size) return 0;
    return Formulas::BasePriceFor(room.context, size->width, size->height, size->length, int32_t(Floor(room)),
                                  room.division.placeDivisionPerFloor);
}

// The member is a template argument, so that the result is a plain function that fits valueIn,
// with nothing captured. A null design gives 0.
template <auto figure> int64_t OfDesign(Room room) { return room.design ? room.design->*figure : 0; }
// The same for member functions of ZVDivision; the design in the room plays no part here.
template <auto rule> int64_t ByRule(Room room) { return (room.division.*rule)(room.context); }

// A name that contains another stands before it.
constexpr RoomName names[] = {
    {Names::BaseSqmPrice, BaseRentalPerSqm},
    {Names::DivisionBasePrice, BasePrice},
    {Names::DivisionSubLevel, [](Room room) -> int64_t { return room.division.divisionSubLevel; }},
    {Names::DivisionLevel, OfDesign<&ZVBuildingDesign::level>},
    {Names::RentHoldingCapacityInSeconds, OfDesign<&ZVBuildingDesign::rentHoldingCapacityInSeconds>},
    {Names::TotalFloor, FloorCount},
    {Names::TotalSpace, ByRule<&ZVDivision::TotalSpace>},
    {Names::AvailableSpace, ByRule<&ZVDivision::AvailableSpace>},
    {Names::TopFloor, FloorCount},
    {Names::Floor, Floor},
    {Names::Sqm, [](Room room) { return int64_t(room.division.Area()); }},
    {Names::Luxury, ByRule<&ZVDivision::Luxury>},
    {Names::Comfort, ByRule<&ZVDivision::Comfort>},
    {Names::Technology, ByRule<&ZVDivision::Technology>},
    {Names::Food, ByRule<&ZVDivision::Food>},
    {Names::Industry, ByRule<&ZVDivision::Industry>},
    {Names::Entertainment, ByRule<&ZVDivision::Entertainment>},
    {Names::Commerce, ByRule<&ZVDivision::Commerce>},
};

}  // namespace

// The order matters twice. Were floor replaced before totalfloor, a room on floor 2 would turn the
// longer name into total2. And RoomAttributeNames takes the last seven entries, so a new figure
// belongs before Luxury.
std::span<const RoomName> RoomNames() { return names; }

}  // namespace game
