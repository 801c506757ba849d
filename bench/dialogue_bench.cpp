// What Imrelda costs while she speaks on the map. Frames with and without her take turns, so that both meet the same
// load.
#include <benchmark/benchmark.h>

#include "bench/map_frames.h"
#include "client/story/dialogue/tutorial_panel_controller.h"

using namespace client;

namespace {

// Aim: `more_ms` at most 3, in the CPU time of all threads, which here draw the pixels, too; `map_ms` is the reference.
void FrameWithImreldaSpeaking(benchmark::State& state) {
    ScriptedPlayer player({.isFast = true}, true);
    player.Do("arrive on the map\nstop the sun at 12\nwait 3");
    player.GetGame().painter->drawsFrames = true;
    Frames quiet{player.GetGame()}, speaking{player.GetGame()};
    TutorialPanelController& panel = *TutorialPanelController::instance;
    for (auto _ : state) {
        for (int frame = 0; frame < 30; ++frame) quiet.Step(1 / 60.);
        panel.SimpleShowStory(
            {"Velmora is a location based simulation. As you walk around the real world, your avatar will."});
        for (int frame = 0; frame < 40; ++frame) speaking.Step(1 / 60.);
        panel.DialogueEnd();
    }
    state.counters["map_ms"] = Quantile(quiet.allCpu, .5);
    state.counters["more_ms"] = Quantile(speaking.allCpu, .5) - Quantile(quiet.allCpu, .5);
    state.counters["more_main_thread_ms"] = Quantile(speaking.cpu, .5) - Quantile(quiet.cpu, .5);
}
BENCHMARK(FrameWithImreldaSpeaking)->Iterations(3)->Unit(benchmark::kMillisecond);

}  // namespace
