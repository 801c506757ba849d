#pragma once

#include "client/map/camera/angles.h"
#include "engine/ui/screen.h"

namespace client {

// On a part of the interface: dragging there turns a camera's holder.
class CameraPanelHelper : public engine::Component, public engine::DragHandler {
public:
    engine::Handle<engine::Object> cameraHolder;

    void OnDrag(const engine::Pointer& pointer) override {
        constexpr float kDegrees = 15 * 7;  // for a drag across the screen
        constexpr float kSteepest = 89;
        if (!cameraHolder) return;
        const engine::Vec2 size = GetRect().GetScreen().Size();
        Angles angles = Angles::Of(cameraHolder->rotation);
        angles.pitch = std::clamp(angles.pitch - pointer.delta.y / size.y * kDegrees, -kSteepest, kSteepest);
        angles.yaw -= pointer.delta.x / size.x * kDegrees;
        cameraHolder->rotation = angles.Rotation();
    }
};

}  // namespace client
