#include "client/map/city/dynamic_maps_service.h"

#include <iostream>

#include "engine/world.h"

namespace client {

using namespace engine;

void ZVDynamicMapsService::OnStart() {
    if (!Ground || !MainCamera) {
        GetWorld().logError("The maps service needs the ground and the main camera");
        return SetEnabled(false);
    }
    ReCenterGround();
    Map& map = MapsService();
    map.InitOrigin(LatLng);
    if (RenderingStyles) map.style = *RenderingStyles;
    map.failed.Connect([this](const std::string& error, bool willRetry) {
        GetWorld().logError((willRetry ? "Map, will try again: " : "Map: ") + error);
    });
    map.loaded.Connect([this](const auto&) { Loading = false; });
    // After a jump the camera has the same numbers as before, and sees other land.
    map.originMoved.Connect(*this, [this](Vec3) { isStale_ = true; });
    RefreshView();
    map.Load(MapRegion().AddCircle(MainCamera->Eye(), MaxDistance));
    unloading_ = Run(UnloadUnseen());
    OnMapLoadStarted.Raise();
}

void ZVDynamicMapsService::OnUpdate(const Frame&) {
    if (MainCamera && !isStale_ && MainCamera->Eye() == CameraPosition) {
        if (CameraRotation == quat_cast(WorldMatrix(MainCamera->GetObject()))) return;
    } else {
        ReCenterGround();
    }
    RefreshView();
}

void ZVDynamicMapsService::RefreshView() {
    if (MainCamera && CanRefresh()) RefreshView(*MainCamera);
}

void ZVDynamicMapsService::RefreshView(const Camera& anchorCamera) {
    isStale_ = false;
    CameraRotation = quat_cast(WorldMatrix(anchorCamera.GetObject()));
    Map& map = MapsService();
    map.Load(MapRegion().AddView(anchorCamera, MaxDistance));
    Loading = !map.IsComplete();
    // Nothing to do: fetch what lies behind, so that it is there when the player turns round.
    if (!Loading) map.Load(MapRegion().AddCircle(anchorCamera.Eye(), MaxDistance));
}

void ZVDynamicMapsService::ReCenterGround() {
    if (!MainCamera) return;
    CameraPosition = MainCamera->Eye();
    if (Ground) Ground->position = {CameraPosition.x, 0, CameraPosition.z};
}

// What carries the camera may have followed the origin by itself.
void ZVDynamicMapsService::RecenterWorld(Camera& camera) {
    Map& map = MapsService();
    map.MoveOrigin(map.ToLatLng(camera.Eye()));
    Object& object = camera.GetObject();
    const Quat around = object.Parent() ? WorldRotation(*object.Parent()) : Quat(1, 0, 0, 0);
    object.position -= glm::inverse(around) * (camera.Eye() * Vec3(1, 0, 1));
}

Routine ZVDynamicMapsService::UnloadUnseen() {
    for (;;) {
        if (!MainCamera) {
            co_await Seconds(1);
            continue;
        }
        MapsService().UnloadOutside(
            MapRegion().AddCircle(MainCamera->Eye(), MaxDistance).AddView(*MainCamera, MaxDistance));
        co_await Seconds(UnloadUnseenDelay);
    }
}

void ZVDynamicMapsService::OnEnable() {
    if (std::exchange(restarts_, false)) unloading_ = Run(UnloadUnseen());
}

void ZVDynamicMapsService::OnDisable() {
    if (!unloading_) return;
    unloading_->Stop();
    restarts_ = true;
}

}  // namespace client
