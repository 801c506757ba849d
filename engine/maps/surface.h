#pragma once

#include "engine/maps/features.h"

namespace engine {

// What is seen of the ground around a point: of all that lies there, the uppermost. In the map's own metres.
class Surface {
public:
    Surface(const Space& space, glm::vec2 middle, float around);
    bool IsWater(glm::vec2 point) const;  // false on a bridge or a pier

private:
    struct Part {
        int layer;
        bool isWater;
        const Flat* flat;
    };
    std::vector<Part> parts_;  // the uppermost first; none without water
};

}  // namespace engine
