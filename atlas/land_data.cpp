#include "atlas/land_data.h"

#include <algorithm>
#include <utility>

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

// Replaces each item that reaches into the square by what `cut` leaves of it in the four areas around.
template <class Item, class Cut> void CutAround(std::vector<Item>& items, const Square& square, Cut cut) {
    constexpr float kFar = 1e6f;
    const auto [low, high] = square;
    const Square around[] = {{{-kFar, -kFar}, {kFar, low.y}},
                             {{-kFar, high.y}, {kFar, kFar}},
                             {{-kFar, low.y}, {low.x, high.y}},
                             {{high.x, low.y}, {kFar, high.y}}};
    for (Item& item : std::exchange(items, {})) {
        if (!square.Touches(item.low, item.high)) items.push_back(std::move(item));
        else
            for (const Square& area : around) cut(item, area);
    }
}

template <class Item> void CutLinesAround(std::vector<Item>& items, const Square& square) {
    CutAround(items, square, [&](const Item& item, const Square& area) {
        for (Ring& line : CutLine(item.line, area)) {
            Item& rest = items.emplace_back(item);
            Bound(line, rest.low, rest.high);
            rest.line = std::move(line);
        }
    });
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

LandData::Land& LandData::AddLand(Ring ring, LandKind kind, std::vector<Ring> holes) {
    Land& land = AddShape(lands, Turned(std::move(ring)), &Land::ring);
    land.kind = kind;
    const Square bounds = BoundsOf(holes);
    land.low = glm::min(land.low, bounds.low);
    land.high = glm::max(land.high, bounds.high);
    land.holes = std::move(holes);
    return land;
}

LandData::Line& LandData::AddLine(Ring points, Line::Kind kind) {
    Line& line = AddShape(lines, std::move(points), &Line::line);
    line.kind = kind;
    return line;
}

void LandData::Clear(const Square& square) {
    std::erase_if(buildings, [&](const Building& building) {
        constexpr float kOverhang = 25;  // metres, of the other land's houses
        const Square bounds = BoundsOf({building.ring});
        return square.Grown(kOverhang / building.scale).Touches(bounds.low, bounds.high);
    });
    std::erase_if(spots, [&](const Spot& spot) { return square.Contains(spot.position); });
    CutLinesAround(roads, square);
    CutLinesAround(lines, square);
    CutAround(lands, square, [&](const Land& land, const Square& area) {
        Ring ring = CutRing(land.ring, area);
        if (ring.empty()) return;
        Land& rest = AddLand(std::move(ring), land.kind, CutRings(land.holes, area));
        rest.name = land.name;
        rest.usage = land.usage;
    });
}

}  // namespace atlas
