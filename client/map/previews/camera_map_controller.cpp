#include "client/map/previews/camera_map_controller.h"

#include <algorithm>

#include "client/assets/asset_bundler_loader.h"
#include "client/frame/rules.h"
#include "client/map/camera/camera_group_manager.h"
#include "client/map/city/ground_component.h"
#include "client/map/city/map_source.h"
#include "client/map/map_layer.h"
#include "client/map/previews/photograph.h"
#include "design/formulas/formulas.h"
#include "design/tables/building_design.h"
#include "engine/app.h"
#include "model/map/place.h"

namespace client {

using namespace engine;

namespace {

constexpr Vec3 kLoaded{200, 100, 200};                       // metres around the place
constexpr float kLens = 28, kLookDown = 20, kLookFrom = 30;  // degrees
constexpr double kLookAgain = 0.1;                           // seconds

Object& CopyOf(const Solid& solid, const std::array<Material, 2>& materials, Object& parent) {
    Object& object = parent.AddChild("piece");
    Solid& copy = object.Add<Solid>(solid.SharedMesh());
    for (const auto slot : {Solid::kWallMaterial, Solid::kRoofMaterial}) copy.SetMaterial(slot, materials[slot]);
    return object;
}

}  // namespace

// ---- A piece

void ShotBuildingController::HighlightFloor(int floor, float buildingHeight) {
    if (floor == 0) return _extrudedBuildingVisualHelper->HighlightFloor(false, 1, 0, 0);
    const auto place = Rules().FindPlace(placeId);
    if (!place || place->floorCount <= 0) return;
    const auto count = static_cast<float>(place->floorCount), top = static_cast<float>(floor);
    _extrudedBuildingVisualHelper->HighlightFloor(true, buildingHeight, (top - 1) / count, top / count);
}

void ShotBuildingController::OnDisable() {
    if (original) original->SetEnabled(true);
}

// ---- Getting the building

CameraMapController& CameraMapController::Make(Object& parent) {
    Object& root = parent.AddChild("building preview");
    root.Add<Space>().hasShadows = false;
    root.AddChild("Ground").Add<GroundComponent>();
    Map& map = root.AddChild("map").Add<Map>(MapSource::Get().tiles, MapSource::Get().workers);
    map.style.hasModels = App::Current().settings.Int("allowModel", 0) != 0;

    auto& preview = root.Add<CameraMapController>();
    preview._mapsService = map;
    for (Map::Created* created : {&map.extrudedStructureCreated, &map.modelledStructureCreated})
        created->Connect(preview, std::bind_front(&CameraMapController::Sort, &preview));
    map.progressed.Connect(preview, std::bind_front(&CameraMapController::Progress, &preview));
    return preview;
}

CameraMapController& CameraMapController::MakeAmong(const std::vector<ExtrudedBuildingVisualHelper*>& pieces) {
    Object& root = Space::Of(pieces.at(0)->GetObject()).GetObject().AddChild("building preview");
    auto& preview = root.Add<CameraMapController>();
    for (ExtrudedBuildingVisualHelper* piece : pieces) {
        Solid& original = piece->GetSolid();
        preview.Adopt(CopyOf(original, piece->OwnMaterials(), root)).original = original;
        original.SetEnabled(false);
    }
    return preview;
}

void CameraMapController::OnCreate() {
    ownCamera_ = GetObject().AddChild("rig").AddChild("camera").Add<Camera>();
    ownCamera_->fieldOfView = kLens;
    ownCamera_->Orbit({}, kLookFrom, kLookDown, 1);
}

void CameraMapController::ShotPlaceId(const std::string& googlePlaceId, double latitude, double longitude,
                                      int sameIdCount, const BuildingMaterials& mats, Camera* camera) {
    targetGoogleId = googlePlaceId;
    currentLatLng = {latitude, longitude};
    allSameCount = sameIdCount;
    for (const auto& piece : allTargetCompoenent) piece->placeId = googlePlaceId;
    MatChanged(mats);
    usingCamera = camera ? camera : ownCamera_.Get();
    usingCameraContainer = camera ? nullptr : ownCamera_->GetObject().Parent();
    if (const auto cameras = CameraGroupManager::Instance(); cameras && !camera)
        cameras->SetCamera(CameraGroupManager::CameraType::Building, *usingCamera, usingCameraContainer);
}

void CameraMapController::OnStart() {
    if (!_mapsService) return Progress(1);
    _mapsService->InitOrigin(currentLatLng);
    _mapsService->Load(MapRegion().AddBounds({}, kLoaded));
}

void CameraMapController::Sort(Object& structure, const FeatureData& feature) {
    if (feature.placeId != targetGoogleId) {
        structure.layer = MapLayer::Hidden;
        return structure.SetActive(false);
    }
    Adopt(structure);
    MatChanged(allMats);
}

ShotBuildingController& CameraMapController::Adopt(Object& object) {
    object.layer = MapLayer::Preview;
    auto& piece = object.Add<ShotBuildingController>();
    piece.placeId = targetGoogleId;
    piece._extrudedBuildingVisualHelper = object.Add<ExtrudedBuildingVisualHelper>();
    allTargetCompoenent.push_back(piece);
    return piece;
}

void CameraMapController::Progress(float progress) {
    if (progress <= 0.99f) return;
    Frame();
    HightlightFloor(_shotFloor);
    finishLoading = true;
}

// ---- Showing it

Box CameraMapController::Bounds() const {
    const Vec3 shift = Space::Of(GetObject()).shift;
    Box bounds;
    for (const auto& piece : allTargetCompoenent) {
        bounds.Add(piece->GetSolid().BuiltBox().low + shift);
        bounds.Add(piece->GetSolid().BuiltBox().high + shift);
    }
    return bounds;
}

void CameraMapController::Frame() {
    if (!UseRealShot() || !usingCamera) return;
    const Box bounds = Bounds();
    const float distance = glm::length(bounds.Size()) / 2 / std::sin(glm::radians(usingCamera->fieldOfView) / 2);
    if (usingCameraContainer) usingCameraContainer->position = bounds.Middle();
    Object& camera = usingCamera->GetObject();
    const Vec3 forward(WorldMatrix(camera)[2]);
    camera.position = glm::inverse(WorldMatrix(*camera.Parent())) * glm::vec4(bounds.Middle() - forward * distance, 1);
    usingCamera->nearest = std::max(0.5f, distance / 20);
}

void CameraMapController::HightlightFloor(int floor) {
    _shotFloor = floor;
    if (!UseRealShot()) return;
    const float height = Bounds().Size().y;
    if (game::Formulas::FloorCount(height) == 1) return;
    for (const auto& piece : allTargetCompoenent) piece->HighlightFloor(floor, height);
}

void CameraMapController::MatChanged(const BuildingMaterials& mats) {
    allMats = mats;
    for (const auto& piece : allTargetCompoenent) {
        piece->_extrudedBuildingVisualHelper->Wear(mats);
        piece->GetObject().layer = MapLayer::Preview;  // the helper has put it among the city's buildings
    }
}

void CameraMapController::ShotBuildingChangePlace(const Design& design, std::function<void()> complete) {
    if (!design) return;
    BuildingSkin::Load(design, GetObject(), [this, change = ++lastChange_, complete](const BuildingMaterials& mats) {
        if (mats && change == lastChange_) MatChanged(mats->On(targetGoogleId));
        if (complete) complete();
    });
}

// ---- Pictures and copies

Routine CameraMapController::TryOn(std::vector<Design> designs, std::function<Routine(Design)> look) {
    const BuildingMaterials saved = allMats;
    for (const Design& design : designs) {
        if (!design) continue;
        const auto isDressed = std::make_shared<bool>(false);
        ShotBuildingChangePlace(design, [isDressed] { *isDressed = true; });
        while (!*isDressed) co_await Seconds(kLookAgain);
        co_await look(design);
    }
    MatChanged(saved);
}

Routine CameraMapController::ScreenShotForBuildingDesigns(std::vector<Design> designs, ByDesign<Shot> handler) {
    std::map<std::string, Shot> shots;
    const std::function<Routine(Design)> shoot = [&](Design design) {
        return ShotCurrentDesign(design, [&shots, design](Shot shot) { shots[design->buildingDesignId.str()] = shot; });
    };
    const int floor = _shotFloor;
    HightlightFloor(0);  // its gold would cover the designs' walls
    co_await TryOn(designs, shoot);
    if (_shotFloor == 0) HightlightFloor(floor);
    if (handler) handler(std::move(shots));
}

Routine CameraMapController::GetObjectForBuildingDesigns(std::vector<Design> designs,
                                                         ByDesign<Handle<Object>> handler) {
    std::map<std::string, Handle<Object>> copies;
    const std::function<Routine(Design)> copy = [&](Design design) -> Routine {
        copies[design->buildingDesignId.str()] = CopyCurrentBuilding();
        co_return;
    };
    co_await TryOn(designs, copy);
    if (handler) handler(std::move(copies));
}

Routine CameraMapController::ShotCurrentDesign(Design design, std::function<void(Shot)> loadComplete) {
    loadingSprite = true;
    const auto shot = std::make_shared<Shot>();
    if (UseRealShot()) {
        co_await EndOfFrame();
        shot->sprite = Photograph(*usingCamera, pictureSide, pictureSide);
        shot->picture = shot->sprite ? shot->sprite->Name() : "";
        shot->isReal = true;
    } else if (const auto icon = design->IconImageDesign(Rules())) {
        const auto handler =
            WhenLoaded(GetObject(), [shot](const Asset& asset) { *shot = {asset.content, asset.sprite}; });
        AssetBundlerLoader::Instance()->LoadAsset(icon, handler);
        while (handler->CurrentState == CompletionHandler::State::Waiting) co_await Seconds(kLookAgain);
    }
    loadingSprite = false;
    loadComplete(*shot);
}

Object& CameraMapController::CopyCurrentBuilding() const {
    Object& building = GetObject().Parent()->AddChild("building copy", false);
    for (const auto& piece : allTargetCompoenent) {
        const Solid& solid = piece->GetSolid();
        CopyOf(solid, {solid.GetMaterial(Solid::kWallMaterial), solid.GetMaterial(Solid::kRoofMaterial)}, building);
    }
    return building;
}

}  // namespace client
