#pragma once

#include "atlas/streams.h"
#include "engine/maps/cell.h"
#include "engine/maps/cover.h"
#include "engine/maps/land_stack.h"
#include "engine/maps/props.h"

// What the files that build a cell share.
namespace engine {

inline std::uint32_t SeedAt(glm::vec2 p) {
    const auto x = static_cast<std::int32_t>(std::floor(p.x * 4)), y = static_cast<std::int32_t>(std::floor(p.y * 4));
    return static_cast<std::uint32_t>(x) * 73856093u ^ static_cast<std::uint32_t>(y) * 19349663u;
}

// The land of one cell with all that reaches into it, in the map's metres.
struct Site {
    struct House {
        const LandData::Building* source;
        Ring ring;
        std::vector<Ring> courtyards;
        glm::vec2 middle;
        float area;
        bool IsHome() const { return source->look == LandData::Building::kHouse; }
        bool IsFlats() const { return IsHome() && source->levels >= 3 && area > 220; }
        bool IsCottage() const { return IsHome() && source->levels <= 2 && area < 330; }
    };
    struct Road {
        const LandData::Road* source;
        Ring line;
        float width;  // of the lane itself
        bool IsStreet() const { return source->rank >= LandData::kStreet && source->rank <= LandData::kMotorway; }
    };
    using Land = MappedLand;
    struct Line {
        const LandData::Line* source;
        Ring line;
    };
    struct Spot {
        const LandData::Spot* source;
        glm::vec2 position;
    };

    Site(Tiles& tiles, const MapFrame& frame, glm::ivec2 place, const MapStyle& style);

    // The nearest point of a street, and its way there; none within 40 m: false.
    bool FindStreet(glm::vec2 from, glm::vec2& point, glm::vec2& way, float& width) const;

    const Square square;
    const MapStyle style;
    const float scale;
    std::vector<std::shared_ptr<const LandData>> data;
    std::vector<House> houses;  // a little beyond the square, too, like the others
    std::vector<Road> roads;
    std::vector<Land> lands;
    std::vector<Line> lines;
    std::vector<Spot> spots;
    std::vector<atlas::Stream> streams;  // as they are drawn
    Cover cover;
    LandStack stack{square};
    bool IsSeen(const Land& land, glm::vec2 p) const { return stack.At(p) == &land - lands.data(); }
    GroundMesh mesh;
    GroundPainter paint{mesh};
    Props props{square};
};

// In this order: each leaves the others what it has not covered.
void PaintLands(Site& site);
void PaintStreets(Site& site);
void FillParkings(Site& site);
void PlanYards(Site& site);
void PlantGreens(Site& site);

void FindStreams(Site& site);
void PaintStreams(Site& site);
void PlacePlayThings(Site& site, const Ring& ring);
void PlantBed(Site& site, glm::vec2 middle, float radius);

// Doors of a building with flats, along its longest walls.
struct Door {
    glm::vec2 middle, along, out;
};
std::vector<Door> FindDoors(const Ring& ring, int levels);

}  // namespace engine
