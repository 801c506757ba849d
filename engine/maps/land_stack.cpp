#include "engine/maps/land_stack.h"

#include <utility>

namespace engine {

namespace {

constexpr int kAreas = static_cast<int>(GroundLayer::kAreas), kLots = static_cast<int>(GroundLayer::kLots);

bool LookAlike(const MappedLand& one, const MappedLand& other) {
    return one.Is(other.source->kind) && !one.Is(LandData::kPitch);
}

// What a tile cuts out of a park and of a wood in it may be as large: then the park is the lower one.
std::pair<long, bool> RankOf(const MappedLand& land) {
    const float area = std::max(std::abs(SignedArea(land.ring)), 1.f);
    return {-std::lround(std::log2(area) * 32), !land.Is(LandData::kPark) && !land.Is(LandData::kYard)};
}

}  // namespace

void LandStack::Pile(std::vector<MappedLand>& lands) {
    std::ranges::stable_sort(lands, {}, RankOf);
    for (int place = 0; place < static_cast<int>(lands.size()); ++place) Put(lands, place);
}

void LandStack::Put(std::vector<MappedLand>& lands, int place) {
    MappedLand& land = lands[place];
    int all = 0, onLots = 0;
    int open = kAreas, onLot = kLots;  // the lowest layers that are free
    const auto cover = [&](std::int16_t& field) {
        const int last = std::exchange(field, static_cast<std::int16_t>(place));
        ++all;
        if (last < 0) return;
        const MappedLand& below = lands[last];
        onLots += below.isOnLot;
        if (below.Is(LandData::kWater)) return;
        int& free = below.isOnLot ? onLot : open;
        free = std::max(free, static_cast<int>(below.layer) + !LookAlike(land, below));
    };
    grid_.EachRun(Joined(land.area), [&](int row, float from, float to) {
        const int first = std::max(0, static_cast<int>(std::ceil(from - .5f)));
        const int end = std::min(grid_.Side(), static_cast<int>(std::ceil(to - .5f)));
        for (int i = first; i < end; ++i) cover(seen_[row + i]);
    });
    land.isOnLot = land.source->IsLot() || onLots * 10 > all * 9;  // edges are not drawn to the metre
    if (land.Is(LandData::kWater)) land.layer = land.isOnLot ? GroundLayer::kPools : GroundLayer::kWaters;
    else if (land.isOnLot) land.layer = GroundLayer(std::min(onLot, kLots + kLandSteps - 1));
    else land.layer = GroundLayer(std::min(open, kAreas + kLandSteps - 1));
}

}  // namespace engine
