#include "client/map/hud/camera_position_tracker.h"

#include <cstdio>

#include "client/frame/game_scene_controller.h"

namespace client {

void MainCameraPositionTracker::OnUpdate(const engine::Frame&) {
    const engine::Camera* camera = GameSceneController::CurrentSceneController().GetCamera(CameraType::Main);
    if (!camera) return;
    const engine::Vec3 eye = camera->Eye();
    char text[64];
    std::snprintf(text, sizeof text, "(%.1f, %.1f, %.1f)", eye.x, eye.y, eye.z);
    SetText(text);
}

}  // namespace client
