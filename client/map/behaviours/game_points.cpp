#include "client/map/behaviours/game_points.h"

#include "client/frame/thread_helper.h"

namespace client {

using namespace engine;

void GamePointController::OnCreate() {
    Physics& physics = *GetObject().FindInParents<Physics>();
    physics.gravity = {0, -200, 0};
    physics.IgnoreLayers(GAMEPOINT_LAYER, PLAYER_LAYER);
}

void GamePointBrain::OnStart() {
    GetObject().Find<Collider>()->entered.Connect(
        *this, [this](Object& other) { onRegion |= other.name.find("Region") != std::string::npos; });
    Run(Settle());
}

Routine GamePointBrain::Settle() {
    co_await Yielders::PhysicsStep(GetObject());
    if (!onRegion) GetObject().Destroy();
}

}  // namespace client
