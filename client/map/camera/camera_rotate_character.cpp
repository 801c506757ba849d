#include "client/map/camera/camera_rotate_character.h"

#include <algorithm>

#include "client/net/current.h"

namespace client {

using namespace engine;

namespace {

constexpr float kTurn = 14, kPull = 15;  // degrees for a movement of one fifteenth of the screen
constexpr float kPhone = 9.f / 16;       // a wider screen turns the city as fast as one of these proportions
constexpr float kWheelLag = 0.07f;       // seconds
constexpr float kNotch = 0.85f;          // of the distance, for one notch of the wheel
constexpr float kFarthest = 2.5f, kSteepest = 1.3f;

Vec3 Flat(glm::vec2 point) { return {point.x, point.y, 0}; }

void MoveTo(Object& object, Vec3 place) {
    const Mat4 parent = object.Parent() ? WorldMatrix(*object.Parent()) : Mat4(1);
    object.position = glm::inverse(parent) * glm::vec4(place, 1);
}

}  // namespace

Vec3 CameraRotateCharacter::Offset() const { return mainCamera->Eye() - WorldPosition(*facingObject); }

void CameraRotateCharacter::OnStart() {
    originalDistance = glm::length(Offset());
    maxDistance = kFarthest * originalDistance;
    startAngel = mainCamera->GetObject().rotation;
    startTurn_ = cameraHolder->rotation;
    maxXAngel = kSteepest * startAngel.x;
    if (character) depthDiff = glm::distance(WorldPosition(*character), WorldPosition(*facingObject));
}

void CameraRotateCharacter::Follow(SceneTouches& touches) {
    touches.touched.Connect(*this, [this, &touches](Touch::Phase phase, const Pointer& pointer) {
        Touched(phase, pointer.finger, {pointer.position.x, pointer.position.y});
        if (scaling) touches.CancelPresses();
    });
}

void CameraRotateCharacter::Touched(Touch::Phase phase, int finger, glm::vec2 point) {
    if (phase == Touch::Phase::Ended || phase == Touch::Phase::Cancelled) {
        fingers_.erase(finger);
        if (fingers_.empty()) Release();
        scaling = false;
        return;
    }
    const auto [known, isNew] = fingers_.try_emplace(finger, point);
    const glm::vec2 moved = point - std::exchange(known->second, point);
    if (!shouldProcessInput) return;
    if (fingers_.size() == 2 && !scaling) return BeginPinch();
    if (scaling) {
        SetScaling();
        if (fingers_.size() == 2 && CanMove()) {
            const glm::vec2 middle = (fingers_.begin()->second + SecondFinger()) / 2.f;
            DragGround(middle - moved / 2.f, middle);
        }
        return;
    }
    if (fingers_.size() != 1) return;
    if (!std::exchange(isTouching, true)) {
        downPoint = Flat(point);
        PointIndDelegate.Raise(downPoint);
    }
    lastFramePoint = Flat(point);
    rotating = true;
    if (moved != glm::vec2(0)) FindCurrentAngle(moved, point);
}

void CameraRotateCharacter::BeginPinch() {
    rotating = false;
    scaling = true;
    wheelDistance_.reset();
    downPoint = Flat(fingers_.begin()->second);
    secondDownPoint = Flat(SecondFinger());
    touchStartDistance = glm::length(Offset());
}

void CameraRotateCharacter::DragGround(glm::vec2 from, glm::vec2 to) {
    constexpr float kLongest = 50;  // metres; near the horizon a finger covers any distance
    const auto through = [this](glm::vec2 point) {
        return mainCamera->Through(point / screenSize, screenSize.x / screenSize.y);
    };
    const auto ground = [](const Ray& ray) { return ray.from - ray.way * (ray.from.y / ray.way.y); };
    const Ray before = through(from), after = through(to);
    if (before.way.y >= 0 || after.way.y >= 0) return;
    const Vec3 way = ground(after) - ground(before);
    GroundDragged.Raise(way * std::min(1.f, kLongest / std::max(glm::length(way), 1e-3f)));
}

void CameraRotateCharacter::Release() {
    if (isTouching && shouldProcessInput) PointOutdDelegate.Raise(lastFramePoint);
    lastFramePoint = Vec3(1);
    rotating = scaling = isTouching = false;
    if (!std::exchange(rotated, false)) return;
    TellTutorial(TutorialPlayerAction::Rotate);
    Rotated.Raise();
}

void CameraRotateCharacter::OnUpdate(const Frame& frame) {
    if (shouldProcessInput && isTouching && rotating) PointMovedDelegate.Raise(lastFramePoint);
    if (wheelDistance_) FollowWheel(static_cast<float>(frame.delta));
}

void CameraRotateCharacter::Scroll(float notches) {
    if (!shouldProcessInput || !CanMove() || maxDistance == 0) return;
    if (!wheelDistance_) wheelNow_ = glm::length(Offset());
    const float from = wheelDistance_.value_or(wheelNow_);
    wheelDistance_ = std::clamp(from * std::pow(kNotch, notches), minDistance, maxDistance);
}

void CameraRotateCharacter::FollowWheel(float seconds) {
    const float goal = *wheelDistance_;
    wheelNow_ = goal * std::pow(wheelNow_ / goal, std::exp(-seconds / kWheelLag));
    const bool ends = std::abs(wheelNow_ / goal - 1) < .002f || !CanMove() || _forcedOnCar;
    if (ends) wheelDistance_.reset();
    ProcessScaling(ends ? goal : wheelNow_);
}

void CameraRotateCharacter::FindCurrentAngle(glm::vec2 moved, glm::vec2 point) {
    if (!CanMove()) return;
    const float width = std::min(screenSize.x, screenSize.y * kPhone);
    const glm::vec2 pull = moved / glm::vec2(width, screenSize.y) * kPull;
    if (std::abs(point.x - downPoint.x) > std::floor(width / 6)) rotated = true;
    const float upwards = point.x < pivox.x ? -pull.y : pull.y, sideways = point.y < pivox.y ? -pull.x : pull.x;
    // The camera goes against the finger, so that the ground goes with it.
    const float angle = -glm::radians(kTurn * (upwards - sideways));
    cameraHolder->rotation = glm::normalize(cameraHolder->rotation * glm::angleAxis(angle, Vec3(0, 1, 0)));
}

void CameraRotateCharacter::SetScaling() {
    if (fingers_.size() < 2) {
        scaling = false;
        return;
    }
    const float now = glm::distance(fingers_.begin()->second, SecondFinger());
    ProcessScaling(glm::distance(downPoint, secondDownPoint) / std::max(now, 1.f) * touchStartDistance);
}

void CameraRotateCharacter::ProcessScaling(float desiredDistance) {
    if (!CanMove() || minDistance == maxDistance) return;
    const float d = std::clamp(_forcedOnCar ? minDistance : desiredDistance, minDistance, maxDistance);
    const float t = (d - minDistance) / (originalDistance - minDistance);
    float angle = std::sqrt(t) * startAngel.x;
    if (angle > startAngel.x) angle -= 0.5f * (angle - startAngel.x);
    const float tilt = std::clamp(angle, minXAngel, maxXAngel);
    Object& camera = mainCamera->GetObject();
    camera.rotation = Quat(std::sqrt(1 - tilt * tilt), tilt, 0, 0);
    // The camera sinks as it levels out; on a straight line it would look over the player's head.
    MoveTo(camera, WorldPosition(*facingObject) - WorldRotation(camera) * Vec3(0, 0, d));
    if (depthOfField) depthOfField->focusDistance = std::sqrt(depthDiff * depthDiff + d * d);
    ZoomChangedDelegate.Raise((d - minDistance) / (maxDistance - minDistance));
}

void CameraRotateCharacter::SetForcedOnCar(bool isOnCar) {
    _forcedOnCar = isOnCar;
    ProcessScaling((minDistance + maxDistance) / 2);
}

bool CameraRotateCharacter::BeforeGetOnTaxi() {
    if (isTouring) return false;
    storedPosision = cameraRig->position;
    storedCharacterPosition = character->position;
    isTouring = true;
    wheelDistance_.reset();
    if (FollowDevice) FollowDevice(false);
    return true;
}

void CameraRotateCharacter::BackToPosition() {
    cameraRig->position = storedPosision;
    character->position = storedCharacterPosition;
    if (FollowDevice) FollowDevice(true);
    cameraHolder->position = Vec3(0);
    cameraHolder->rotation = startTurn_;
    wheelDistance_.reset();
    isTouring = false;
}

}  // namespace client
