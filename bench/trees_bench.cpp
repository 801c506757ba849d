/*
 * Measures what the roadside trees add to a drawn frame: the city's tree controllers are gathered
 * once after arrival, and MeasureAdded gets a callback that shows or hides them all.
 */
#include "bench/added_to_frame.h"
#include "client/map/trees/road_tree_controller.h"

using namespace client;

namespace {

void TreesInDrawnFrame(benchmark::State& state) {
    ScriptedPlayer player({.isFast = true}, true);
    player.Do("arrive on the map\nstop the sun at 12\nwait 6");
    const auto trees = City().GetObject().FindInTree<RoadTreeController>();
    MeasureAdded(state, player, [&](bool areShown) {
        for (RoadTreeController* tree : trees) tree->GetObject().SetActive(areShown);
    });
    state.counters["trees"] = static_cast<double>(trees.size());
}

}  // namespace

BENCHMARK(TreesInDrawnFrame)->Iterations(150)->Unit(benchmark::kMillisecond);
