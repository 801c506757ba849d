#include "engine/maps/surface.h"

#include <algorithm>

namespace engine {

Surface::Surface(const Space& space, glm::vec2 middle, float around) {
    for (const Flat* flat : space.flats) {
        if (!flat->MayCover(middle, around)) continue;
        const MapFeature* feature = flat->GetObject().Find<MapFeature>();
        if (!feature) continue;
        const FeatureData::Kind kind = feature->data.kind;
        const bool isWater = kind == FeatureData::kAreaWater || kind == FeatureData::kLineWater;
        parts_.push_back({feature->data.layer, isWater, flat});
    }
    if (std::ranges::none_of(parts_, &Part::isWater)) parts_.clear();
    std::ranges::stable_sort(parts_, std::greater(), &Part::layer);
}

bool Surface::IsWater(glm::vec2 point) const {
    const auto top = std::ranges::find_if(parts_, [&](const Part& part) { return part.flat->Covers(point); });
    return top != parts_.end() && top->isWater;
}

}  // namespace engine
