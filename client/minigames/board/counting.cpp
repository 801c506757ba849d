#include "client/minigames/board/counting.h"

namespace client {

using namespace engine;

Routine CountFigure(const World& world, int64_t from, int64_t to, std::function<void(int64_t)> show) {
    constexpr int64_t kMostSteps = 100;
    constexpr double kStep = .01;  // seconds: shorter than a frame, so some frames take two
    const int64_t difference = to - from, steps = std::min(kMostSteps, std::abs(difference));
    double due = world.GetFrame().now;
    for (int64_t step = 1; step <= steps; ++step) {
        show(from + difference / steps * step);
        for (due += kStep; world.GetFrame().now < due;) co_await NextFrame();
    }
    show(to);
}

}  // namespace client
