// Ways along the streets for whatever drives.
#pragma once

#include "engine/maps/map.h"

namespace client {

// The nodes in driving order, in the map's own metres: they stay good when the map moves its origin.
using RoadPath = engine::Ring;

namespace PathFindingHelper {

inline constexpr std::size_t kMostNodes = 500;

// Empty if no street leads there, or before the streets are known.
RoadPath CreatePathBetweenObjectsRoutine(engine::Vec3 start, engine::Vec3 end);
RoadPath CreatePathBetweenObjectsRoutine(const engine::Object& start, const engine::Object& end);

// The same nodes on the right half of the street.
RoadPath OnTheRight(const RoadPath& path);

}  // namespace PathFindingHelper

}  // namespace client
