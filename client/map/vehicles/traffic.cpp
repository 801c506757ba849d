#include "client/map/vehicles/traffic.h"

#include "client/map/drops/dropping_item_component.h"
#include "client/map/main_scene_controller.h"
#include "client/map/map_scene.h"
#include "client/map/places/place_component.h"
#include "client/map/places/places.h"
#include "client/map/vehicles/job_routes.h"
#include "client/map/vehicles/uber_controller.h"

namespace client {

using namespace engine;

namespace {

constexpr std::size_t kAlwaysMoreBelow = 5, kMost = 30;
constexpr int kTries = 6;

}  // namespace

Vec3 PlaceOf(const ZVPlaceComponent& building) { return building.Bounds().Middle() * Vec3(1, 0, 1); }

void Traffic::OnCreate() {
    instance = *this;
    PrepareVehicles();
    jobRoutes = GetObject().Add<JobRoutes>(scene_);
    MainSceneController& controller = *MainSceneController::instance;
    controller.TimeTicked.Connect(*this, [this] { GenerateMapCars(); });
    controller.Minimized.Connect(*this, [this](bool hide) { Hide(hide); });
    controller.MapRelocated.Connect(*this, [this] { Clear(); });
    // What is on the way counts in the old map's metres.
    scene_.mapController->mapService->restarted.Connect(*this, [this] { Clear(); });
}

void Traffic::OnDestroy() { allTrucks.clear(); }

void Traffic::Hide(bool isHidden) {
    for (const auto& truck : allTrucks)
        if (truck) truck->GetObject().SetActive(!isHidden);
}

void Traffic::Clear() {
    for (const auto& truck : std::exchange(allTrucks, {})) {
        if (!truck) continue;
        if (auto* job = dynamic_cast<UberController*>(truck.Get())) job->MissionFailed();
        if (truck->cameraStick) truck->ReturnCharacter();
        truck->CleanObjects();
    }
    for (const auto& thing : scene_.FloatingSignRoot->Children())
        if (auto* truck = thing->Find<DeliveryTruckController>()) truck->CleanObjects();
}

void Traffic::TruckArrived(DeliveryTruckController& vehicle) {
    std::erase_if(allTrucks, [&](const auto& truck) { return !truck || truck.Get() == &vehicle; });
}

// ---- Between buildings

void Traffic::GenerateMapCars() {
    const MainSceneController& controller = *MainSceneController::instance;
    if (controller.isRoaming || controller.MinimizeUI()) return;
    if (allTrucks.size() >= kAlwaysMoreBelow && (allTrucks.size() >= kMost || RandomBetween(0, 4) < 3)) return;
    const auto places = controller.mapController->GetRandomPlaceComponents(2);
    if (places.size() == 2) SendTruckFromBuildingToBuilding(*places[0], *places[1]);
}

void Traffic::SendTruckFromBuildingToBuilding(const ZVPlaceComponent& from, const ZVPlaceComponent& to) {
    RoadPath path = PathFindingHelper::CreatePathBetweenObjectsRoutine(PlaceOf(from), PlaceOf(to));
    if (path.empty()) return;
    const bool isCargo = RandomBetween(0, 8) < 2;
    allTrucks.emplace_back(
        Send(isCargo ? DeliveryTruckController::carPrefab : DeliveryTruckController::taxiPrefab, std::move(path)));
}

Object& Traffic::AddVehicle(const char* name) const { return scene_.FloatingSignRoot->AddChild(name); }

DeliveryTruckController& Traffic::Send(const VehicleTemplate& look, RoadPath path) const {
    auto& truck = AddVehicle("vehicle").Add<DeliveryTruckController>(look);
    truck.Follow(std::move(path));
    return truck;
}

void Traffic::GetClosetRoadPositionOfBuilding(const ZVPlaceComponent& building,
                                              const std::function<void(const RoadPath&)>& handler) const {
    const RoadPath path =
        PathFindingHelper::CreatePathBetweenObjectsRoutine(PlaceOf(building), WorldPosition(*scene_.player));
    if (!path.empty()) handler(path);
}

// ---- From the player

void Traffic::SendTruckFromPlayerToBuilding(const ZVPlaceComponent& building) {
    RoadPath path =
        PathFindingHelper::CreatePathBetweenObjectsRoutine(WorldPosition(*scene_.player), PlaceOf(building));
    if (!path.empty()) Send(DeliveryTruckController::deliveryTruckPrefab, std::move(path));
}

RoadPath Traffic::GetPathFromPlayerToRandomBuilding() const {
    const MapController& map = *scene_.mapController;
    if (map.GetPlaceComponentCount() <= 2) return {};
    for (int i = 0; i < kTries; ++i) {
        const auto chosen = map.GetRandomPlaceComponents(1);
        if (chosen.empty()) break;
        RoadPath path =
            PathFindingHelper::CreatePathBetweenObjectsRoutine(WorldPosition(*scene_.player), PlaceOf(*chosen.front()));
        if (!path.empty()) return path;
    }
    return {};
}

// ---- Ride jobs

bool Traffic::RunUber(const game::ZVUberJobDesign& job) {
    const UberJobRoute& route = jobRoutes->Of(job);
    if (!route.pickupObject.Exists() || !route.droppointPlaceComponent ||
        !RunUber(route.pickupObject, *route.droppointPlaceComponent))
        return false;
    dynamic_cast<UberController&>(*allTrucks.back()).isOffered = true;
    return true;
}

bool Traffic::RunUber(const PickUpPlace& pickUp, const ZVPlaceComponent& drop) {
    const Vec3 player = WorldPosition(*scene_.player), there = pickUp.Position(), end = PlaceOf(drop);
    RoadPath toPickUp = PathFindingHelper::CreatePathBetweenObjectsRoutine(player, there),
             toDrop = PathFindingHelper::CreatePathBetweenObjectsRoutine(there, end);
    const RoadPath home = PathFindingHelper::CreatePathBetweenObjectsRoutine(end, player);
    if (toPickUp.empty() || toDrop.empty() || home.empty()) return false;

    MainSceneController::instance->MinimizeNumberObjectOnScene(true);
    auto& uber = AddVehicle("uber").Add<UberController>();
    allTrucks.emplace_back(uber);
    uber.AddMarkers(toPickUp.back(), home.front());
    toDrop.insert(toDrop.end(), home.begin(), home.end());
    uber.returnRoute = std::move(toDrop);
    uber.Follow(std::move(toPickUp));
    uber.GetOnTaxi(uber.IsRidingBike());
    return true;
}

}  // namespace client
