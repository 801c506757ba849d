#pragma once

#include "client/figure/figure_animator.h"

namespace client {

// From 0 to below 1, for the pause between two blinks.
inline float BlinkChance() {
    static std::uint32_t draws = 0;
    return engine::Chance(++draws);
}

inline engine::Routine FlagBlink(engine::Handle<FigureAnimator> animator) {
    animator->SetBool("isBlinking", true);
    co_await engine::Seconds(.02);
    if (animator) animator->SetBool("isBlinking", false);
}

}  // namespace client
