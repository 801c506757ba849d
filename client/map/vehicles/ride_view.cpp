#include "client/map/vehicles/ride_view.h"

#include "client/map/map_scene.h"
#include "client/map/places/building_visual_helper.h"
#include "client/map/vehicles/delivery_truck_controller.h"

namespace client {

using namespace engine;

namespace {

constexpr float kClosest = 12, kFarthest = 44, kBegin = (kClosest + kFarthest) / 2;  // metres
constexpr float kLookDown = 15;                                                      // degrees
constexpr double kGlide = .9, kHandsOff = 2.5;                                       // seconds
constexpr float kTurnLag = .7f, kBackOff = 1.5f;

}  // namespace

void RideView::Begin(MainScene& scene, DeliveryTruckController& vehicle) {
    scene.cameraRig->Add<RideView>(scene, vehicle);
}

void RideView::End(MainScene& scene) {
    if (auto* view = scene.cameraRig->Find<RideView>()) view->Restore();
}

Object& RideView::Holder() const { return *scene_.orbit->cameraHolder; }

void RideView::OnCreate() {
    CameraRotateCharacter& orbit = *scene_.orbit;
    const Object& camera = scene_.mainCamera->GetObject();
    const float distance = glm::distance(scene_.mainCamera->Eye(), WorldPosition(*orbit.facingObject));
    before_ = {Holder().rotation, camera.rotation,   camera.position,        distance,
               orbit.minDistance, orbit.maxDistance, orbit.originalDistance, orbit.depthOfField->IsEnabled()};
    orbit.minDistance = kClosest;
    orbit.maxDistance = kFarthest;
    orbit.depthOfField->SetEnabled(false);  // it would blur the street ahead
    began_ = GetWorld().GetFrame().now;
}

void RideView::Restore() {
    CameraRotateCharacter& orbit = *scene_.orbit;
    orbit.minDistance = before_.least;
    orbit.maxDistance = before_.most;
    orbit.originalDistance = before_.original;
    orbit.depthOfField->SetEnabled(before_.isBlurred);
    Holder().rotation = before_.holder;
    orbit.ProcessScaling(before_.distance);
    Destroy();
}

void RideView::OnLateUpdate(const Frame& frame) {
    if (!vehicle_) return Restore();
    Space::Of(GetObject()).ringSize = 0;  // the ring is for somebody on foot
    CameraRotateCharacter& orbit = *scene_.orbit;
    if (orbit.isTouching && orbit.rotating) turnedAt_ = frame.now;
    if (turnsByItself && frame.now - turnedAt_ > kHandsOff) FollowVehicle(static_cast<float>(frame.delta));

    const auto share = static_cast<float>(std::min(1., (frame.now - began_) / kGlide));
    if (share < 1) {
        wanted_ = kBegin;
        return Place(glm::mix(before_.distance, kBegin, static_cast<float>(Eased(Ease::InOut, share))));
    }
    // Whoever else has moved the camera has zoomed.
    const float now = glm::distance(scene_.mainCamera->Eye(), WorldPosition(*orbit.facingObject));
    if (std::abs(now - placed_) > .05f) wanted_ = std::clamp(now, kClosest, kFarthest);
    const float free = FreeDistance();
    Place(std::min(free, glm::mix(placed_, wanted_, std::min(1.f, kBackOff * static_cast<float>(frame.delta)))));
}

// No house may come between the rider and the camera.
float RideView::FreeDistance() const {
    constexpr float kGap = 1.5f, kLeast = 5;
    const Vec3 target = WorldPosition(*scene_.orbit->facingObject), way = scene_.mainCamera->Eye() - target;
    constexpr auto kHouses = 1u << MapLayer::Building | 1u << MapLayer::SeeThroughBuilding;
    const auto hits = Space::Of(GetObject()).Cast({target, glm::normalize(way)}, wanted_, kHouses);
    return hits.empty() ? kFarthest : std::max(hits.front().distance - kGap, kLeast);
}

void RideView::FollowVehicle(float seconds) {
    const Quat wanted = WorldRotation(vehicle_->GetObject());
    Holder().rotation = glm::slerp(Holder().rotation, wanted, 1 - std::exp(-seconds / kTurnLag));
}

void RideView::Place(float distance) {
    Object& camera = scene_.mainCamera->GetObject();
    const Vec3 target = scene_.orbit->facingObject->position;
    const float down = glm::radians(kLookDown);
    camera.position = target + Vec3(0, std::sin(down), -std::cos(down)) * distance;
    camera.rotation = glm::angleAxis(down, Vec3(1, 0, 0));
    placed_ = distance;
    scene_.orbit->ZoomChangedDelegate.Raise((wanted_ - kClosest) /
                                            (kFarthest - kClosest));  // the player's, not a house's
}

}  // namespace client
