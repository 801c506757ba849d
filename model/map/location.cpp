/*
 * Measures distances between coordinates, in flat degrees or in metres along the earth, and writes
 * locations and rooms as text.
 */
#include "model/map/location.h"

#include <cmath>
#include <stdexcept>

#include "base/numbers.h"
#include "design/names/place_helper.h"
#include "model/rule_context.h"

namespace game {

uint64_t ZVLocation::GetS2CellId() const { return PlaceHelper::LeafCellId(lat, lng); }

double ZVLocation::DistanceTo(const ZVLocation& other) const {
    // A degree of longitude weighs as much as one of latitude: 3 degrees of lat and 4 of lng give
    // 5.
    return std::sqrt((lat - other.lat) * (lat - other.lat) + (lng - other.lng) * (lng - other.lng));
}

int32_t ZVLocation::DistanceInMeterTo(const ZVLocation& other) const {
    // Both ends are checked before measuring; the limits themselves, 90 and 180, still pass.
    for (const ZVLocation* point : {this, &other})
        if (std::abs(point->lat) > 90 || std::abs(point->lng) > 180) throw std::out_of_range("no such coordinate");
    return PlaceHelper::DistanceInMeterBetween(*this, other);
}

std::string ZVLocation::ToString() const { return "lat:" + PlainDecimal(lat) + ",lng" + PlainDecimal(lng); }

int32_t MetresToPlayer(const RuleContext& context, const ZVLocation* location) {
    const auto player = context.PlayerLocation();
    // Two points at the same spot give 0 as well, so 0 alone does not prove that a location is
    // known.
    return player && location ? PlaceHelper::DistanceInMeterBetween(*player, *location) : 0;
}

std::string ZVRoomCard::ToString() const {
    return "room " + std::to_string(roomNumber) + " on floor " + std::to_string(floor);
}

}  // namespace game
