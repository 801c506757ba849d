#pragma once

#include <unordered_map>

#include "atlas/extract/extract.h"
#include "atlas/extract/osm_file.h"
#include "atlas/outline.h"

namespace atlas {

// Cuts things along the town's districts and writes a tile for each, with their tags as they are.
class Pieces {
public:
    Pieces(glm::dvec2 low, glm::dvec2 high);  // what lies outside is left out

    const glm::dvec2 origin;  // of all rings
    const Square box;

    void AddSpot(const OsmFile::Thing& thing);
    void AddLine(const OsmFile::Thing& thing, std::vector<Ring> lines);
    // Small ones whole, into the piece of their middle: a pitch is marked, and a pool has its kerb, by its own shape.
    void AddArea(const OsmFile::Thing& thing, std::vector<Ring> rings);
    // Whole, into the piece of its middle: its size must not depend on where the extract ends.
    void AddBuilding(const OsmFile::Thing& thing, const std::vector<Path>& rings, glm::dvec2 middle);

    static double SightAt(double y) { return 1000 / Globe::ScaleAt(y); }  // beyond, all is haze
    void MoveInto(Extract::Content& content);

private:
    struct Piece {
        std::string layer;
        std::unordered_map<std::string, std::uint32_t> keys, values;
    };
    void AddSurroundings();
    Piece& At(glm::ivec2 district) { return pieces_[{district.x, district.y}]; }
    void Spread(const OsmFile::Thing& thing, int type, std::vector<Ring> parts);
    void Spread(const OsmFile::Thing& thing, int type, const std::vector<Ring>& parts, glm::ivec2 from, glm::ivec2 to);
    void Write(const OsmFile::Thing& thing, int type, std::vector<Ring> parts, glm::ivec2 district);

    const glm::ivec2 first_;  // the district at the origin
    std::map<std::pair<int, int>, Piece> pieces_;
    std::vector<std::pair<std::string, glm::ivec2>> buildings_;
};

}  // namespace atlas
