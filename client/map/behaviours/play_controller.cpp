#include "client/map/behaviours/play_controller.h"

#include <algorithm>

#include "client/map/camera/camera_group_manager.h"
#include "engine/physics/physics.h"

namespace client {

using namespace engine;

namespace {

constexpr Vec3 kCameraPlace{-5, 12, -20};  // from the character

std::vector<Object*> FeaturesOf(const Object& map, FeatureData::Kind kind) {
    std::vector<Object*> found;
    for (const MapFeature* feature : map.FindInTree<MapFeature>())
        if (feature->data.kind == kind) found.push_back(&feature->GetObject());
    return found;
}

// Flat things have no place of their own: their shape counts from the map's.
Vec3 StartOf(const FeatureData& road) { return {road.shape.front().x, 0, road.shape.front().y}; }

}  // namespace

void PlayController::PrepareMap() {
    isCollider = true;
    for (Object* road : FeaturesOf(*mapObject, FeatureData::kSegment)) {
        const FeatureData& data = road->Find<MapFeature>()->data;
        road->Add<Collider>(Collider::Ball{data.width / 2, StartOf(data)}, Collider::kFixed);
    }
    for (Object* building : FeaturesOf(*mapObject, FeatureData::kExtruded)) {
        allBuilding.emplace_back(*building->Find<Solid>());
        allBuilding.back()->SetMaterial(Solid::kWallMaterial, standardMat);
    }
}

void PlayController::GenerateCharacter() {
    const std::vector<Object*> roads = FeaturesOf(*mapObject, FeatureData::kSegment);
    if (roads.empty()) return;
    if (!isCollider) PrepareMap();
    fc = GetObject().AddChild("character", false);
    fc->position = WorldPosition(*mapObject) + StartOf(roads.front()->Find<MapFeature>()->data);
    CharacterPrefab(*fc);
    fc->SetActive(true);
    Camera* camera = CameraGroupManager::Instance()->GetCamera(CameraGroupManager::CameraType::Main);
    camera->GetObject().SetParent(*fc);
    camera->GetObject().position = kCameraPlace;
}

// A first building in reach, and the last one to leave it, keep their look: a change takes one set on either side.
void PlayController::OnUpdate(const Frame&) {
    if (!fc) return;
    const Vec3 place = WorldPosition(*fc);
    std::set<Solid*> inRange;
    for (const auto& building : allBuilding)
        if (building && glm::distance(WorldPosition(building->GetObject()), place) < range)
            inRange.insert(building.Get());
    if (!inRangeBuilding.empty() && !inRange.empty())
        for (const auto& building : allBuilding) {
            const bool isNear = building && inRange.contains(building.Get());
            if (building && isNear != inRangeBuilding.contains(building.Get()))
                building->SetMaterial(Solid::kWallMaterial, isNear ? passByMat : standardMat);
        }
    inRangeBuilding = std::move(inRange);
}

}  // namespace client
