#pragma once

#include "engine/component.h"

namespace client {

// The drone's body, its turning rotors, and the ring on the ground where it would land.
class DroneLook : public engine::Component {
public:
    explicit DroneLook(float ringRadius) : ringRadius_(ringRadius) {}

    void OnCreate() override;
    void OnUpdate(const engine::Frame& frame) override;

private:
    const float ringRadius_;
    engine::Handle<engine::Object> body_, ring_;
    std::vector<engine::Handle<engine::Object>> rotors_;
};

}  // namespace client
