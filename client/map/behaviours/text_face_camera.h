#pragma once

#include "engine/component.h"

namespace client {

// Keeps the front of its object, such as a label or a picture, turned to the main camera.
class TextFaceCamera : public engine::Component {
public:
    engine::Handle<engine::Object> mainCameraTransform;

    void OnCreate() override;
    void OnUpdate(const engine::Frame&) override;
};

}  // namespace client
