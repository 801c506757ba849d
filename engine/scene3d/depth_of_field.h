#pragma once

#include "engine/component.h"

namespace engine {

// On a camera's object: while enabled, what is nearer or farther than the focus is blurred. As with a real lens, this
// shows only when the focus is near; from some 50 m on all is sharp, and it costs nothing.
class DepthOfField : public Component {
public:
    static constexpr float kAperture = .03f;

    float focusDistance = 1000;  // metres
    float aperture = kAperture;  // more where people are larger than life

    // The radius into which a point that far away is spread, as a share of the picture's height.
    float BlurAt(float distance) const { return aperture * std::abs(1 / focusDistance - 1 / distance); }
};

}  // namespace engine
