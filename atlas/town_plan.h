// What the files that make a district of the town share.
#pragma once

#include "atlas/chance.h"
#include "atlas/outline.h"
#include "atlas/town.h"

namespace atlas {

inline std::uint32_t SeedAt(glm::ivec2 place, std::uint32_t purpose) {
    return static_cast<std::uint32_t>(place.x) * 73856093u ^ static_cast<std::uint32_t>(place.y) * 19349663u ^
           purpose * 83492791u;
}

template <class Items> const auto& Pick(const Items& items, std::uint32_t seed) {
    return items[static_cast<std::size_t>(Chance(seed) * static_cast<float>(std::size(items)))];
}

// A district is planned on a straight grid, in real metres from its north-western corner, and then bent.
struct TownPlan {
    static constexpr float kRiverWidth = 64;

    explicit TownPlan(glm::ivec2 district);

    // Where street `index`, 0 to `blocks`, lies; those of axis 0 run from north to south.
    float StreetAt(int axis, int index) const;
    std::string StreetName(int axis, int index) const;
    bool HasRiver() const { return district.y % 3 == 0; }
    float RiverAt(float x) const;
    bool IsAtRiver(const Square& area, float margin) const;
    float DensityAt(glm::vec2 point) const;  // 0: gardens, 1: towers

    glm::vec2 Bent(glm::vec2 point) const;  // as LandData counts
    Ring Bent(Ring ring) const;

    const glm::ivec2 district;
    const float scale;  // real metres for each of the unrolled globe
    const float side;
    const int blocks;  // along a side
    LandData land;
};

// Builds on the land between four streets.
void FillBlock(TownPlan& plan, glm::ivec2 block);

}  // namespace atlas
