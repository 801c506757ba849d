#include "client/map/drone/drone_look.h"

#include "client/map/drone/drone_shapes.h"

namespace client {

using namespace engine;

namespace {

constexpr float kLean = 14;         // degrees forward
constexpr float kRotorsTurn = 31;   // radians a second
constexpr float kRingHeight = .6f;  // metres above the ground
constexpr float kRingFrom = 12;     // metres: lower, the drone itself shows where it lands

}  // namespace

void DroneLook::OnCreate() {
    body_ = GetObject().AddChild("body");
    body_->Add<Model>(DroneShapes::Body(), 1200.f);
    body_->rotation = glm::angleAxis(glm::radians(kLean), Vec3(1, 0, 0));
    for (const Vec3 place : DroneShapes::RotorPlaces()) {
        Object& rotor = body_->AddChild("rotor");
        rotor.position = place;
        rotor.Add<Model>(DroneShapes::Rotor(), 1200.f).castsShadow = false;
        rotors_.emplace_back(rotor);
    }
    ring_ = GetObject().AddChild("ring");
    Model& ring = ring_->Add<Model>(DroneShapes::LandingRing(ringRadius_), 1200.f);
    ring.shading = Shading::kUnlit;
    ring.castsShadow = false;
}

void DroneLook::OnUpdate(const Frame& frame) {
    const auto turn = static_cast<float>(std::fmod(frame.now * kRotorsTurn, glm::two_pi<double>()));
    for (std::size_t i = 0; i < rotors_.size(); ++i)
        rotors_[i]->rotation = glm::angleAxis(i == 0 || i == 3 ? turn : -turn, Vec3(0, 1, 0));
    const float height = WorldPosition(GetObject()).y;
    ring_->SetActive(height > kRingFrom);
    ring_->position = glm::inverse(WorldRotation(GetObject())) * Vec3(0, kRingHeight - height, 0);
    ring_->rotation = glm::inverse(WorldRotation(GetObject()));
}

}  // namespace client
