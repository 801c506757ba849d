// From the ways of a file to the outlines of areas.
#pragma once

#include "atlas/extract/osm_file.h"
#include "atlas/outline.h"

namespace atlas {

// Those that end in the same point become one.
std::vector<Path> Chained(std::vector<Path> paths);
inline bool IsClosed(const Path& path) { return path.size() > 3 && path.front() == path.back(); }
std::vector<Ring> Placed(const std::vector<Path>& paths, glm::dvec2 origin);

// Each outer ring with the holes in it, the outer one first.
std::vector<std::vector<Ring>> Nested(std::vector<Ring> rings);

// Those that end inside of the edge go straight on beyond it.
std::vector<Ring> Prolonged(const Square& edge, std::vector<Ring> lines);

// Lines that leave the map part it in two. These are the outlines of one part, to be counted odd and even; with the
// ring of `edge` added, of the other.
std::vector<Ring> ClosedAlong(const Square& edge, std::vector<Ring> lines);

}  // namespace atlas
