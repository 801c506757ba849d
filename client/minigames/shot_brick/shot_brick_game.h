// A demo of the physics: every ten seconds a ball flies into a pile of nuggets, and those that it hits fly off.
#pragma once

#include <vector>

#include "engine/physics/physics.h"

namespace client {

class ShootBallController : public engine::Component {};  // marks the ball
class ShotPointController : public engine::Component {};  // marks where it starts

// One of the pile; it needs a body.
class NuggetController : public engine::Component {
public:
    bool flied = false;  // it has been boosted by this shot

    void OnStart() override;

private:
    void Hit(const engine::Object& other);
};

class ShotBrickGameManager : public engine::Component {
public:
    inline static engine::Handle<ShotBrickGameManager> instance;

    engine::Handle<engine::Object> shootingBall, shootingPoint;
    std::vector<engine::Handle<NuggetController>> allNugguts;

    void OnCreate() override;
    void OnStart() override { Run(Shooting()); }

private:
    engine::Routine Shooting();
    void Shoot();
};

// Ground, ball and pile, below an object that is in a Space.
void MakeShotBrickScene(engine::Object& scene);

}  // namespace client
