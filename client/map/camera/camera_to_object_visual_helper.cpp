#include "client/map/camera/camera_to_object_visual_helper.h"

namespace client {

using namespace engine;

constexpr float kAboveAll = 500;  // metres

void CaemraToObjectVisualHelper::OnUpdate(const Frame&) {
    if (!targetObject) return;
    const Vec3 eye = WorldPosition(GetObject()), top = WorldPosition(*targetObject) + Vec3(0, targetHeight / 2, 0);
    Helpers helpers;
    const bool isFlying = flyInCamera && flyInCamera->GetObject().IsActiveInTree();
    if (isFlying && !building.Empty()) {
        AddBeforeBuilding(flyInCamera->Eye(), helpers);
    } else if (targetObject->IsActiveInTree()) {
        const Vec3 from = isFlying ? flyInCamera->Eye() : eye;
        AddBetween(from, top, glm::distance(from, top), helpers);
        // What the player stands in, too: a low house would hide the legs. And what the camera is in: its eaves would
        // float in the sky.
        for (const Vec3 inside : {WorldPosition(*targetObject), from})
            AddBetween(inside + Vec3(0, kAboveAll, 0), inside, kAboveAll, helpers);
    }
    for (const KeptInSight* other : others ? others() : std::vector<const KeptInSight*>()) {
        for (const auto& touched : other->ContactHelpers())
            if (touched) helpers.insert(touched.Get());
        AddBetween(eye, other->Place(), glm::distance(eye, top), helpers);
    }

    if (isResting || !targetObject->IsActiveInTree()) helpers.clear();  // on a visit far away, the player is hidden
    std::erase_if(lastFrameHelper, [&](const Handle<ExtrudedBuildingVisualHelper>& last) {
        if (last && helpers.erase(last.Get()) > 0) return false;
        if (last) last->MakeSolid();
        return true;
    });
    for (ExtrudedBuildingVisualHelper* entering : helpers) {
        entering->MakeTransparent();
        lastFrameHelper.push_back(entering);
    }
}

void CaemraToObjectVisualHelper::AddBetween(Vec3 from, Vec3 to, float length, Helpers& helpers) const {
    if (from == to) return;
    constexpr std::uint32_t kLayers = ~(1u << MapLayer::Preview | 1u << MapLayer::Sign);
    for (const Hit& hit : Space::Of(GetObject()).Cast({from, glm::normalize(to - from)}, length, kLayers))
        if (auto* helper = hit.object->Find<ExtrudedBuildingVisualHelper>(); helper && helper->GetSolid().Rise() > 0)
            helpers.insert(helper);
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
