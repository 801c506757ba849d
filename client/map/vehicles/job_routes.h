// Finds out where a ride job leads from where the player is. The designs know only how far its stops lie apart.
#pragma once

#include <map>
#include <optional>
#include <string>

#include "client/map/markers/playable_location_controller.h"
#include "client/map/places/place_component.h"
#include "engine/signal.h"

namespace game {
struct ZVUberJobDesign;
}

namespace client {

class MainScene;

// The marker of a store, a cash point and the like, or else a building.
struct PickUpPlace {
    engine::Handle<PlayableLocationController> marker;
    engine::Handle<ZVPlaceComponent> building;

    bool Exists() const { return marker.Exists() || building.Exists(); }
    engine::Vec3 Position() const;
    std::string Address() const;
};

struct UberJobRoute {
    PickUpPlace pickupObject;
    engine::Handle<ZVPlaceComponent> droppointPlaceComponent;
    std::optional<engine::LatLng> cachedPlayerLocation;  // where it begins
    bool isRouting = false;
    engine::Signal routeFinishDelegate;
};

class JobRoutes : public engine::Component {
public:
    explicit JobRoutes(MainScene& scene) : scene_(scene) {}

    UberJobRoute& Of(const game::ZVUberJobDesign& job);
    void FindRoute(const game::ZVUberJobDesign& job);  // `routeFinishDelegate` tells when it is over
    void StopRouting(UberJobRoute& route);
    // Metres along the streets from where the player is now, over the pick-up to the drop; 0: it cannot begin.
    double WayOf(const game::ZVUberJobDesign& job);
    bool AbleToRun(const game::ZVUberJobDesign& job) { return WayOf(job) > 0; }
    std::string PickUpAddress(const game::ZVUberJobDesign& job) { return Of(job).pickupObject.Address(); }
    void AssginUbserMission();  // looks for the routes of all jobs on offer

    // The search itself; false: no such place.
    bool CalculateRouteForUberJob(const game::ZVUberJobDesign& job, UberJobRoute& route) const;

    void OnCreate() override;
    void OnDestroy() override;

private:
    engine::Routine Search(base::Text jobId);
    engine::Routine RouteCounter(base::Text jobId);
    PickUpPlace ChoosePickUp(const game::ZVUberJobDesign& job, engine::LatLng player) const;

    MainScene& scene_;
    std::map<std::string, UberJobRoute, std::less<>> routes_;  // by design
};

}  // namespace client
