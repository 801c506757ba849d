#include "client/map/player/player_manager.h"

#include "base/game_time.h"
#include "client/frame/text/translate.h"
#include "client/map/city/map_controller.h"
#include "client/map/hud/main_scene_ui_controller.h"
#include "client/map/main_scene_controller.h"
#include "client/map/player/navigation_waypoint.h"
#include "client/map/player/position_controller.h"
#include "client/net/api_controller.h"
#include "client/net/connection_manager.h"
#include "client/net/current.h"
#include "client/net/data_controller.h"
#include "design/names/place_helper.h"
#include "engine/maps/surface.h"
#include "model/map/place.h"

namespace client {

using namespace engine;

namespace {

constexpr double kHeartBeat = 10, kStay = 10;  // seconds
constexpr float kLongestStep = 40;             // metres between two moves of the origin
constexpr float kWalkingSpeed = 8;             // metres a second

// Whoever wants to walk into the water comes as far as its bank.
Vec3 Ashore(const Space& space, Vec3 from, Vec3 to) {
    constexpr float kStep = 2;  // metres
    const auto onMap = [&](Vec3 point) { return glm::vec2(point.x - space.shift.x, point.z - space.shift.z); };
    const Surface surface(space, onMap((from + to) / 2.f), glm::distance(from, to) / 2);
    while (glm::distance(from, to) > kStep && surface.IsWater(onMap(to))) to += glm::normalize(from - to) * kStep;
    return to;
}

}  // namespace

void PlayerManager::OnCreate() {
    instance_ = *this;
    lastHearbeatUTC = base::DateTimeHelper::UtcNow(0);
    Run(HeartBeat());
    DataController::Instance()->placeUpdatedDelegate.Connect(*this, [this](auto place) { RefreshPlaceOnMap(place); });
    ConnectionManager::Instance()->RegionDataLoaded.Connect(*this, [this] { ZVPlaceDataLoaded(); });
}

Routine PlayerManager::HeartBeat() {
    for (;;) {
        co_await Seconds(kHeartBeat);
        lastHearbeatUTC = base::DateTimeHelper::UtcNow(0);
        APIController::Instance()->SendHeartBeat();
    }
}

// Where the player stands. The camera is up to 400 m away, and prices must not change when it turns.
LatLng PlayerManager::currentLatLng() const { return mapController->mapService->ToLatLng(CurrentPlayerPosition()); }

base::Ref<game::ZVLocation> PlayerManager::CurrentZVLocation() const {
    const LatLng place = currentLatLng();
    return std::make_shared<game::ZVLocation>(place.latitude, place.longitude);
}

void PlayerManager::CharacterClicked(ZVCharacterController& character) {
    if (const auto hud = MainSceneUIController::instance) hud->CharacterClicked.Raise(character);
}

// ---- Buildings

void PlayerManager::ZVPlaceClicked(ZVPlaceComponent& place) {
    if (!TutorialAllows(TouchTargetType::Extruded, place.PlaceId)) return;
    if (MainSceneController::instance->MinimizeUI()) return;
    if (const auto hud = MainSceneUIController::instance) hud->ZVPlaceClicked(place);
}

PlayerManager::PlaceComponents PlayerManager::GetAllPlaceWithPlaceId(const std::string& placeId) const {
    return mapController ? mapController->GetPlaceComponentsForPlaceId(placeId) : PlaceComponents();
}

void PlayerManager::RefreshPlaceOnMap(const base::Ref<game::ZVPlace>& place) {
    if (!place) return;
    const PlaceComponents pieces = GetAllPlaceWithPlaceId(std::string(place->ModelId()));
    if (!pieces.empty()) pieces.front()->RefreshFromZVPlace();  // all pieces share one state
}

void PlayerManager::ZVPlaceDataLoaded() {
    mapController->ExchangeDataFromServer();
    mapController->ArrangeAllZVPlaceIdOntoExtruded();
}

void PlayerManager::NewPlaceCreated(const PlaceComponents& pieces,
                                    const base::List<game::DivisionBoostedModifierUpdate>& updates) {
    MainSceneController::instance->ShowFireworkEffect(pieces);
    MainSceneController::instance->UpdateComboEffect(updates);
}

// ---- Walking

void PlayerManager::WalkToPos(Vec3 point) {
    const auto connection = ConnectionManager::Instance();
    point = Ashore(Space::Of(mapController->GetObject()), CurrentPlayerPosition(), point);
    if (walk) walk->Stop();
    else gpsReturn = {connection->lat, connection->lng};
    walk = Run(Walk(mapController->mapService->ToLatLng(point)));
}

void PlayerManager::CancelNavigation() {
    if (!walk) return;
    positionController->ResumeGo(true);
    if (isRunningTaxi) positionController->UsingCameraPosition(false);  // the ride leads, not the device
    walk->Stop();
    ConnectionManager::Instance()->LatLngChanged(gpsReturn.latitude, gpsReturn.longitude);
    RemoveWaypoint();
}

Routine PlayerManager::Walk(LatLng target) {
    positionController->UsingCameraPosition(true);
    RemoveWaypoint();
    Map& map = *mapController->mapService;
    Object& marker = map.GetObject().AddChild("waypoint");
    marker.position = map.ToScene(target) - map.GetObject().position;
    currentWaypoint = marker.Add<NavigationWaypoint>();
    co_await WalkSteps(target);

    RemoveWaypoint();
    while (IsTutorialRunning()) co_await NextFrame();  // it has sent the player away, and goes on there
    co_await Seconds(kStay);
    while (isPosing) co_await NextFrame();
    if (const auto hud = MainSceneUIController::instance)
        hud->SendFloatingText(Translate("Returning"), CurrentPlayerPosition() + Vec3(0, 2 * playerObject->scale.y, 0),
                              false);
    co_await WalkSteps(gpsReturn);

    ConnectionManager::Instance()->LatLngChanged(gpsReturn.latitude, gpsReturn.longitude);
    positionController->ResumeGo(true);
}

Routine PlayerManager::WalkSteps(LatLng target) {
    const Map& map = *mapController->mapService;
    for (bool isLast = false; !isLast;) {
        const Vec3 here = CurrentPlayerPosition(), way = map.ToScene(target) - here;
        isLast = glm::length(way) <= kLongestStep;
        const LatLng end = isLast ? target : map.ToLatLng(here + glm::normalize(way) * kLongestStep);
        co_await WalkStep(end);
        WalkSnapBack(end);
    }
}

// Ends in the frame of its last move, so that the next step goes on without a halt.
Routine PlayerManager::WalkStep(LatLng end) {
    for (bool isThere = false; !isThere;) {
        co_await NextFrame();
        if (isPosing) continue;
        const Vec3 way = mapController->mapService->ToScene(end) - CurrentPlayerPosition();
        const float left = glm::length(way), stride = kWalkingSpeed * static_cast<float>(GetWorld().GetFrame().delta);
        isThere = left <= stride;
        characterContainer->position = targetTransform->position += isThere ? way : way * (stride / left);
    }
}

void PlayerManager::WalkSnapBack(LatLng stepEnd) {
    mapController->mapService->MoveOrigin(stepEnd);  // which takes the figure and the rig to zero
    // The places around the player's own region are here already, and messages keep them fresh.
    const auto connection = ConnectionManager::Instance();
    if (game::PlaceHelper::ToRegionId(stepEnd.latitude, stepEnd.longitude) != connection->majorCellId)
        connection->QueryRoamingCell(stepEnd.latitude, stepEnd.longitude);
}

void PlayerManager::RemoveWaypoint() {
    if (const auto waypoint = std::exchange(currentWaypoint, {})) waypoint->Kill();
}

}  // namespace client
