#pragma once

#include <optional>

#include "engine/maps/map.h"

namespace client {

// Loads the map around the main camera and what that sees, and lets go of the rest every few seconds.
class ZVDynamicMapsService : public engine::Component {
public:
    static constexpr double UnloadUnseenDelay = 5;  // seconds

    engine::LatLng LatLng;     // where the scene's zero begins
    float MaxDistance = 1000;  // of what is loaded and kept
    engine::Handle<engine::Object> Ground;
    engine::Handle<engine::Camera> MainCamera;
    std::optional<engine::MapStyle> RenderingStyles;
    engine::Signal OnMapLoadStarted;
    bool Loading = false;
    engine::Vec3 CameraPosition;
    engine::Quat CameraRotation{1, 0, 0, 0};
    std::function<bool()> IsRoutingRide;  // while a ride job looks for its route, the view is not refreshed

    engine::Map& MapsService() const { return *GetObject().Find<engine::Map>(); }
    void RefreshView();
    void RefreshView(const engine::Camera& anchorCamera);
    bool CanRefresh() const { return !IsRoutingRide || !IsRoutingRide(); }
    void ReCenterGround();
    void RecenterWorld(engine::Camera& camera);  // makes the camera's place the scene's zero

    void OnStart() override;
    void OnEnable() override;
    void OnUpdate(const engine::Frame& frame) override;
    void OnDisable() override;

private:
    engine::Routine UnloadUnseen();

    engine::RoutineHandle unloading_;
    bool restarts_ = false;
    bool isStale_ = false;  // the origin has moved since the view was last loaded
};

}  // namespace client
