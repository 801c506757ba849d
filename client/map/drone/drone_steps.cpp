// What scripts can do and ask while the drone flies.
#include "client/app/script/script.h"
#include "client/map/drone/drone_controller.h"
#include "client/map/map_scene.h"
#include "client/map/player/player_manager.h"

namespace client {

using namespace engine;

namespace {

using Player = ScriptedPlayer;

DroneController* Drone() {
    const auto player = PlayerManager::Instance();
    const auto drones = player ? player->mapController->GetObject().Parent()->FindInTree<DroneController>()
                               : std::vector<DroneController*>();
    return drones.empty() ? nullptr : drones.front();
}

// Metres along the ground to what it fetches.
float Way() {
    const DroneController* drone = Drone();
    if (!drone || drone->dronePhase != DronePhase::FlyIn || !drone->targetObject) return 1e9f;
    return glm::length((WorldPosition(drone->GetObject()) - WorldPosition(*drone->targetObject)) * Vec3(1, 0, 1));
}

}  // namespace

void AddDroneSteps(ScriptSteps& steps) {
    steps.AddCondition("a drone", [](Player&, const Words&) { return Drone() != nullptr; });
    steps.AddCondition("the drone has crashed",
                       [](Player&, const Words&) { return Drone() && Drone()->dronePhase == DronePhase::Done; });
    steps.AddCondition("the drone within METRES m of its drop",
                       [](Player&, const Words& words) { return Way() <= words.Number(0); });
}

}  // namespace client
