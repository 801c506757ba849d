#include "client/map/others/verify_manager.h"

#include "api/property/place_service.h"
#include "client/map/city/map_controller.h"
#include "client/map/city/map_source.h"
#include "client/map/map_layer.h"
#include "client/map/others/place_on_map.h"
#include "client/map/places/place_component.h"
#include "client/net/api_controller.h"

namespace client {

using namespace engine;

namespace {

constexpr float kTolerance = 1;      // metres; the sizes told have lost their fractions
constexpr double kLongestLife = 60;  // seconds, for a map that fails to load

void Hide(Object& feature, const FeatureData&) {
    feature.layer = MapLayer::Hidden;
    for (const auto& child : feature.Children()) child->layer = MapLayer::Hidden;
}

}  // namespace

VerifyManager& VerifyManager::Make(Object& parent) {
    Object& root = parent.AddChild("verifyMap");
    root.Add<Space>().hasShadows = false;
    Map& map = root.AddChild("map").Add<Map>(MapSource::Get().tiles, MapSource::Get().workers);
    map.style.hasFurniture = false;

    auto& manager = root.Add<VerifyManager>();
    manager._mapsService = map;
    for (Map::Created* created : {&map.segmentCreated, &map.areaWaterCreated, &map.lineWaterCreated, &map.regionCreated,
                                  &map.extrudedStructureCreated, &map.modelledStructureCreated})
        created->Connect(Hide);
    for (Map::Created* created : {&map.extrudedStructureCreated, &map.modelledStructureCreated})
        created->Connect(manager, [&manager](Object&, const FeatureData& structure) { manager.Collect(structure); });
    // Pieces that are missing now will not come any more. There is no verdict then.
    map.loaded.Connect(manager, [&manager](const auto& errors) { manager.isDone_ |= errors.empty(); });
    return manager;
}

void VerifyManager::VerifyPlaceId(const game::PlaceVerifyMessage& message) {
    TargetVerifyModel.CopyFrom(message);
    allSameCount = message.sameIdCount;
}

void VerifyManager::OnStart() {
    const auto currentLatLng = PlaceOnMap(TargetVerifyModel.location.get());
    isDone_ = !currentLatLng || !TargetVerifyModel.placeSize || allSameCount < 1;
    if (isDone_) return;
    _mapsService->InitOrigin(*currentLatLng);
    _mapsService->Load(MapRegion().AddBounds({}));
}

// The map must not be destroyed while it announces its features.
void VerifyManager::OnLateUpdate(const Frame& frame) {
    if (isDone_ || (age_ += frame.delta) > kLongestLife) GetObject().Destroy();
}

void VerifyManager::Collect(const FeatureData& structure) {
    if (isDone_ || TargetVerifyModel.googlePlaceId != structure.placeId || !MapController::IsPlace(structure)) return;
    size_ = ZVPlaceComponentExtensions::Joined(size_, structure);
    if (++found_ == allSameCount) Veryfy();
}

bool VerifyManager::Agrees(Vec3 measured, const game::ZVPlaceSize& told) {
    const Vec3 off = glm::abs(measured - Vec3(told.width, told.height, told.length));
    return std::max({off.x, off.y, off.z}) <= kTolerance;
}

void VerifyManager::Veryfy() { VeryfiComplete(Agrees(size_, *TargetVerifyModel.placeSize)); }

void VerifyManager::VeryfiComplete(bool agree) {
    game::PlaceVerifyRequest report;
    report.googlePlaceId = TargetVerifyModel.googlePlaceId;
    report.verifyStatus = agree ? game::VerifyStatus::Approved : game::VerifyStatus::Denied;
    APIController::Instance()->PrivateApiRoutine(api::placeVerify, report);
    isDone_ = true;
}

}  // namespace client
