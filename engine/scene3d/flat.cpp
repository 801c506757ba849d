#include "engine/scene3d/flat.h"

namespace engine {

Flat::Flat(Ring shape, float width) : shape_(std::move(shape)), width_(width), low_(1e9f), high_(-1e9f) {
    for (const glm::vec2 p : shape_) {
        low_ = glm::min(low_, p - width_ / 2);
        high_ = glm::max(high_, p + width_ / 2);
    }
}

bool Flat::MayCover(glm::vec2 p, float around) const {
    return p.x >= low_.x - around && p.y >= low_.y - around && p.x <= high_.x + around && p.y <= high_.y + around;
}

bool Flat::Covers(glm::vec2 p) const {
    if (!MayCover(p, 0)) return false;
    if (width_ <= 0) return Contains(shape_, p);
    for (std::size_t i = 0; i + 1 < shape_.size(); ++i) {
        const glm::vec2 a = shape_[i], way = shape_[i + 1] - a;
        const float share = glm::clamp(glm::dot(p - a, way) / std::max(glm::dot(way, way), 1e-6f), 0.f, 1.f);
        if (glm::distance(p, a + way * share) < width_ / 2) return true;
    }
    return false;
}

}  // namespace engine
