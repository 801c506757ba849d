#pragma once

#include "engine/component.h"

namespace client {

// Lets its object trail another. Both count in the scene's metres.
class ObjectToObjectFollower : public engine::Component {
public:
    engine::Handle<engine::Object> targetTransform;
    engine::Vec3 followPointOffset{0};
    float bufferDistance = 0;  // it sets out from so far away
    float resetDistance = 0;   // and jumps from so far
    float speed = 0;           // metres a second

    void OnUpdate(const engine::Frame& frame) override;

private:
    void Rest();

    bool moving_ = false;
};

}  // namespace client
