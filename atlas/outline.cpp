#include "atlas/outline.h"

#include <algorithm>

namespace atlas {

using glm::vec2;

Ring CutRing(Ring ring, const Square& square) {
    for (int side = 0; side < 4 && !ring.empty(); ++side) {
        const int axis = side & 1;
        const float limit = side < 2 ? square.low[axis] : square.high[axis], sign = side < 2 ? 1.f : -1.f;
        Ring cut;
        for (std::size_t i = 0; i < ring.size(); ++i) {
            const vec2 a = ring[i], b = ring[(i + 1) % ring.size()];
            const float da = (a[axis] - limit) * sign, db = (b[axis] - limit) * sign;
            if (da >= 0) cut.push_back(a);
            if ((da >= 0) != (db >= 0)) cut.push_back(glm::mix(a, b, da / (da - db)));
        }
        ring = std::move(cut);
    }
    return ring.size() < 3 ? Ring() : ring;
}

std::vector<Ring> CutLine(const Ring& line, const Square& square) {
    std::vector<Ring> pieces;
    bool isOpen = false;
    for (std::size_t i = 0; i + 1 < line.size(); ++i) {
        const vec2 a = line[i], way = line[i + 1] - a;
        float enter = 0, leave = 1;
        for (int axis = 0; axis < 2; ++axis) {
            if (way[axis] == 0) {
                if (a[axis] < square.low[axis] || a[axis] > square.high[axis]) leave = -1;
                continue;
            }
            float t0 = (square.low[axis] - a[axis]) / way[axis], t1 = (square.high[axis] - a[axis]) / way[axis];
            if (t0 > t1) std::swap(t0, t1);
            enter = std::max(enter, t0);
            leave = std::min(leave, t1);
        }
        if (enter >= leave) {
            isOpen = false;
            continue;
        }
        if (!isOpen || enter > 0) pieces.push_back({a + way * enter});
        pieces.back().push_back(a + way * leave);
        isOpen = leave == 1;
    }
    return pieces;
}

Ring Inset(const Ring& ring, float distance) {
    Ring result;
    const std::size_t count = ring.size();
    for (std::size_t i = 0; i < count; ++i) {
        const vec2 a = ring[(i + count - 1) % count], b = ring[i], c = ring[(i + 1) % count];
        const vec2 u = glm::normalize(b - a), v = glm::normalize(c - b), nu = Left(u), nv = Left(v);
        const float k = 1 + glm::dot(nu, nv);
        if (!(k >= 0.25f)) return {};
        result.push_back(b + (nu + nv) / k * distance);
    }
    for (std::size_t i = 0; i < count; ++i)
        if (glm::dot(result[(i + 1) % count] - result[i], ring[(i + 1) % count] - ring[i]) <= 0) return {};
    return result;
}

Ring Block(vec2 middle, vec2 along, vec2 half) {
    const vec2 side = -Left(along);
    return {middle - along * half.x - side * half.y, middle - along * half.x + side * half.y,
            middle + along * half.x + side * half.y, middle + along * half.x - side * half.y};
}

Ring Cleaned(const Ring& ring) {
    Ring result;
    for (std::size_t i = 0; i < ring.size(); ++i) {
        const vec2 a = result.empty() ? ring.back() : result.back(), b = ring[i], c = ring[(i + 1) % ring.size()];
        if (glm::length(b - a) < 0.3f) continue;
        const vec2 u = glm::normalize(b - a), v = c - b;
        if (std::abs(u.x * v.y - u.y * v.x) > 0.15f) result.push_back(b);
    }
    return result.size() < 3 ? ring : result;
}

}  // namespace atlas
