#include "client/frame/widgets/corner_box.h"

using namespace engine;

namespace client {

namespace {
constexpr Property kRadii{[](const Object& object) { return object.Find<CornerBox>()->radii; },
                          [](Object& object, const Channels& radii) { object.Find<CornerBox>()->radii = radii; }};
}  // namespace

void CornerBox::Bind(Binder& binder) {
    float radius = 0;
    BIND(binder, colour_, radius);
    if (binder.IsFilling()) radii.values.fill(radius);
}

void CornerBox::AnimateRadii(std::array<float, 4> to, double seconds) {
    Channels goal;
    goal.values = to;
    GetWorld().tweens.Animate(GetObject(), kRadii, goal, seconds);
}

// The roundest box, and over each sharper corner a small one.
void CornerBox::Draw(Canvas& canvas, Area area) {
    const float roundest = std::ranges::max(radii.values);
    const float side = std::min({2 * roundest, area.width, area.height});
    canvas.Fill(area, roundest, colour_);
    for (int corner = 0; corner < 4; ++corner) {
        if (radii.values[corner] == roundest) continue;
        const bool isRight = corner == 1 || corner == 2, isLow = corner >= 2;
        const float size = std::max(side / 2, std::min(side, 2 * radii.values[corner]));
        canvas.Fill({area.x + (isRight ? area.width - size : 0), area.y + (isLow ? area.height - size : 0), size, size},
                    radii.values[corner], colour_);
    }
}

}  // namespace client
