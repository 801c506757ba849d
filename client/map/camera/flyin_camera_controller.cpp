#include "client/map/camera/flyin_camera_controller.h"

#include "client/frame/audio/sound_manager.h"
#include "client/map/camera/camera_group_manager.h"
#include "engine/tween.h"

namespace client {

using namespace engine;

namespace {

constexpr double kDescentTurnsFrom = 1;  // seconds
constexpr double kHurried = .12;         // seconds that are left of a descent
constexpr float kNearest = 4;            // metres

// The view of a building: it fills the part of the screen that its sheet leaves free.
constexpr float kStandOff = 40, kRadiiAway = 4.2f, kLookDown = 27;
constexpr glm::vec2 kAboveSheet{0, -.42f};

// By heading and tilt, so that the horizon stays level.
Vec3 Turn(Vec3 from, Vec3 to, float share) {
    const float heading = std::atan2(from.x, from.z);
    const float yaw = heading + share * std::remainder(std::atan2(to.x, to.z) - heading, glm::two_pi<float>());
    const auto tiltOf = [](Vec3 way) { return std::atan2(way.y, std::hypot(way.x, way.z)); };
    const float tilt = glm::mix(tiltOf(from), tiltOf(to), share);
    return {std::sin(yaw) * std::cos(tilt), std::sin(tilt), std::cos(yaw) * std::cos(tilt)};
}

float Share(double seconds, double of) {
    return static_cast<float>(Eased(Ease::Out, std::clamp(seconds / of, 0., 1.)));
}

}  // namespace

FlyinCameraController* FlyinCameraController::Find() {
    const auto cameras = CameraGroupManager::Instance();
    Camera* camera = cameras ? cameras->GetCamera(CameraGroupManager::CameraType::FlyIn) : nullptr;
    return camera ? camera->GetObject().Find<FlyinCameraController>() : nullptr;
}

FlyinCameraController::View FlyinCameraController::ViewOf(const Object& object) const {
    const Camera* camera = object.Find<Camera>();
    return {WorldPosition(object), WorldRotation(object) * Vec3(0, 0, 1), camera ? camera->offset : glm::vec2(0),
            camera ? camera->nearest : kNearest};
}

void FlyinCameraController::Show(const View& view) {
    GetObject().position = view.position;
    GetObject().rotation = LookRotation(view.way);
    Camera& camera = *GetObject().Find<Camera>();
    camera.offset = view.offset;
    camera.nearest = view.nearest;
    camera.fieldOfView = mainCamera->fieldOfView;
    camera.farthest = mainCamera->farthest;
    GetObject().SetActive(true);
}

void FlyinCameraController::Start(const Flight& flight, bool disableAfterFinish) {
    _disableAfterFinish = disableAfterFinish;
    building_ = {};
    flight_ = flight;
    Show(flight.from);
    FlyingChanged.Raise(true);
}

void FlyinCameraController::WaitAt(const Object& place) {
    flight_.reset();
    Show(ViewOf(place));
}

void FlyinCameraController::FlyIn() {
    const Object& target = mainCamera->GetObject();
    Start({ViewOf(GetObject()), ViewOf(target), target, true, kDescent, kDescentTurnsFrom}, true);
}

void FlyinCameraController::HurryDescent() {
    if (flight_ && flight_->seconds == kDescent)
        flight_->pace = std::max(flight_->pace, (kDescent - flight_->flown) / kHurried);
}

void FlyinCameraController::FlyTo(const Object& from, const Object& target, bool disableAfterFinish, bool rotate) {
    Start({ViewOf(from), ViewOf(target), target, rotate}, disableAfterFinish);
}

void FlyinCameraController::FlyTo(Vec3 start, Vec3 target, bool disableAfterFinish, bool rotateCamera) {
    View from = ViewOf(GetObject());
    from.position = start;
    const View to{target, target - start, from.offset, from.nearest};
    Start({from, to, {}, rotateCamera && target != start}, disableAfterFinish);
    SoundManager::PlayBuildingZoomSound();
}

void FlyinCameraController::FlyTo(const Object& start, Vec3 target, bool disableAfterFinish) {
    Show(ViewOf(start));
    FlyTo(GetObject().position, target, disableAfterFinish, true);
}

void FlyinCameraController::FlyToBuilding(const Box& building) {
    if (building.Empty()) return;
    const View from = Seen();
    const float radius = glm::length(building.Size()) / 2, down = glm::radians(kLookDown);
    Vec3 level = (building.Middle() - from.position) * Vec3(1, 0, 1);
    if (glm::length(level) < 1) level = from.way * Vec3(1, 0, 1);
    const Vec3 way = glm::normalize(level) * std::cos(down) - Vec3(0, std::sin(down), 0);
    const float distance = std::max(radius + kStandOff, radius * kRadiiAway);
    Start({from, {building.Middle() - way * distance, way, kAboveSheet, kNearest}}, false);
    building_ = building;
    SoundManager::PlayBuildingZoomSound();
}

void FlyinCameraController::FlyToView(Vec3 eye, Vec3 lookAt) {
    Start({Seen(), {eye, lookAt - eye, {}, kNearest}}, false);
    SoundManager::PlayBuildingZoomSound();
}

void FlyinCameraController::FlyBack() {
    const bool isCalledElsewhere = flight_ && flight_->targetTransform;  // home already, or up to leave the map
    if (IsShown() && !isCalledElsewhere) FlyTo(GetObject(), mainCamera->GetObject(), true, true);
}

void FlyinCameraController::Shift(Vec3 by) {
    GetObject().position += by;
    if (!building_.Empty()) building_ = {building_.low + by, building_.high + by};
    if (!flight_) return;
    flight_->from.position += by;
    flight_->to.position += by;
}

// Late: a target that walks has made its step by now.
void FlyinCameraController::OnLateUpdate(const Frame& frame) {
    if (!flight_) return;
    Flight& flight = *flight_;
    if (flight.targetTransform) flight.to = ViewOf(*flight.targetTransform);
    flight.flown += frame.delta * flight.pace;
    const View &from = flight.from, &to = flight.to;
    const float way = Share(flight.flown, flight.seconds);
    const float turn = flight.turns ? Share(flight.flown - flight.turnsFrom, flight.seconds - flight.turnsFrom) : 0;
    Show({glm::mix(from.position, to.position, way), Turn(from.way, to.way, turn),
          glm::mix(from.offset, to.offset, way), glm::mix(from.nearest, to.nearest, way)});
    if (flight.flown >= flight.seconds - 1e-9) arrived();
}

void FlyinCameraController::arrived() {
    flight_.reset();
    flyendDelegate.Raise();
    if (flight_) return;  // a listener has taken off again
    FlyingChanged.Raise(false);
    if (_disableAfterFinish) GetObject().SetActive(false);
}

void FlyinCameraController::OnDisable() {
    flight_.reset();
    building_ = {};
    FlyingChanged.Raise(false);
    ShownChanged.Raise(false);
}

}  // namespace client
