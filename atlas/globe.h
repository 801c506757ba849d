#pragma once

#include <glm/glm.hpp>

namespace atlas {

struct LatLng {
    double latitude = 0, longitude = 0;
    bool operator==(const LatLng&) const = default;
};

// The globe unrolled into a square: metres on the equator from its north-western corner. Real distances are smaller by
// the cosine of the latitude.
struct Globe {
    static constexpr double kEquator = 40075016.686;
    static glm::dvec2 Unroll(LatLng place);
    // The square goes on to the east and the west: of the place's images, the one that is nearest to `near`.
    static glm::dvec2 Unroll(LatLng place, glm::dvec2 near);
    static LatLng Roll(glm::dvec2 point);
    static double ScaleAt(double y);  // real metres for each of ours
};

}  // namespace atlas
