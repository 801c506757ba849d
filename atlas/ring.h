#pragma once

#include <glm/glm.hpp>
#include <vector>

namespace atlas {

// An outline seen from above, x and z. All rings run the same way round, the one of a negative SignedArea.
using Ring = std::vector<glm::vec2>;

inline float SignedArea(const Ring& ring) {
    float sum = 0;
    for (std::size_t i = 0, j = ring.size() - 1; i < ring.size(); j = i++)
        sum += (ring[j].x - ring[i].x) * (ring[j].y + ring[i].y - 2 * ring[0].y);  // differences: far from zero, too
    return sum / 2;
}
inline bool Contains(const Ring& ring, glm::vec2 p) {
    bool inside = false;
    for (std::size_t i = 0, j = ring.size() - 1; i < ring.size(); j = i++)
        if ((ring[i].y > p.y) != (ring[j].y > p.y) &&
            p.x < (ring[j].x - ring[i].x) * (p.y - ring[i].y) / (ring[j].y - ring[i].y) + ring[i].x)
            inside = !inside;
    return inside;
}

}  // namespace atlas
