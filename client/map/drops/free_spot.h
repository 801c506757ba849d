// Where a drop can lie. The server knows no houses, and throws drops anywhere.
#pragma once

#include <optional>
#include <vector>

#include "engine/maps/map.h"

namespace client {

inline constexpr float kFarthestFreeSpot = 80;  // metres; the server allows for that

// Whether the map has brought all that stands around the point.
bool IsSurveyed(const engine::Map& map, engine::Vec3 point);

// The nearest spot that keeps clear of buildings, plots, water, trees, cars and all `taken` points. None in a lake.
std::optional<engine::Vec3> FindFreeSpot(const engine::Space& space, engine::Vec3 wanted,
                                         const std::vector<engine::Vec3>& taken);

// Where there is none: the nearest that keeps clear of buildings, plots and `taken` points, be it in the water.
std::optional<engine::Vec3> FindAnySpot(const engine::Space& space, engine::Vec3 wanted,
                                        const std::vector<engine::Vec3>& taken);

// Whether no tree and no parked car stands along the way.
bool IsWayOpen(const engine::Space& space, engine::Vec3 from, engine::Vec3 to);

}  // namespace client
