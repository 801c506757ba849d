#include "client/map/places/entrance.h"

#include <map>

#include "client/map/places/building_skin.h"

namespace client {

using namespace engine;

namespace {

constexpr float kWidth = 8;  // metres
const Vec3 kStone = Rgb(0xf6f2e8), kStep = Rgb(0xd5d0c6), kDoor = Rgb(0xffe2a6), kLeaves = Rgb(0x6fb85a);

void AddDoor(Shape& shape, float depth) {
    shape.AddBox({0, 1.5f, .2f}, {1.8f, 1.5f, .2f}, {1, 1}, kDoor, true);
    shape.AddBox({0, .15f, depth / 2}, {kWidth / 2, .15f, depth / 2}, {1, 1}, kStep);
}

void AddAwning(Shape& shape, Vec3 colour) {
    constexpr int kStripes = 7;
    constexpr float kStripe = kWidth / kStripes;
    AddDoor(shape, 3.4f);
    for (int i = 0; i < kStripes; ++i) {
        const float x = (static_cast<float>(i) + .5f) * kStripe - kWidth / 2;
        shape.AddBox({x, 3.7f, 1.7f}, {kStripe / 2, .5f, 1.7f}, {1, .3f}, i % 2 ? kStone : colour);
    }
    for (const float x : {-3.3f, 3.3f}) {
        shape.AddTube({x, 0, 2.8f}, {x, .9f, 2.8f}, .4f, .5f, colour, 6);
        shape.AddBall({x, 1.5f, 2.8f}, Vec3(.75f), kLeaves * .8f, kLeaves, 0);
    }
}

void AddCanopy(Shape& shape, Vec3 colour) {
    AddDoor(shape, 4.2f);
    shape.AddBox({0, 3.75f, 2.1f}, {kWidth / 2, .25f, 2.1f}, {1, 1}, colour);
    shape.AddBox({0, 4.4f, 3.9f}, {2.2f, .4f, .12f}, {1, 1}, kStone, true);
    for (const float x : {-3.6f, 3.6f}) shape.AddTube({x, 0, 3.8f}, {x, 3.5f, 3.8f}, .16f, .16f, kStone, 6);
}

void AddPortico(Shape& shape, Vec3 colour) {
    AddDoor(shape, 4);
    for (const float x : {-3.4f, -1.3f, 1.3f, 3.4f}) shape.AddTube({x, 0, 3.3f}, {x, 4.2f, 3.3f}, .38f, .3f, kStone, 8);
    shape.AddBox({0, 4.45f, 2}, {kWidth / 2, .25f, 2}, {1, 1}, kStone);
    shape.AddBox({0, 5.4f, 2}, {kWidth / 2 + .2f, .7f, 2.1f}, {.02f, 1}, colour);
}

ShapeRef Build(std::string_view description) {
    const std::size_t blank = std::min(description.find(' '), description.size());
    const std::string_view kind = description.substr(0, blank);
    const auto add = kind == "awning"    ? AddAwning
                     : kind == "canopy"  ? AddCanopy
                     : kind == "portico" ? AddPortico
                                         : nullptr;
    if (!add) return nullptr;
    const auto shape = std::make_shared<Shape>();
    add(*shape, ParseMaterial(description.substr(blank)).value_or(Material()).colour);
    return shape;
}

}  // namespace

ShapeRef MakeEntrance(std::string_view description) {
    static std::map<std::string, ShapeRef, std::less<>> made;
    const auto found = made.find(description);
    return found != made.end() ? found->second : made[std::string(description)] = Build(description);
}

std::optional<EntranceWall> FindEntranceWall(const Ring& footprint, glm::vec2 street) {
    std::optional<EntranceWall> best;
    for (std::size_t i = 0; i < footprint.size(); ++i) {
        const glm::vec2 a = footprint[i], along = footprint[(i + 1) % footprint.size()] - a;
        const float length = glm::length(along);
        if (length < kWidth) continue;
        const EntranceWall wall{a + along / 2.f, glm::vec2(-along.y, along.x) / length};
        if (glm::dot(wall.out, street - wall.middle) <= 0) continue;
        if (!best || glm::distance(wall.middle, street) < glm::distance(best->middle, street)) best = wall;
    }
    return best;
}

}  // namespace client
