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

// Lines that end in the known map, or leave it, go on to the edge beyond. They spread, so they never cross. Strips of
// land that are no wider than `head` end with the known map, as piers do; then all lines must have the sea at their
// right.
std::vector<Ring> Continued(const Square& known, const Square& edge, const std::vector<Ring>& lines, float head);

// Lines that leave the map part it in two. These are the outlines of one part, to be counted odd and even; with the
// ring of `edge` added, of the other.
std::vector<Ring> ClosedAlong(const Square& edge, std::vector<Ring> lines);

}  // namespace atlas
