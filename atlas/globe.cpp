#include "atlas/globe.h"

#include <algorithm>
#include <cmath>

namespace atlas {

namespace {

constexpr double kPi = 3.14159265358979;
constexpr double kFarthest = 85;  // degrees: the poles cannot be unrolled

}  // namespace

glm::dvec2 Globe::Unroll(LatLng place) {
    return {
        (place.longitude + 180) / 360 * kEquator,
        (1 - std::asinh(std::tan(std::clamp(place.latitude, -kFarthest, kFarthest) * kPi / 180)) / kPi) / 2 * kEquator};
}

LatLng Globe::Roll(glm::dvec2 point) {
    const glm::dvec2 p = point / kEquator;
    return {std::atan(std::sinh(kPi * (1 - 2 * p.y))) * 180 / kPi, p.x * 360 - 180};
}

double Globe::ScaleAt(double y) { return 1 / std::cosh(kPi * (1 - 2 * y / kEquator)); }

}  // namespace atlas
