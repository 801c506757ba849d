#include "atlas/streams.h"

#include <algorithm>

#include "atlas/nearest.h"

namespace atlas {

namespace {

using glm::vec2;

// The line of a large river leads through the river's own area, and now and then over an island.
bool IsInWater(const std::vector<Ring>& water, vec2 p) {
    constexpr float kIsland = 1e5f;  // square metres; larger ones have rivers of their own
    const auto isWideLand = [&](const Ring& ring) {
        return &ring != &water.front() && std::abs(SignedArea(ring)) > kIsland && Contains(ring, p);
    };
    return Contains(water.front(), p) && std::ranges::none_of(water, isWideLand);
}

float WidthAt(vec2 p, float width, const Shores& shores) {
    constexpr float kBank = 1.5f, kLeast = 2;
    for (const Ring* house : shores.houses) {
        if (Contains(*house, p)) return 0;
        for (std::size_t i = 0; i < house->size(); ++i) {
            const float gap = glm::distance(NearestBetween((*house)[i], (*house)[(i + 1) % house->size()], p), p);
            width = std::min(width, std::max(std::floor(gap - kBank) * 2, kLeast));
        }
    }
    return std::ranges::any_of(shores.waters, [&](const auto* water) { return IsInWater(*water, p); }) ? 0 : width;
}

}  // namespace

std::vector<Stream> StreamsAlong(const Ring& line, float width, const Shores& shores) {
    constexpr float kStep = 4;  // metres in which the width may change
    std::vector<Stream> streams{{{line.front()}, 0}};
    for (std::size_t i = 0; i + 1 < line.size(); ++i) {
        const float steps = std::ceil(glm::distance(line[i], line[i + 1]) / kStep);
        for (float step = 0; step < steps; ++step) {
            const vec2 from = glm::mix(line[i], line[i + 1], step / steps);
            const vec2 to = glm::mix(line[i], line[i + 1], (step + 1) / steps);
            const float here = WidthAt((from + to) / 2.f, width, shores);
            if (here != streams.back().width) streams.push_back({{from}, here});
            Ring& part = streams.back().line;
            if (step > 0 && part.size() > 1) part.back() = to;  // straight on
            else part.push_back(to);
        }
    }
    std::erase_if(streams, [](const Stream& stream) { return stream.width == 0 || stream.line.size() < 2; });
    return streams;
}

}  // namespace atlas
