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

glm::dvec2 Globe::Unroll(LatLng place, glm::dvec2 near) {
    const glm::dvec2 point = Unroll(place);
    return {point.x + std::round((near.x - point.x) / kEquator) * kEquator, point.y};
}

LatLng Globe::Roll(glm::dvec2 point) {
    const glm::dvec2 p = point / kEquator;
    return {std::atan(std::sinh(kPi * (1 - 2 * p.y))) * 180 / kPi, std::remainder(p.x * 360 - 180, 360)};
}

double Globe::ScaleAt(double y) { return 1 / std::cosh(kPi * (1 - 2 * y / kEquator)); }

}  // namespace atlas
