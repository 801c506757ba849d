// What the fruit trees add to a drawn frame: the same views with and without them, frame about. Counters are
// milliseconds; `cpu` is the main thread's own work.
#include <benchmark/benchmark.h>

#include "bench/map_frames.h"
#include "client/map/trees/road_tree_controller.h"

using namespace client;
using namespace engine;

namespace {

void TreesInDrawnFrame(benchmark::State& state) {
    ScriptedPlayer player({.isFast = true}, true);
    player.Do("arrive on the map\nstop the sun at 12\nwait 6");
    Game& game = player.GetGame();
    game.painter->renderer.Settle(*game.camera);
    game.painter->drawsFrames = true;
    const auto trees = City().GetObject().FindInTree<RoadTreeController>();
    Frames with{game}, without{game};
    std::vector<double> added;
    for (auto _ : state) {
        TheScene().orbit->cameraHolder->rotation *= glm::angleAxis(.05f, Vec3(0, 1, 0));
        for (Frames* frames : {&without, &with}) {
            for (RoadTreeController* tree : trees) tree->GetObject().SetActive(frames == &with);
            for (int i = 0; i < 4; ++i) frames->Step(ScriptedPlayer::kFrame);
        }
        const auto best = [](const Frames& frames) {
            return *std::min_element(frames.allCpu.end() - 3, frames.allCpu.end());
        };
        added.push_back(best(with) - best(without));
    }
    state.counters["without"] = Quantile(without.allCpu, .5);
    state.counters["added"] = Quantile(added, .5);
    state.counters["added_cpu"] = Quantile(with.cpu, .5) - Quantile(without.cpu, .5);
    state.counters["trees"] = static_cast<double>(trees.size());
}

}  // namespace

BENCHMARK(TreesInDrawnFrame)->Iterations(150)->Unit(benchmark::kMillisecond);
