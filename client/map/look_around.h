// For the steps of scripts: the view of somebody who looks for something.
#pragma once

#include "client/map/main_scene_controller.h"
#include "client/map/map_scene.h"

namespace client {

// Call it once a frame, until it is in sight.
inline void LookAround() {
    constexpr float kTurn = .02f;  // radians
    if (!MainSceneController::instance) return;
    const MainScene& scene = *MainSceneController::instance->GetObject().Find<MainScene>();
    scene.orbit->cameraHolder->rotation *= glm::angleAxis(kTurn, engine::Vec3(0, 1, 0));
}

}  // namespace client
