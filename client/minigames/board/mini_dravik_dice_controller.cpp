#include "client/minigames/board/mini_dravik_dice_controller.h"

#include "client/minigames/board/board_shapes.h"
#include "engine/world.h"

namespace client {

using namespace engine;

namespace {

constexpr float kMass = 200;                  // kilograms: what the push asks for
constexpr Vec3 kPush{5000, -100000, 0};       // newtons, for one step
constexpr Vec3 kAwake{0, 244, 75};            // degrees
constexpr double kTumble = .55, kSteer = .2;  // seconds
constexpr float kSpring = .42f;

Quat Turned(Vec3 degrees) { return Quat(glm::radians(degrees)); }

// The shortest turn that lets `way` point upwards.
Quat ToTheTop(Vec3 way) {
    const Vec3 axis = glm::cross(way, Vec3(0, 1, 0));
    const float size = glm::length(axis);
    return size < 1e-4f ? glm::angleAxis(way.y > 0 ? 0 : glm::pi<float>(), Vec3(1, 0, 0))
                        : glm::angleAxis(std::atan2(size, way.y), axis / size);
}

}  // namespace

void MiniDravikDiceController::OnCreate() {
    GetObject().rotation = Turned(kAwake);
    _startPosition = GetObject().position;
    _startRotation = GetObject().rotation;
    GetObject().Add<Collider>(Box{Vec3(-kDieSize / 2), Vec3(kDieSize / 2)}).collided.Connect(*this, [this](Object&) {
        Bounce();
    });
    body_ = GetObject().Add<RigidBody>(kMass);
}

Vec3 MiniDravikDiceController::RicePointToAngle(int face) {
    switch (face) {
        case 1: return {0, 277, 276};
        case 3: return {0, 45, 0};
        case 4: return {0, 252, 175};
        case 5: return {-80, 180, -80};
        case 6: return {0, 267, 280};
        default: return {100, 100, 100};
    }
}

int MiniDravikDiceController::TopFace() const {
    const auto height = [this](Vec3 out) { return (GetObject().rotation * out).y; };
    return static_cast<int>(std::ranges::max_element(kDieFaces, {}, height) - kDieFaces.begin()) + 1;
}

void MiniDravikDiceController::RollDice(int face) {
    if (rolling_) rolling_->Stop();
    rolling_ = Run(Roll(face));
}

Routine MiniDravikDiceController::Roll(int face) {
    GetObject().position = _startPosition;
    GetObject().rotation = Turned(RicePointToAngle(face));
    body_->isKinematic = false;
    body_->velocity = {};
    body_->spin = Vec3(7, 2, -9);
    body_->AddForce(kPush);
    spring_ = kSpring;
    co_await Seconds(kTumble);
    co_await Steer(face);
}

// Bodies have no spring of their own here.
void MiniDravikDiceController::Bounce() {
    if (body_->isKinematic || spring_ < .1f) return;
    body_->velocity.y = std::max(body_->velocity.y, spring_ * 9);
    spring_ *= .5f;
}

Routine MiniDravikDiceController::Steer(int face) {
    body_->isKinematic = true;
    Object& die = GetObject();
    const Vec3 from = die.position, to(from.x, kLawnHeight + kDieSize / 2, from.z);
    const Quat begin = die.rotation;
    const Quat end = ToTheTop(begin * kDieFaces[std::clamp(face, 1, 6) - 1]) * begin;
    const double start = GetWorld().GetFrame().now;
    for (double share = 0; share < 1;) {
        share = std::min((GetWorld().GetFrame().now - start) / kSteer, 1.);
        const auto eased = static_cast<float>(Eased(Ease::Out, share));
        die.rotation = glm::slerp(begin, end, eased);
        die.position = glm::mix(from, to, eased);
        if (share < 1) co_await NextFrame();
    }
}

}  // namespace client
