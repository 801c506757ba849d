// Sends the drone, and calls it down.
#include "client/map/drone/drone_controller.h"
#include "client/map/drone/drone_look.h"
#include "client/map/drops/dropping_item_component.h"
#include "client/map/hud/main_scene_ui_controller.h"
#include "client/map/main_scene_controller.h"
#include "client/map/player/player_manager.h"

namespace client {

using namespace engine;

Handle<Object> PlayerManager::DroppingItemSummonDrones(DroppingItemComponent& dropping) {
    if (sentDrone_) return {};
    Object& object = MainSceneController::instance->FloatingSignRoot->AddChild("drone");
    object.position = WorldPosition(*characterContainer);
    object.Add<DroneLook>(DroneController::kCatch);
    auto& drone = object.Add<DroneController>();
    drone.targetObject = dropping.GetObject();
    drone.TargetDroppingItemComponent = dropping;
    currentControlDroppingItemComponent = dropping;
    sentDrone_ = object;
    if (const auto hud = MainSceneUIController::instance) {
        hud->DronePanelRequired(true);
        hud->EnableSecondaryUI(false, GetObject());
    }
    return object;
}

void PlayerManager::TouchScreenForDrone() {
    if (sentDrone_) Run(CallDroneDown());
}

Routine PlayerManager::CallDroneDown() {
    co_await EndOfFrame();
    if (!sentDrone_) co_return;
    sentDrone_->Find<DroneController>()->Catch();
    CleanDroneInfo();
}

void PlayerManager::DroneFailed() {
    if (sentDrone_) CleanDroneInfo();
}

// The drop may be gone by now.
void PlayerManager::CleanDroneInfo() {
    sentDrone_ = {};
    if (const auto dropping = std::exchange(currentControlDroppingItemComponent, {})) dropping->currentDrone = {};
    if (const auto hud = MainSceneUIController::instance) {
        hud->DronePanelRequired(false);
        hud->EnableSecondaryUI(true, GetObject());
    }
}

}  // namespace client
