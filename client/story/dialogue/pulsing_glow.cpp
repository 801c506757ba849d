#include "client/story/dialogue/pulsing_glow.h"

#include <algorithm>

#include "engine/tween.h"
#include "engine/ui/screen.h"
#include "engine/world.h"

using namespace engine;

namespace client {

void PulsingGlow::Show(bool isShown) {
    constexpr double kHalfPulse = .5;  // seconds
    GetWorld().tweens.Cancel(pulse_);
    strength = 0;
    if (!isShown) return;
    pulse_ = GetWorld().tweens.AnimateValue(GetObject(), 0, kBrightest, kHalfPulse,
                                            [this](float value) { strength = value; }, {.loop = Loop::PingPong});
}

void PulsingGlow::Draw(Canvas& canvas, Area area) {
    constexpr float kGap = 3, kWidth = 3, kBlur = 14;
    if (strength <= 0) return;
    Colour gold;
    GetRect().GetScreen().theme.Find("gold", gold);
    const Area around = area.Inset(-kGap);
    const float corner = std::min(radius + kGap, std::min(around.width, around.height) / 2);
    canvas.Shadow(around.Inset(-4), corner + 4, kBlur, gold.Faded(2 * strength));
    canvas.Line(around, corner, kWidth, gold.Faded(2 * strength));
}

}  // namespace client
