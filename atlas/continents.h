// Where there is land on the whole Earth, for a globe. Cities are in the tiles.
#pragma once

#include <string_view>
#include <vector>

#include "atlas/ring.h"

namespace atlas {

// Degrees: x is the longitude, y the latitude. Its corners go on beyond 180 where the outline crosses the date line.
// Land runs one way round, the lakes in it the other.
using Outline = std::vector<glm::dvec2>;

// Of a TopoJSON text with an object "land". Throws std::runtime_error if it is damaged.
std::vector<Outline> ReadContinents(std::string_view topology);

// How much of each pixel is land, 0 to 1: the Earth unrolled, from 180° west and from the north pole, twice as wide as
// high.
std::vector<float> LandCover(const std::vector<Outline>& outlines, int height);

}  // namespace atlas
