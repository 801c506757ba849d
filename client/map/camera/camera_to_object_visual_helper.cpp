#include "client/map/camera/camera_to_object_visual_helper.h"

#include "client/map/map_layer.h"
#include "client/map/places/footprints.h"

namespace client {

using namespace engine;

namespace {

using DisplayType = ExtrudedBuildingVisualHelper::DisplayType;

constexpr float kGirth = .2f;  // from the middle of a person to an arm; a share of the height
constexpr float kAnkle = .1f;  // a share of the height, too
constexpr float kClose = 60;   // metres; from nearer, a pane before the player would be blurred, and veil all

}  // namespace

// A plot is too low to hide anything, unless the player is small, near the camera.
ExtrudedBuildingVisualHelper* CaemraToObjectVisualHelper::HidingBuilding(Object& object) const {
    auto* helper = object.layer == MapLayer::Preview ? nullptr : object.FindInParents<ExtrudedBuildingVisualHelper>();
    return helper && helper->GetSolid().Height() > targetHeight * kAnkle ? helper : nullptr;
}

void CaemraToObjectVisualHelper::OnUpdate(const Frame&) {
    if (!targetObject) return;
    const Vec3 eye = WorldPosition(GetObject()), foot = WorldPosition(*targetObject);
    const Vec3 top = foot + Vec3(0, targetHeight / 2, 0);
    Helpers helpers;
    const bool isFlying = flyInCamera && flyInCamera->GetObject().IsActiveInTree();
    if (isFlying && !building.Empty()) {
        AddBeforeBuilding(flyInCamera->Eye(), helpers);
    } else if (targetObject->IsActiveInTree()) {
        AddBeforePlayer(isFlying ? flyInCamera->Eye() : eye, foot, helpers);
    }
    for (const KeptInSight* other : others ? others() : std::vector<const KeptInSight*>()) {
        for (const auto& touched : other->ContactHelpers())
            if (touched) helpers.insert(touched.Get());
        AddBetween(eye, other->Place(), glm::distance(eye, top), helpers);
    }

    if (isResting || !targetObject->IsActiveInTree()) helpers.clear();  // on a visit far away, the player is hidden
    const bool isClose = !isFlying && glm::distance(eye, top) < kClose;
    std::erase_if(lastFrameHelper, [&](const Handle<ExtrudedBuildingVisualHelper>& last) {
        if (!last) return true;
        if (helpers.contains(last.Get())) {
            if (last->isBeforeEye != isClose) return true;  // and enters anew
            helpers.erase(last.Get());
            return false;
        }
        last->isBeforeEye = false;
        last->ChangeSoftly(DisplayType::Normal);
        return true;
    });
    for (ExtrudedBuildingVisualHelper* entering : helpers) {
        entering->isBeforeEye = isClose;
        entering->ChangeSoftly(DisplayType::Transparent);
        lastFrameHelper.push_back(entering);
    }
}

void CaemraToObjectVisualHelper::AddBetween(Vec3 from, Vec3 to, float length, Helpers& helpers) const {
    if (from == to) return;
    constexpr std::uint32_t kLayers = ~(1u << MapLayer::Preview | 1u << MapLayer::Sign);
    for (const Hit& hit : Space::Of(GetObject()).Cast({from, glm::normalize(to - from)}, length, kLayers))
        if (auto* helper = HidingBuilding(*hit.object)) helpers.insert(helper);
}

// Seen from above, whatever hides a part of the player hides one side of the feet.
void CaemraToObjectVisualHelper::AddBeforePlayer(Vec3 from, Vec3 foot, Helpers& helpers) const {
    const float girth = targetHeight * kGirth;
    const Vec3 way = (foot - from) * Vec3(1, 0, 1), aside = Vec3(way.z, 0, -way.x) / std::max(glm::length(way), 1.f);
    for (const float side : {-girth, girth}) AddBetween(from, foot + aside * side, glm::distance(from, foot), helpers);
    AddTouched(foot, girth, helpers);
    AddTouched(from, 0, helpers);  // what the camera is in: its eaves would float in the sky
}

void CaemraToObjectVisualHelper::AddTouched(Vec3 point, float radius, Helpers& helpers) const {
    const Space& space = Space::Of(GetObject());
    point -= space.shift;
    const glm::vec2 at(point.x, point.z);
    for (std::size_t i = 0; i < space.solids.size(); ++i) {
        const glm::vec4& sphere = space.spheres[i];
        if (sphere.w <= 0 || glm::distance(at, {sphere.x, sphere.z}) > sphere.w + radius) continue;
        const Solid& solid = *space.solids[i];
        if (solid.Top() <= point.y || !Touches(solid.Mesh(), at, radius)) continue;
        if (auto* helper = HidingBuilding(solid.GetObject())) helpers.insert(helper);
    }
}

void CaemraToObjectVisualHelper::AddBeforeBuilding(Vec3 from, Helpers& helpers) const {
    const Vec3 foot{building.Middle().x, 1, building.Middle().z}, shift = Space::Of(GetObject()).shift;
    Helpers before;
    AddBetween(from, foot, glm::distance(from, foot), before);
    for (ExtrudedBuildingVisualHelper* helper : before) {
        const Vec3 middle = helper->GetSolid().BuiltBox().Middle() + shift;
        const bool isPiece = glm::clamp(middle, building.low, building.high) == middle;
        if (!isPiece) helpers.insert(helper);
    }
}

}  // namespace client
