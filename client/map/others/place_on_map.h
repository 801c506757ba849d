#pragma once

#include <cmath>
#include <optional>

#include "engine/maps/atlas.h"
#include "model/map/location.h"

namespace client {

// A location that somebody else has told; nothing if no map could show it.
inline std::optional<engine::LatLng> PlaceOnMap(const game::ZVLocation* location) {
    constexpr double kPole = 85.1;  // the unrolled globe ends there
    if (!location || !(std::abs(location->lat) <= kPole && std::abs(location->lng) <= 180)) return std::nullopt;
    return engine::LatLng{location->lat, location->lng};
}

}  // namespace client
