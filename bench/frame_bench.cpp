// What panels and alerts cost, up to the quads that are handed to the graphics chip.
#include <benchmark/benchmark.h>

#include <chrono>

#include "client/app/game.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/menu_panel.h"
#include "client/net/sample_data.h"

using namespace engine;
using namespace client;

namespace {

constexpr double kFrame = 1. / 60;

// A game with sample data that finds out by itself which templates are panels: it makes each one
// once, asleep, looks for a MenuPanel in it and destroys it again. A new panel is thus measured
// without being listed here.
struct Interface : Game {
    Interface() : Game({}) {
        UseSampleData();
        for (const std::string& name : templates.Names()) {
            Object& object = *templates.CreateAsleep(name, screen.Root());
            if (object.Find<MenuPanel>()) panels.push_back(name);
            object.Destroy();
        }
        // A frame passes after the removals, as in MillisecondsToOpen, so that its work does not
        // fall into the first timing.
        Step(kFrame);
    }
    // Times creation, layout and drawing into the canvas. The clock stops before the panel is
    // destroyed and the frame after it is stepped, so neither counts, and the next call does not
    // begin with this panel still open.
    double MillisecondsToOpen(const std::string& name) {
        const auto begin = std::chrono::steady_clock::now();
        Object& panel = *templates.Create(name, screen.Root());
        screen.LayOut();
        screen.Draw(canvas);
        const std::chrono::duration<double, std::milli> taken = std::chrono::steady_clock::now() - begin;
        panel.Destroy();
        Step(kFrame);
        return taken.count();
    }

    std::vector<std::string> panels;
};

// Aim: under 5 ms. Each panel counts with the middle one of its times; `first_ms` is the worst first time, when glyphs
// and pictures are new.
void OpenSlowestPanel(benchmark::State& state) {
    Interface game;
    // A counter begins at 0, so the maximum needs no start value. This pass also warms up the
    // glyphs and pictures for the loop below.
    for (const std::string& name : game.panels)
        state.counters["first_ms"] = std::max<double>(state.counters["first_ms"], game.MillisecondsToOpen(name));
    for (auto _ : state) {
        double slowest = 0;
        for (const std::string& name : game.panels) {
            std::array<double, 21> times;
            for (double& time : times) time = game.MillisecondsToOpen(name);
            std::ranges::sort(times);
            // Of 21 sorted times, index 10 has ten on each side. A single slow opening therefore
            // cannot make a panel the slowest.
            if (times[10] > slowest) {
                slowest = times[10];
                // The label is overwritten whenever a slower panel turns up, and again in each
                // iteration, so the last iteration decides which name is printed.
                state.SetLabel(name);
            }
        }
        // The library wants seconds. What is reported is the slowest panel's median and not the
        // time of the whole loop.
        state.SetIterationTime(slowest / 1000);
    }
}
BENCHMARK(OpenSlowestPanel)->UseManualTime()->Iterations(3)->Unit(benchmark::kMillisecond);

// What even the smallest template costs with the same timing, to compare the panels with.
void Reference_OpenOneLabel(benchmark::State& state) {
    Interface game;
    game.templates.Define("One", R"(<Label text="12 Harbour Street"/>)");
    for (auto _ : state) state.SetIterationTime(game.MillisecondsToOpen("One") / 1000);
}
BENCHMARK(Reference_OpenOneLabel)->UseManualTime()->Iterations(1000)->Unit(benchmark::kMillisecond);

void ShowAndHideAlert(benchmark::State& state) {
    Interface game;
    for (auto _ : state) {
        AlertController::ShowBuyGemsAlert(120);
        // The alert is drawn after one long step of 0.2 s. The same step follows hiding, so its
        // work is counted too.
        game.Step(0.2);
        game.screen.Draw(game.canvas);
        AlertController::Instance().HideAllAlerts();
        game.Step(0.2);
    }
}
BENCHMARK(ShowAndHideAlert)->Unit(benchmark::kMillisecond);

// Aim: as much as without any.
void FrameWithHiddenPanels(benchmark::State& state) {
    Interface game;
    // The names are gone through again when they run out, so 40 panels are there however many
    // templates exist. With 0 the loop does not run.
    for (int i = 0; i < state.range(0); ++i)
        game.templates.Create(game.panels[i % game.panels.size()], game.screen.Root())->SetActive(false);
    // One frame outside the timing takes up what follows from creating them.
    game.Step(kFrame);
    for (auto _ : state) {
        // No game time passes, so the loop shows what a frame costs when nothing moves on.
        game.Step(0);
        game.screen.Draw(game.canvas);
    }
}
BENCHMARK(FrameWithHiddenPanels)->Arg(40)->Unit(benchmark::kMicrosecond);
BENCHMARK(FrameWithHiddenPanels)->Name("Reference_FrameWithHiddenPanels")->Arg(0)->Unit(benchmark::kMicrosecond);

}  // namespace
