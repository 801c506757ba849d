#include "client/map/camera/camera_rotate_character.h"

#include <algorithm>

namespace client {

using namespace engine;

namespace {

constexpr float kTurn = 14, kPull = 15;      // degrees for a movement of one fifteenth of the screen
constexpr float kNotch = 0.88f;              // of the distance, for one notch of the wheel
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
    maxXAngel = kSteepest * startAngel.x;
    touchStartDirection = Offset();
    if (character) depthDiff = glm::distance(WorldPosition(*character), WorldPosition(*facingObject));
}

void CameraRotateCharacter::Follow(SceneTouches& touches) {
    touches.touched.Connect([self = Handle(this)](Touch::Phase phase, const Pointer& pointer) {
        if (self) self->Touched(phase, pointer.finger, {pointer.position.x, pointer.position.y});
    });
}

void CameraRotateCharacter::Touched(Touch::Phase phase, int finger, glm::vec2 point) {
    if (phase == Touch::Phase::Ended || phase == Touch::Phase::Cancelled) {
        fingers_.erase(finger);
        if (fingers_.empty() && shouldProcessInput) Release();
        scaling = false;
        return;
    }
    const auto [known, isNew] = fingers_.try_emplace(finger, point);
    const glm::vec2 moved = point - std::exchange(known->second, point);
    if (!shouldProcessInput) return;
    if (fingers_.size() == 2 && !scaling) return BeginPinch();
    if (scaling) return SetScaling();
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
    downPoint = Flat(fingers_.begin()->second);
    secondDownPoint = Flat(fingers_.rbegin()->second);
    touchStartDirection = Offset();
    touchStartDistance = glm::length(touchStartDirection);
}

void CameraRotateCharacter::Release() {
    if (isTouching) PointOutdDelegate.Raise(lastFramePoint);
    lastFramePoint = Vec3(1);
    rotating = scaling = isTouching = false;
    if (std::exchange(rotated, false)) Rotated.Raise();
}

void CameraRotateCharacter::OnUpdate(const Frame&) {
    if (shouldProcessInput && isTouching && rotating) PointMovedDelegate.Raise(lastFramePoint);
}

void CameraRotateCharacter::Scroll(float notches) {
    if (!shouldProcessInput || notches == 0) return;
    touchStartDirection = Offset();
    ProcessScaling(glm::length(touchStartDirection) * std::pow(kNotch, notches));
}

void CameraRotateCharacter::FindCurrentAngle(glm::vec2 moved, glm::vec2 point) {
    if (!CanMove()) return;
    const glm::vec2 pull = moved / screenSize * kPull;
    if (std::abs(point.x - downPoint.x) > std::floor(screenSize.x / 6)) rotated = true;
    const float upwards = point.x < pivox.x ? -pull.y : pull.y, sideways = point.y < pivox.y ? -pull.x : pull.x;
    const float angle = glm::radians(kTurn * (upwards - sideways));
    cameraHolder->rotation = glm::normalize(cameraHolder->rotation * glm::angleAxis(angle, Vec3(0, 1, 0)));
}

void CameraRotateCharacter::SetScaling() {
    if (fingers_.size() < 2) {
        scaling = false;
        return;
    }
    const float now = glm::distance(fingers_.begin()->second, fingers_.rbegin()->second);
    ProcessScaling(glm::distance(downPoint, secondDownPoint) / std::max(now, 1.f) * touchStartDistance);
}

void CameraRotateCharacter::ProcessScaling(float desiredDistance) {
    if (!CanMove()) return;
    const float d = std::clamp(_forcedOnCar ? minDistance : desiredDistance, minDistance, maxDistance);
    const float t = (d - minDistance) / (originalDistance - minDistance);
    float angle = std::sqrt(t) * startAngel.x;
    if (angle > startAngel.x) angle -= 0.5f * (angle - startAngel.x);
    Object& camera = mainCamera->GetObject();
    MoveTo(camera, WorldPosition(*facingObject) + glm::normalize(touchStartDirection) * d);
    camera.rotation.x = std::clamp(angle, minXAngel, maxXAngel);
    camera.rotation = glm::normalize(camera.rotation);
    focusDistance = std::sqrt(depthDiff * depthDiff + d * d);
    ZoomChangedDelegate.Raise((d - minDistance) / (maxDistance - minDistance));
}

void CameraRotateCharacter::SetForcedOnCar(bool isOnCar) {
    _forcedOnCar = isOnCar;
    touchStartDirection = Offset();
    ProcessScaling((minDistance + maxDistance) / 2);
}

bool CameraRotateCharacter::BeforeGetOnTaxi() {
    if (isTouring) return false;
    storedPosision = cameraRig->position;
    storedCharacterPosition = character->position;
    isTouring = true;
    if (FollowDevice) FollowDevice(false);
    return true;
}

void CameraRotateCharacter::BackToPosition() {
    cameraRig->position = storedPosision;
    character->position = storedCharacterPosition;
    if (FollowDevice) FollowDevice(true);
    cameraHolder->position = Vec3(0);
    cameraHolder->rotation = {1, 0, 0, 0};
    isTouring = false;
}

}  // namespace client
