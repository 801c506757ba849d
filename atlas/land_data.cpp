#include "atlas/land_data.h"

#include <algorithm>

namespace atlas {

namespace {

// The game counts a floor for each of these metres.
constexpr float kFloorHeight = 3, kRoofHeight = .5f;

void Bound(const Ring& ring, glm::vec2& low, glm::vec2& high) {
    low = high = ring.front();
    for (const glm::vec2 p : ring) {
        low = glm::min(low, p);
        high = glm::max(high, p);
    }
}

template <class Item> Item& AddShape(std::vector<Item>& items, Ring ring, Ring Item::* shape) {
    Item& item = items.emplace_back();
    Bound(ring, item.low, item.high);
    item.*shape = std::move(ring);
    return item;
}

Ring Turned(Ring ring) {
    if (SignedArea(ring) > 0) std::ranges::reverse(ring);
    return ring;
}

}  // namespace

glm::vec3 LandData::Building::Size() const {
    glm::vec2 low, high;
    Bound(ring, low, high);
    const glm::vec2 size = (high - low) * scale;
    return {size.x, static_cast<float>(levels) * kFloorHeight + kRoofHeight, size.y};
}

LandData::Building& LandData::AddBuilding(Ring ring, float scale) {
    Building& building = buildings.emplace_back();
    building.ring = Turned(std::move(ring));
    building.scale = scale;
    for (const glm::vec2 p : building.ring) building.middle += p / static_cast<float>(building.ring.size());
    return building;
}

LandData::Road& LandData::AddRoad(Ring line) { return AddShape(roads, std::move(line), &Road::line); }

LandData::Land& LandData::AddLand(Ring ring, LandKind kind) {
    Land& land = AddShape(lands, Turned(std::move(ring)), &Land::ring);
    land.kind = kind;
    return land;
}

LandData::Line& LandData::AddLine(Ring points, Line::Kind kind) {
    Line& line = AddShape(lines, std::move(points), &Line::line);
    line.kind = kind;
    return line;
}

}  // namespace atlas
