// The screens that sell and hand out: up to their first frame, without drawing. In CPU time, since they need no one
// else.
#include <benchmark/benchmark.h>

#include "client/app/game.h"
#include "client/net/sample_data.h"

using namespace client;

namespace {

// Aim: 5 ms each. An alert's card is the reference.
void StoreOpens(benchmark::State& state, const char* name) {
    constexpr double kFrame = 1.0 / 60;
    Game game{{}};
    UseSampleData();
    game.Step(kFrame);
    for (auto _ : state) {
        engine::Object& panel = *game.templates.Create(name, game.screen.Root());
        game.Step(kFrame);
        panel.Destroy();
    }
}
BENCHMARK_CAPTURE(StoreOpens, alert, "ZVAlertPanel")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(StoreOpens, store, "BankMenuPanel")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(StoreOpens, calendar, "DailyRewardPanel")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(StoreOpens, summary, "DailyRentalSummaryPanel")->Unit(benchmark::kMillisecond);

}  // namespace
