#pragma once

#include "atlas/ring.h"

namespace atlas {

// A stretch of a water that the map has as a line, as it is seen.
struct Stream {
    Ring line;
    float width;
};

// What is in its way. All of it counts in the line's own metres.
struct Shores {
    std::vector<const Ring*> houses;
    std::vector<const std::vector<Ring>*> waters;  // each with its islands behind it
};

// Where it flows on its own: narrower than told between houses, and neither below them nor in a wider water.
std::vector<Stream> StreamsAlong(const Ring& line, float width, const Shores& shores);

}  // namespace atlas
