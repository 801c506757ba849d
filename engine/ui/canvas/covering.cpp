#include "engine/ui/canvas/covering.h"

namespace engine {

namespace {

bool Holds(Area area, Vec2 pixels) {
    constexpr float kRounding = 0.01f;
    return std::max({area.x, area.y, pixels.x - area.Right(), pixels.y - area.End()}) < kRounding;
}

bool Covers(const Canvas::Quad& quad, Vec2 pixels) {
    const bool isOpaque = (quad.topColour & quad.bottomColour & 0xff) == 0xff;
    const bool isFilled = quad.mode == static_cast<float>(Canvas::kBox) && quad.width == 0 && quad.soft < 1;
    if (!isOpaque || !isFilled || quad.IsSpecial() || quad.xAxis.y != 0 || quad.yAxis.x != 0) return false;
    const Vec2 half = quad.half * Vec2{quad.xAxis.x, quad.yAxis.y};
    const Area box{quad.middle.x - half.x, quad.middle.y - half.y, 2 * half.x, 2 * half.y};
    return Holds(box.Inset(quad.radius), pixels) && Holds(quad.clip, pixels);
}

}  // namespace

bool IsCovered(const Canvas& canvas) {
    const auto seen = SeenQuads(canvas);
    return !seen.empty() && Covers(seen.front(), canvas.Pixels());
}

std::span<const Canvas::Quad> SeenQuads(const Canvas& canvas) {
    const std::span quads(canvas.Quads());
    for (std::size_t i = quads.size(); i-- > 0;)
        if (Covers(quads[i], canvas.Pixels())) return quads.subspan(i);
    return quads;
}

}  // namespace engine
