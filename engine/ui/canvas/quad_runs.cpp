#include "engine/ui/canvas/quad_runs.h"

#include <algorithm>

namespace engine {

namespace {

QuadRuns::Kind KindOf(const Canvas::Quad& quad) {
    if (quad.page < 0) return QuadRuns::kView;
    if (quad.IsSpecial()) return QuadRuns::kSpecial;
    return quad.mode == static_cast<float>(Canvas::kBox) ? QuadRuns::kBox : QuadRuns::kPicture;
}

// All pixels that it can touch.
Area AreaOf(const Canvas::Quad& quad) {
    const Vec2 half = quad.half + Vec2{quad.soft + 1, quad.soft + 1};
    const float width = std::abs(quad.xAxis.x) * half.x + std::abs(quad.yAxis.x) * half.y;
    const float height = std::abs(quad.xAxis.y) * half.x + std::abs(quad.yAxis.y) * half.y;
    const float left = std::max(quad.middle.x - width, quad.clip.x),
                top = std::max(quad.middle.y - height, quad.clip.y);
    return {left, top, std::min(quad.middle.x + width, quad.clip.Right()) - left,
            std::min(quad.middle.y + height, quad.clip.End()) - top};
}

bool Overlap(const Area& a, const Area& b) {
    return a.x < b.Right() && b.x < a.Right() && a.y < b.End() && b.y < a.End();
}

Area Around(const Area& a, const Area& b) {
    const float left = std::min(a.x, b.x), top = std::min(a.y, b.y);
    return {left, top, std::max(a.Right(), b.Right()) - left, std::max(a.End(), b.End()) - top};
}

}  // namespace

QuadRuns::QuadRuns(std::span<const Canvas::Quad> quads) {
    for (const Canvas::Quad& quad : quads) {
        const Area area = AreaOf(quad);
        if (area.width <= 0 || area.height <= 0) continue;
        const Kind kind = KindOf(quad);
        const float ownPage = quad.HasOwnPage() ? quad.page : 0;
        const std::size_t run = Find(kind, ownPage, area);
        if (run == runs_.size()) {
            runs_.push_back({kind, ownPage, {}});
            areas_.push_back({area});
        }
        runs_[run].quads.push_back(quad);
        areas_[run].front() = Around(areas_[run].front(), area);
        areas_[run].push_back(area);
    }
}

std::size_t QuadRuns::Find(Kind kind, float ownPage, const Area& area) const {
    constexpr std::size_t kFarthest = 12;  // runs back; looking at more would take longer than it saves
    for (std::size_t back = 1; back <= std::min(kFarthest, runs_.size()); ++back) {
        const std::size_t run = runs_.size() - back;
        if (runs_[run].kind == kind && runs_[run].ownPage == ownPage) return run;
        if (Covers(run, area)) break;
    }
    return runs_.size();
}

bool QuadRuns::Covers(std::size_t run, const Area& area) const {
    return Overlap(areas_[run].front(), area) &&
           std::any_of(areas_[run].begin() + 1, areas_[run].end(), [&](const Area& own) { return Overlap(own, area); });
}

}  // namespace engine
