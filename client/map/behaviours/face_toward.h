#pragma once

#include "engine/component.h"

namespace client {

// Turns its object to where it is going.
class FaceToward : public engine::Component {
public:
    bool lockX = false, lockY = false, lockZ = false;  // that part of the way does not count
    bool shouldAnimate = false;
    float animateSpeed = 1;  // degrees a second, when it is animated

    void OnUpdate(const engine::Frame& frame) override;

private:
    engine::Vec3 Place() const;

    engine::Vec3 prevPosition{0};  // zero: none yet
};

}  // namespace client
