#pragma once

#include "engine/component.h"

namespace engine {

// On a camera's object: while enabled, the picture gets a line wherever one thing lies before another or a surface
// bends sharply. A single thing is outlined by its Solid or Model instead.
class PostProcessOutline : public Component {
public:
    int scale = 1;  // pixels
    glm::vec4 color{1};
    float depthThreshold = 1.5f;  // a step in distance, in hundredths of that distance
    // Surfaces that are seen from the side run away fast. From so far turned away (0 to 1) on, the step has to be
    // larger, by up to that factor.
    float depthNormalThreshold = 0.5f;
    float depthNormalThresholdScale = 7;
    float normalThreshold = 0.4f;  // distance between two normals
};

}  // namespace engine
