// Makes the LiveView around it one of the scene's known cameras:
//
//     <LiveView name="portrait"><GroupCamera cameraType="PlayerFullPortrait"/></LiveView>
//
// If the scene has a camera of that type, the view shows that one. Otherwise the camera of its own studio is registered
// under the type, with the studio as its container.
#pragma once

#include "client/map/camera/camera_group_manager.h"

namespace client {

bool ParseText(const std::string& text, CameraGroupManager::CameraType& value);

class GroupCamera : public engine::Component {
public:
    void OnCreate() override;
    void Bind(engine::Binder& binder) override { BIND(binder, cameraType_); }

private:
    CameraGroupManager::CameraType cameraType_ = CameraGroupManager::CameraType::PlayerFullPortrait;
};

}  // namespace client
