// Sends vehicles through the streets: taxis and cargo trucks between buildings, deliveries from the player, ride jobs.
#pragma once

#include <functional>
#include <vector>

#include "client/map/vehicles/road_paths.h"
#include "engine/signal.h"

namespace game {
struct ZVUberJobDesign;
}

namespace client {

class DeliveryTruckController;
class JobRoutes;
class MainScene;
class ZVPlaceComponent;
struct PickUpPlace;
struct VehicleTemplate;

class Traffic : public engine::Component {
public:
    inline static engine::Handle<Traffic> instance;  // empty outside the map scene

    explicit Traffic(MainScene& scene) : scene_(scene) {}

    std::vector<engine::Handle<DeliveryTruckController>> allTrucks;  // all but those with a delivery
    engine::Handle<JobRoutes> jobRoutes;

    void GenerateMapCars();  // each second
    void SendTruckFromBuildingToBuilding(const ZVPlaceComponent& from, const ZVPlaceComponent& to);
    void SendTruckFromPlayerToBuilding(const ZVPlaceComponent& building);
    void TruckArrived(DeliveryTruckController& vehicle);

    // Not called if no street leads there.
    void GetClosetRoadPositionOfBuilding(const ZVPlaceComponent& building,
                                         const std::function<void(const RoadPath&)>& handler) const;
    RoadPath GetPathFromPlayerToRandomBuilding() const;

    // False, and nothing has changed, if a part of the way is missing.
    bool RunUber(const game::ZVUberJobDesign& job);
    bool RunUber(const PickUpPlace& pickUp, const ZVPlaceComponent& drop);  // nobody pays for this one

    void OnCreate() override;
    void OnDestroy() override;

private:
    void Hide(bool isHidden);
    void Clear();
    engine::Object& AddVehicle(const char* name) const;
    DeliveryTruckController& Send(const VehicleTemplate& look, RoadPath path) const;

    MainScene& scene_;
};

// Where a path to or from the building begins.
engine::Vec3 PlaceOf(const ZVPlaceComponent& building);

}  // namespace client
