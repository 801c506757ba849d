#include "engine/render/skyline.h"

#include <algorithm>

namespace engine {

void Skyline::Begin(Vec3 eye, glm::vec2 way, float widest, float nearest) {
    columns_.fill({});
    eye_ = eye;
    way_ = glm::normalize(way);
    widest_ = widest;
    nearest_ = nearest;
}

glm::vec2 Skyline::Turned(glm::vec2 p) const {
    p -= glm::vec2(eye_.x, eye_.z);
    return {p.x * way_.y - p.y * way_.x, glm::dot(p, way_)};
}

void Skyline::AddWall(glm::vec2 from, glm::vec2 to, float top) {
    glm::vec2 a = Turned(from), b = Turned(to);
    const bool isBack = a.x * b.y <= b.x * a.y;
    if (isBack && top > eye_.y) return;
    if (a.y > b.y) std::swap(a, b);
    if (b.y <= nearest_) return;
    if (a.y < nearest_) a = glm::mix(a, b, (nearest_ - a.y) / (b.y - a.y));
    float left = ColumnOf(a.x / a.y), right = ColumnOf(b.x / b.y), nearness = 1 / a.y, other = 1 / b.y;
    if (left > right) {
        std::swap(left, right);
        std::swap(nearness, other);
    }
    // Evenly over the picture grows not the distance, but what one is divided by it.
    const float growth = (other - nearness) / std::max(right - left, 1e-6f);
    const auto columnFrom = [](float at) {
        return static_cast<int>(std::ceil(std::clamp<float>(at - .5f, 0, kColumns)));
    };
    for (int i = columnFrom(left); i < columnFrom(right); ++i) {
        const float here = nearness + growth * (static_cast<float>(i) + .5f - left), rise = (top - eye_.y) * here;
        if (rise > columns_[i].rise) columns_[i] = {rise, 1 / here};
    }
}

bool Skyline::Hides(Vec3 foot, float radius, float height) const {
    const glm::vec2 middle = Turned({foot.x, foot.z});
    const float front = middle.y - radius, back = middle.y + radius, top = foot.y + height - eye_.y;
    if (front < nearest_) return false;
    const float left = middle.x - radius, right = middle.x + radius;
    // A wall also fills a column that it covers by half: beside its end, the next one counts, too.
    const float from = ColumnOf(left / (left < 0 ? front : back)) - .5f;
    const float to = ColumnOf(right / (right > 0 ? front : back)) + .5f;
    if (to < 0 || from >= kColumns) return false;
    const float rise = top / (top > 0 ? front : back);
    const auto first = columns_.begin() + static_cast<int>(std::max(from, 0.f));
    const auto last = columns_.begin() + static_cast<int>(std::min(to, kColumns - 1.f));
    return std::all_of(first, last + 1, [&](const Column& c) { return c.rise > rise && c.away < front; });
}

}  // namespace engine
