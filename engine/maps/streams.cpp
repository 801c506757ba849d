#include "engine/maps/site.h"

// Waters that the map has as a line.
namespace engine {

namespace {

using glm::vec2;

// The line of a large river leads through the river's own area, and now and then over an island.
bool IsInLargeWater(const Site& site, vec2 p) {
    constexpr float kIsland = 1e5f;  // square metres; larger ones have rivers of their own
    return std::ranges::any_of(site.lands, [&](const Site::Land& land) {
        const auto isWideLand = [&](const Ring& ring) {
            return &ring != &land.area.front() && std::abs(SignedArea(ring)) > kIsland && atlas::Contains(ring, p);
        };
        return land.Is(LandData::kWater) && atlas::Contains(land.ring, p) &&
               std::ranges::none_of(land.area, isWideLand);
    });
}

// Where houses stand close by, it is narrower than the map says or we guess. 0: below a house, or in a wider water.
float WidthAt(const Site& site, const Site::Line& line, vec2 p) {
    constexpr float kBank = 1.5f, kLeast = 2;
    float width = line.source->width;
    for (const Site::House& house : site.houses) {
        if (atlas::Contains(house.ring, p)) return 0;
        for (std::size_t i = 0; i < house.ring.size(); ++i) {
            const float gap =
                glm::distance(NearestBetween(house.ring[i], house.ring[(i + 1) % house.ring.size()], p), p);
            width = std::min(width, std::max(std::floor(gap - kBank) * 2, kLeast));
        }
    }
    return IsInLargeWater(site, p) ? 0 : width;
}

void Paint(Site& site, const Ring& line, float width) {
    if (width == 0 || line.size() < 2) return;
    site.paint.Stroke(line, width + 3, Paving::kBank, GroundLayer::kBanks, true);
    site.paint.Stroke(line, width, Paving::kWater, GroundLayer::kWaters, true);
    site.cover.Pave(line, width + 2, Cover::kBlocked);
}

}  // namespace

void PaintStream(Site& site, const Site::Line& line) {
    constexpr float kStep = 4;  // metres in which the width may change
    for (const Ring& piece : CutLine(line.line, site.square.Grown(Grid::kMargin))) {
        Ring part{piece.front()};
        float width = 0;
        for (std::size_t i = 0; i + 1 < piece.size(); ++i) {
            const float steps = std::ceil(glm::distance(piece[i], piece[i + 1]) / kStep);
            for (float step = 0; step < steps; ++step) {
                const vec2 from = glm::mix(piece[i], piece[i + 1], step / steps);
                const vec2 to = glm::mix(piece[i], piece[i + 1], (step + 1) / steps);
                const float here = WidthAt(site, line, (from + to) / 2.f);
                if (here != width) {
                    Paint(site, part, width);
                    part = {from};
                    width = here;
                }
                if (step > 0 && part.size() > 1) part.back() = to;  // straight on
                else part.push_back(to);
            }
        }
        Paint(site, part, width);
    }
}

}  // namespace engine
