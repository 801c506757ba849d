// Buildings, rooms and what they cost.
#include <cmath>

#include "base/numbers.h"
#include "base/texts.h"
#include "design/config/default_config.h"
#include "design/formulas/formulas.h"
#include "design/formulas/formulas_tiers.h"
#include "design/names/place_helper.h"
#include "model/division/division.h"
#include "model/map/place.h"
#include "model/rule_context.h"
#include "model/user/reservations.h"
#include "model/user/user.h"

namespace game {
namespace {

// Splits buildings into floors and rooms and works out what a room costs to buy, sell back or
// merge. BasePriceFor turns a building's size into one room's area and the number of floors,
// BasePriceForDivisionArea prices that area from the config's tiers, and the sale, resale and
// merge formulas build on that bare price. Duties are shares of the bare price and are added at
// the end. No state is kept between calls: the numbers come from the arguments and the config in
// the context. A missing size is replaced by a default one, and a price or duty without a matching
// tier is 0.
const ZVPlaceSize& SizeOf(const Ref<ZVPlaceSize>& size) {
    static const ZVPlaceSize unknown;
    return size ? *size : unknown;
}

// A room without a card counts as being on the ground floor, which BasePriceForDivisionArea
// charges at the full price.
int32_t FloorOf(const ZVDivision& division) { return division.roomCard ? division.roomCard->floor : 1; }

}  // namespace

// The first floor is complete at 2 m and each further one takes 3 m: 10 m give 8 / 3 + 1 = 3.67,
// so 3 floors. Just under 2 m the result is 0, so callers must not divide by it unguarded.
int32_t Formulas::FloorCount(double height) { return RoundDown<int32_t>((height - 2) / 3 + 1); }

// Takes the last UTF-16 unit, not the last byte, so an id ending in a non-ASCII letter gives a
// different number than its UTF-8 bytes would. "A" gives 65.
int32_t Formulas::LastCharHashCode(std::string_view text) { return text.empty() ? 0 : ToUtf16(text).back(); }

int32_t Formulas::DivisionCountPerFloor(double width, double length, std::string_view placeId) {
    const double area = width * length;
    // Areas from 600 to 20000, both included, get 1 to 4 rooms, picked by the id so that a place
    // has the same count on each call. An id ending in "A" gives 65 % 4 + 1 = 2.
    return area < 600 || area > 20000 ? 1 : LastCharHashCode(placeId) % 4 + 1;
}

Ref<ZVPlaceSize> Formulas::DivisionSizeFromPlace(const ZVPlace& place, int32_t modifier) {
    return DivisionSizeFromPlace(SizeOf(place.placeSize), WrapMultiply(place.floorCount, place.divisionPerFloor),
                                 modifier);
}

Ref<ZVPlaceSize> Formulas::DivisionSizeFromPlace(const ZVPlaceSize& place, int32_t divisionCount, int32_t modifier) {
    auto size = std::make_shared<ZVPlaceSize>();
    size->height = DivideOrZero(place.height, FloorCount(place.height));
    size->length = place.length;
    // The division comes first and drops its remainder before the modifier applies: a width of 30
    // for 4 rooms with modifier 2 gives 7 * 2 = 14, not 15.
    size->width = WrapMultiply(DivideOrZero(place.width, divisionCount), modifier);
    return size;
}

int64_t Formulas::BasePriceFor(const RuleContext& context, int32_t width, int32_t height, int32_t length, int32_t floor,
                               int32_t divisionsPerFloor) {
    // Width, length and height are those of the whole building; only the area is shared among the
    // rooms of a floor. 25 by 30 with 4 rooms gives 750 / 4 = 187.
    const int32_t area = DivideOrZero(WrapMultiply(width, length), divisionsPerFloor);
    return BasePriceForDivisionArea(context, area, floor, FloorCount(height));
}

int64_t Formulas::BasePriceForDivisionArea(const RuleContext& context, int32_t area, int32_t floor,
                                           int32_t totalFloors) {
    const ZVDefaultConfig& config = context.Config();
    const auto* tier = FindTier(config.divisionSqmPriceTiers, area);
    if (!tier) return 0;
    const int64_t areaInTier = WrapSubtract<int64_t>(area, tier->startFrom);
    // Tiers are marginal: only the area beyond the tier's start costs its rate. With a start of
    // 100, a rate of 50 and 4000 for the tiers before, an area of 120 costs 20 * 50 + 4000 = 5000.
    const int64_t price = WrapAdd(WrapMultiply<int64_t>(areaInTier, tier->pricePerSqm), tier->fullPriceForPreviousTier);
    const double modifier = config.buildingAsApartmentMinFloorCount < totalFloors ? config.apartmentPriceModifier : 1;
    // The ground floor and the top floor cost the full price. In between it rises from 60 %.
    if (floor == 1 || floor == totalFloors || totalFloors == 2) return Truncate<int64_t>(modifier * double(price));
    // Floor 2 gives 0.6 and each floor above adds an equal step. Of 12 floors, floor 7 gives 5 *
    // 0.4 / 10 + 0.6 = 0.8. Two floors have already returned above, otherwise the divisor would be
    // 0.
    const double height = WrapSubtract(floor, 2) * 0.4 / WrapSubtract(totalFloors, 2) + 0.6;
    return RoundDown<int64_t>(height * double(price) * modifier);
}

int64_t Formulas::StampDuty(const RuleContext& context, int64_t basePrice, int32_t divisionCount) {
    const auto* tier = FindTier(context.Config().stampDutyRates, divisionCount);
    // Unlike the area price, the rate of the tier reached applies to the whole price: 0.05 on 5000
    // is 250.
    return tier ? RoundDown<int64_t>(tier->stampDutyRate * double(basePrice)) : 0;
}

int64_t Formulas::StampDutyOf(const RuleContext& context, int64_t basePrice, const ZVUser* player,
                              const Divisions& playersDivisions) {
    // Each reservation counts like a room already owned: 3 rooms and 2 reservations are looked up
    // as 5. Without a player only the rooms count.
    const size_t bids = player ? player->reservedResources.size() : 0;
    return StampDuty(context, basePrice, int32_t(playersDivisions.size() + bids));
}

int64_t Formulas::LocationDistanceDuty(const RuleContext& context, int64_t basePrice, int32_t distanceInMetres) {
    const auto* tier = FindTier(context.Config().locationDistanceDutyRates, distanceInMetres);
    return tier ? RoundDown<int64_t>(tier->currentTierRate * double(basePrice)) : 0;
}

int64_t Formulas::LocationDistanceDuty(const RuleContext& context, int64_t basePrice, const ZVLocation& player,
                                       const ZVLocation& place) {
    return LocationDistanceDuty(context, basePrice, PlaceHelper::DistanceInMeterBetween(place, player));
}

int64_t Formulas::SalePriceFor(const RuleContext& context, int32_t divisionsPerFloor, int32_t width, int32_t height,
                               int32_t length, int32_t floor, const ZVUser* player, const Divisions& playersDivisions,
                               int32_t distanceInMetres, int64_t& locationDistanceDuty, int64_t& stampDuty) {
    // BasePriceFor takes divisionsPerFloor last, while this method takes it first. All of them are
    // int32_t, so the compiler does not notice a swap.
    const int64_t price = BasePriceFor(context, width, height, length, floor, divisionsPerFloor);
    stampDuty = StampDutyOf(context, price, player, playersDivisions);
    locationDistanceDuty = LocationDistanceDuty(context, price, distanceInMetres);
    // Both duties were taken from the bare price, so neither raises the other: 5000 with duties of
    // 100 and 250 makes 5350.
    return WrapAdd(WrapAdd(price, locationDistanceDuty), stampDuty);
}

int64_t Formulas::SalePriceFor(const RuleContext& context, const ZVDivision& division, const ZVUser* player,
                               const Divisions& playersDivisions, int32_t distanceInMetres,
                               int64_t& locationDistanceDuty, int64_t& stampDuty) {
    const ZVPlaceSize& size = SizeOf(division.placeSize);
    return SalePriceFor(context, division.placeDivisionPerFloor, size.width, size.height, size.length,
                        FloorOf(division), player, playersDivisions, distanceInMetres, locationDistanceDuty, stampDuty);
}

int64_t Formulas::SalePriceFor(const RuleContext& context, const ZVPlace& place, int32_t floor, const ZVUser* player,
                               const Divisions& playersDivisions, int32_t distanceInMetres,
                               int64_t& locationDistanceDuty, int64_t& stampDuty) {
    const ZVPlaceSize& size = SizeOf(place.placeSize);
    return SalePriceFor(context, place.divisionPerFloor, size.width, size.height, size.length, floor, player,
                        playersDivisions, distanceInMetres, locationDistanceDuty, stampDuty);
}

int64_t Formulas::SellToSystemPrice(const RuleContext& context, const ZVDivision& division) {
    const ZVPlaceSize& size = SizeOf(division.placeSize);
    const int64_t price =
        BasePriceFor(context, size.width, size.height, size.length, FloorOf(division), division.placeDivisionPerFloor);
    // Starts from the bare price, so duties paid at purchase do not raise what comes back, and
    // neither the player's other rooms nor the distance matter.
    return Truncate<int64_t>(context.Config().sellBackToSystemModifier * double(price));
}

Ref<CostRewardItem> Formulas::SellToSystemPriceCostRewardItem(const RuleContext& context, const ZVDivision& division) {
    return std::make_shared<CostRewardItem>("cash", SellToSystemPrice(context, division));
}

int64_t Formulas::MergeCost(const RuleContext& context, const Divisions& divisions) {
    if (divisions.empty()) return 0;
    // The floor count of the first room's building serves for all of them, so the rooms must
    // belong to the same building. The check for an empty list has to come before this access.
    const int32_t floors = FloorCount(SizeOf(divisions[0]->placeSize).height);
    int64_t sum = 0;
    for (const auto& division : divisions) {
        // This is the room's own size, not the building's, so its area goes straight to the tiers
        // without being divided by the rooms per floor.
        const ZVPlaceSize& size = SizeOf(division->divisionSize);
        const int32_t area = WrapMultiply(size.length, size.width);
        sum = WrapAdd(sum, BasePriceForDivisionArea(context, area, FloorOf(*division), floors));
    }
    // A tenth of the summed prices, cut once at the end: 12345 gives 1234. Cutting per room could
    // give a smaller sum.
    return Truncate<int64_t>(double(sum) * 0.1);
}

}  // namespace game
