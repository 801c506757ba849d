// What drops add to a drawn frame: the same views with and without them, frame about. Counters are milliseconds.
#include <benchmark/benchmark.h>

#include "bench/map_frames.h"
#include "client/map/drops/droppings.h"

using namespace client;
using namespace engine;

namespace {

void DropsInDrawnFrame(benchmark::State& state) {
    constexpr int kSettling = 20;  // frames, until the pictures are back
    ScriptedPlayer player({.isFast = true}, true);
    player.Do("arrive on the map\nstop the sun at 12\nwait for drops on the map\nwait 4");
    Game& game = player.GetGame();
    game.painter->renderer.Settle(*game.camera);
    Frames with{game}, without{game};
    std::vector<double> added;
    for (auto _ : state) {
        TheScene().orbit->cameraHolder->rotation *= glm::angleAxis(.05f, Vec3(0, 1, 0));
        for (Frames* frames : {&without, &with}) {
            game.painter->drawsFrames = false;
            MainSceneController::instance->MinimizeNumberObjectOnScene(frames == &without);
            for (int i = 0; i < kSettling; ++i) player.Frame();
            game.painter->drawsFrames = true;
            for (int i = 0; i < 3; ++i) frames->Step(ScriptedPlayer::kFrame);
        }
        const auto best = [](const Frames& frames) {
            return *std::min_element(frames.wall.end() - 3, frames.wall.end());
        };
        added.push_back(best(with) - best(without));
    }
    state.counters["without"] = Quantile(without.wall, .5);
    state.counters["added"] = Quantile(added, .5);
    state.counters["added_cpu"] = Quantile(with.cpu, .5) - Quantile(without.cpu, .5);
    state.counters["drops"] = static_cast<double>(Droppings::instance->allDroppingItems.size());
}

}  // namespace

BENCHMARK(DropsInDrawnFrame)->Iterations(250)->Unit(benchmark::kMillisecond);
