#include "client/map/places/scaffolding_controller.h"

#include <algorithm>
#include <cmath>

#include "client/map/places/place_component.h"
#include "engine/world.h"

namespace client {

using namespace engine;

namespace {

// Metres. Thicker than real scaffolding, to be seen from above.
constexpr float kDepth = 1.3f, kBay = 4.5f, kStorey = 3.2f, kPole = .13f, kRail = 1.1f, kBelowGround = 2;
constexpr float kMostBays = 160, kMostParts = 700, kFewestStoreys = 4;
constexpr const char* kNames[] = {"", "Front", "Left", "Back", "Right"};
const Vec3 kSteel = Rgb(0xffc247), kPlanks = Rgb(0xdbb37c);

// One bay from top to bottom, hanging from its outer edge.
ShapeRef MakeBay(float length, float height, float storeys) {
    const auto shape = std::make_shared<Shape>();
    const float half = length / 2, storey = (height - kRail) / storeys;
    const auto bar = [&](Vec3 from, Vec3 to, float radius) {
        shape->AddTube(from, to, radius, radius, kSteel, 4, false);
    };
    bar({-half, -height, 0}, {-half, 0, 0}, kPole);
    for (float level = 1; level <= storeys; ++level) {
        const float floor = level * storey - height, slope = std::fmod(level, 2.f) * 2 - 1;
        shape->AddBox({0, floor, -kDepth / 2}, {half, .1f, kDepth / 2}, {1, 1}, kPlanks);
        bar({-half, floor + kRail, 0}, {half, floor + kRail, 0}, kPole * .6f);
        bar({-half * slope, floor - storey, 0}, {half * slope, floor, 0}, kPole * .5f);
    }
    return shape;
}

// The smallest box around the points that lies along one of the lines between them: the sides of a box along the map
// would run through the neighbours. Its front is the side that faces north most.
struct Footing {
    glm::vec2 middle, half, along{1, 0};  // `half` along that line, and across it
    float area = std::numeric_limits<float>::infinity();
};
Footing FootingOf(const std::vector<Ring>& rings) {
    Footing best;
    for (const Ring& lines : rings)
        for (std::size_t i = 0; i < lines.size(); ++i) {
            glm::vec2 along = glm::normalize(lines[(i + 1) % lines.size()] - lines[i] + 1e-6f);
            if (std::abs(along.x) < std::abs(along.y)) along = {-along.y, along.x};
            along *= along.x < 0 ? -1 : 1;
            const glm::mat2 turned(along, glm::vec2(-along.y, along.x));
            glm::vec2 low(1e9f), high(-1e9f);
            for (const Ring& ring : rings)
                for (const glm::vec2 corner : ring) {
                    low = glm::min(low, corner * turned);
                    high = glm::max(high, corner * turned);
                }
            const glm::vec2 size = high - low;
            if (size.x * size.y < best.area * .999f)
                best = {turned * ((low + high) / 2.f), size / 2.f, along, size.x * size.y};
        }
    return best;
}

}  // namespace

void ScaffoldingController::OnStart() {
    CalcPosAndScale();
    CreateScaffoldingQuad();
    Run(ShowScaffoldingAni(true));
}

void ScaffoldingController::OnDestroy() {
    for (const auto& plane : _scaffoldingPlanes)
        if (plane) plane->Destroy();
}

void ScaffoldingController::CalcPosAndScale() {
    const ZVPlaceComponent& own = *GetObject().Find<ZVPlaceComponent>();
    const Vec3 middle = own.GetSolid().BuiltBox().Middle();
    std::vector<Ring> rings;
    float height = 0;
    for (const ZVPlaceComponent* piece : own.AllPieces()) {
        Ring& ring = rings.emplace_back(piece->GetSolid().Mesh().footprint);
        for (glm::vec2& corner : ring) corner -= glm::vec2(middle.x, middle.z);
        height = std::max(height, piece->GetSolid().BuiltBox().high.y + kRail);
    }
    const Footing footing = FootingOf(rings);
    centerPosition = {footing.middle.x, 0, footing.middle.y};
    _v3Extents = {footing.half.x, height / 2, footing.half.y};
    turn_ = LookRotation({-footing.along.y, 0, footing.along.x});

    const Vec3 reach = _v3Extents + kDepth;
    const float around = 4 * (reach.x + reach.z);
    bayLength_ = std::max(kBay, around / kMostBays);
    const BySide<Vec3> ways{{{}, {0, 0, -reach.z}, {-reach.x, 0, 0}, {0, 0, reach.z}, {reach.x, 0, 0}}};
    for (int side = Front; side <= Right; ++side) {
        _centralPos[side] = centerPosition + turn_ * ways[side];
        _originalPos[side] = _centralPos[side] - Vec3(0, height + kBelowGround, 0);
        _scaleSize[side] = 2 * (side % 2 == 1 ? reach.x : reach.z);
    }
    const float mostStoreys = std::max(kFewestStoreys, kMostParts * bayLength_ / around);
    bay_ = MakeBay(bayLength_, height, std::clamp(std::round(height / kStorey), 1.f, mostStoreys));
}

void ScaffoldingController::CreateScaffoldingQuad() {
    for (const auto direction : {Front, Left, Back, Right}) GeneratePlane(direction);
}

void ScaffoldingController::GeneratePlane(ScaffoldingDirection direction) {
    Object& plane = GetObject().AddChild(kNames[direction]);
    plane.position = _originalPos[direction];
    plane.rotation = LookRotation(_centralPos[direction] - centerPosition);
    const float length = _scaleSize[direction], bays = std::max(1.f, std::round(length / bayLength_));
    for (float i = 0; i < bays; ++i) {
        Object& bay = plane.AddChild("bay");
        // At its upper end, since that is never under the ground for long.
        bay.position = {length * ((i + .5f) / bays - .5f), 2 * _v3Extents.y, 0};
        bay.scale.x = length / bays / bayLength_;
        Model& model = bay.Add<Model>(bay_);
        model.castsShadow = false;
        model.shading = Shading::kUnshadowed;
    }
    _scaffoldingPlanes[direction] = plane;
}

Routine ScaffoldingController::ShowScaffoldingAni(bool isGoingUp) {
    for (int side = Front; side <= Right; ++side)
        GetWorld().tweens.Animate(*_scaffoldingPlanes[side], kPosition,
                                  isGoingUp ? _centralPos[side] : _originalPos[side], kMoving);
    co_await Seconds(kMoving);
    Run(isGoingUp ? WaitShowTime() : WaitTimeToDestory());
}

Routine ScaffoldingController::WaitShowTime() {
    co_await Seconds(kStanding);
    Run(ShowScaffoldingAni(false));
}

Routine ScaffoldingController::WaitTimeToDestory() {
    co_await Seconds(kAfterwards);
    Destroy();
}

}  // namespace client
