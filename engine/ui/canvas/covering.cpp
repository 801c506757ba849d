#include "engine/ui/canvas/covering.h"

namespace engine {

namespace {

constexpr float kRounding = 0.01f;

// What a quad hides for certain, between its round corners; nothing if it is not a plain box.
Area HiddenBy(const Canvas::Quad& quad) {
    const bool isOpaque = (quad.topColour & quad.bottomColour & 0xff) == 0xff;
    const bool isFilled = quad.mode == static_cast<float>(Canvas::kBox) && quad.width == 0 && quad.soft < 1;
    if (!isOpaque || !isFilled || quad.IsSpecial() || quad.xAxis.y != 0 || quad.yAxis.x != 0) return {};
    const Vec2 half = quad.half * Vec2{quad.xAxis.x, quad.yAxis.y};
    const Vec2 from = quad.middle - half, until = quad.middle + half;
    const float left = std::max(from.x, quad.clip.x), top = std::max(from.y + quad.radius, quad.clip.y);
    const float right = std::min(until.x, quad.clip.Right()), end = std::min(until.y - quad.radius, quad.clip.End());
    return {left, top, right - left, end - top};
}

bool IsFromSideToSide(Area area, Vec2 pixels) { return std::max(area.x, pixels.x - area.Right()) < kRounding; }

bool Covers(const Canvas::Quad& quad, Vec2 pixels) {
    const Area area = HiddenBy(quad);
    return IsFromSideToSide(area, pixels) && std::max(area.y, pixels.y - area.End()) < kRounding;
}

}  // namespace

bool IsCovered(const Canvas& canvas) {
    const auto seen = SeenQuads(canvas);
    return !seen.empty() && Covers(seen.front(), canvas.Pixels());
}

Rows SeenRows(const Canvas& canvas) {
    const Vec2 pixels = canvas.Pixels();
    Rows rows{0, pixels.y};
    for (const Canvas::Quad& quad : canvas.Quads()) {
        const Area area = HiddenBy(quad);
        if (!IsFromSideToSide(area, pixels)) continue;
        if (area.y < rows.from + kRounding) rows.from = std::max(rows.from, area.End());
        if (area.End() > rows.until - kRounding) rows.until = std::min(rows.until, area.y);
    }
    return rows;
}

std::span<const Canvas::Quad> SeenQuads(const Canvas& canvas) {
    const std::span quads(canvas.Quads());
    for (std::size_t i = quads.size(); i-- > 0;)
        if (Covers(quads[i], canvas.Pixels())) return quads.subspan(i);
    return quads;
}

}  // namespace engine
