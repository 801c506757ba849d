#include "engine/scene3d/flat.h"

#include "atlas/nearest.h"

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
    return shape_.size() > 1 && glm::distance(p, atlas::NearestOn(shape_, p)) < width_ / 2;
}

}  // namespace engine
