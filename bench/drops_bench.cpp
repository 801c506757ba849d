#include "bench/added_to_frame.h"
#include "client/map/drops/droppings.h"

using namespace client;

namespace {

void DropsInDrawnFrame(benchmark::State& state) {
    ScriptedPlayer player({.isFast = true}, true);
    player.Do("arrive on the map\nstop the sun at 12\nwait for drops on the map\nwait 4");
    MeasureAdded(state, player,
                 [](bool areShown) { MainSceneController::instance->MinimizeNumberObjectOnScene(!areShown); });
    state.counters["drops"] = static_cast<double>(Droppings::instance->allDroppingItems.size());
}

}  // namespace

BENCHMARK(DropsInDrawnFrame)->Iterations(250)->Unit(benchmark::kMillisecond);
