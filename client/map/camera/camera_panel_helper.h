#pragma once

#include "client/map/camera/angles.h"
#include "engine/ui/screen.h"

namespace client {

// On a part of the interface: dragging there turns a camera's holder.
class CameraPanelHelper : public engine::Component, public engine::DragHandler {
public:
    engine::Handle<engine::Object> cameraHolder;

    void OnDrag(const engine::Pointer& pointer) override {
        constexpr float kDegrees = 15 * 7;  // for a drag across the page
        constexpr float kSteepest = 89;
        if (!cameraHolder) return;
        const engine::Screen& screen = GetRect().GetScreen();
        const engine::Area page = screen.Column();
        Angles angles = Angles::Of(cameraHolder->rotation);
        angles.pitch =
            std::clamp(angles.pitch - pointer.delta.y * screen.Scale() / page.height * kDegrees, -kSteepest, kSteepest);
        angles.yaw -= pointer.delta.x * screen.Scale() / page.width * kDegrees;
        cameraHolder->rotation = angles.Rotation();
    }
};

}  // namespace client
