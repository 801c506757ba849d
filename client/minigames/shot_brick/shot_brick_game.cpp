#include "client/minigames/shot_brick/shot_brick_game.h"

#include <random>

#include "base/repeatable_run.h"

namespace client {

using namespace engine;

namespace {

constexpr double kEvery = 10;  // seconds
constexpr float kBoost = 8;

float WholeBetween(int low, int limit) {
    static std::minstd_rand random(base::FreshSeed());
    return static_cast<float>(std::uniform_int_distribution(low, limit - 1)(random));
}

}  // namespace

void NuggetController::OnStart() {
    if (const auto manager = ShotBrickGameManager::instance) manager->allNugguts.emplace_back(*this);
    GetObject().Find<Collider>()->collided.Connect(*this, [this](Object& other) { Hit(other); });
}

void NuggetController::Hit(const Object& other) {
    if (!other.Find<ShootBallController>() || std::exchange(flied, true)) return;
    GetObject().Find<RigidBody>()->velocity *= kBoost;
}

void ShotBrickGameManager::OnCreate() {
    if (instance) GetObject().Destroy();
    else instance = *this;
}

Routine ShotBrickGameManager::Shooting() {
    for (;;) {
        Shoot();
        co_await Seconds(kEvery);
    }
}

void ShotBrickGameManager::Shoot() {
    for (const auto& nugget : allNugguts)
        if (nugget) nugget->flied = false;
    shootingBall->position = shootingPoint->position;
    RigidBody& body = *shootingBall->Find<RigidBody>();
    body.velocity = body.spin = Vec3(0);
    body.AddForce({WholeBetween(-15'000, 15'000), WholeBetween(35'000, 45'000), WholeBetween(35'000, 45'000)});
}

}  // namespace client
