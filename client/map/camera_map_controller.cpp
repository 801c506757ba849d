#include "client/map/camera_map_controller.h"

#include <algorithm>

#include "engine/world.h"

namespace client {

using namespace engine;

namespace {

constexpr Vec3 kLoaded{200, 100, 200};
constexpr float kLens = 34, kLookDown = 17, kLookFrom = 20;  // degrees

// As Formulas::FloorCount counts the floors of a building of that height.
int FloorsOf(float height) { return static_cast<int>(std::floor((height - 2) / 3 + 1)); }

}  // namespace

void ShotBuildingController::HighlightFloor(int floor, float buildingHeight, int floorCount) {
    if (floor == 0) return _extrudedBuildingVisualHelper->HighlightFloor(false, 1, 0, 0);
    if (floorCount <= 0) return;
    const auto count = static_cast<float>(floorCount), top = static_cast<float>(floor);
    _extrudedBuildingVisualHelper->HighlightFloor(true, buildingHeight, (top - 1) / count, top / count);
}

void CameraMapController::OnCreate() {
    Map& map = MapsService();
    map.style.hasModels = AllowModel;
    map.style.hasFurniture = false;
    const auto adopt = [this](Object& structure, const FeatureData& feature) { Adopt(structure, feature); };
    map.extrudedStructureCreated.Connect(adopt);
    map.modelledStructureCreated.Connect(adopt);
    map.progressed.Connect([this](float progress) { Progress(progress); });
}

void CameraMapController::ShotPlaceId(const std::string& googlePlaceId, double latitude, double longitude,
                                      int sameIdCount, const Materials& mats, Camera* camera) {
    targetGoogleId = googlePlaceId;
    currentLatLng = {latitude, longitude};
    allSameCount = sameIdCount;
    allMats = mats;
    usingCameraContainer = nullptr;
    if (!camera) {
        Object& rig = GetObject().Parent()->AddChild("Preview camera");
        usingCameraContainer = rig;
        camera = &rig.AddChild("camera").Add<Camera>();
        camera->fieldOfView = kLens;
        camera->Orbit({}, kLookFrom, kLookDown, 1);
    }
    camera->layers = 1u << MapLayer::Preview;
    usingCamera = camera;
}

void CameraMapController::OnStart() {
    MapsService().InitOrigin(currentLatLng);
    MapsService().Load(MapRegion().AddBounds({}, kLoaded));
}

void CameraMapController::Adopt(Object& structure, const FeatureData& feature) {
    structure.layer = MapLayer::Hidden;
    if (feature.placeId != targetGoogleId) return structure.SetActive(false);
    structure.layer = MapLayer::Preview;
    auto& piece = structure.Add<ShotBuildingController>();
    piece.placeId = feature.placeId;
    piece._extrudedBuildingVisualHelper = structure.Add<ExtrudedBuildingVisualHelper>();
    allTargetCompoenent.push_back(piece);
    Dress(piece);
}

void CameraMapController::Dress(ShotBuildingController& piece) {
    if (allMats) {
        piece._extrudedBuildingVisualHelper->UpdateWallMat((*allMats)[0]);
        piece._extrudedBuildingVisualHelper->UpdateWallRoof((*allMats)[1]);
    }
    piece.GetObject().layer = MapLayer::Preview;
}

void CameraMapController::MatChanged(const Materials& mats) {
    allMats = mats;
    for (const auto& piece : allTargetCompoenent)
        if (piece) Dress(*piece);
}

void CameraMapController::Progress(float progress) {
    if (progress <= 0.99f) return;
    if (UseRealShot()) Frame();
    finishLoading = true;
}

// The camera keeps its direction and goes so far back that a ball around the building fills the picture.
void CameraMapController::Frame() {
    Vec3 extent(0);
    for (const auto& piece : allTargetCompoenent)
        extent = glm::max(extent, piece->_extrudedBuildingVisualHelper->GetSolid().BuiltBox().Size());
    Object& first = allTargetCompoenent.front()->GetObject();
    const Vec3 middle = first.Find<Solid>()->BuiltBox().Middle() + Space::Of(first).shift;
    const float distance = glm::length(extent) / 2 / std::sin(glm::radians(usingCamera->fieldOfView) / 2);
    if (usingCameraContainer) usingCameraContainer->position = middle;
    Object& camera = usingCamera->GetObject();
    const Vec3 forward(WorldMatrix(camera)[2]);
    const Mat4 parent = camera.Parent() ? WorldMatrix(*camera.Parent()) : Mat4(1);
    camera.position = glm::inverse(parent) * glm::vec4(middle - forward * distance, 1);
    usingCamera->nearest = std::max(0.5f, distance / 20);
}

void CameraMapController::HightlightFloor(int floor) {
    _shotFloor = floor;
    float height = 0;
    for (const auto& piece : allTargetCompoenent)
        height = std::max(height, piece->_extrudedBuildingVisualHelper->GetSolid().BuiltBox().Size().y);
    if (FloorsOf(height) == 1) return;
    const int count = FloorCountOf ? FloorCountOf(targetGoogleId) : 0;
    for (const auto& piece : allTargetCompoenent) piece->HighlightFloor(floor, height, count);
}

Routine CameraMapController::ScreenShotForBuildingDesigns(std::vector<Skin> designs,
                                                          std::function<void(std::map<std::string, Shot>)> handler) {
    const Materials saved = allMats;
    std::map<std::string, Shot> shots;
    for (const Skin& design : designs) {
        ShotBuildingChangePlace(design);
        co_await EndOfFrame();
        Shot shot;
        if (UseRealShot() && TakePicture) shot = TakePicture(*usingCamera);
        shot.isReal = UseRealShot();
        shots[design.id] = std::move(shot);
    }
    MatChanged(saved);
    if (handler) handler(std::move(shots));
}

}  // namespace client
