/*
 * Shows what 200 added markers cost in a drawn frame of the map. MeasureAdded gets a callback that
 * turns the whole marker layer on or off, and the counters tell how many markers there were.
 */
#include "bench/added_to_frame.h"
#include "bench/life_around.h"
#include "client/map/markers/marker_layer.h"

using namespace client;

namespace {

void MarkersInDrawnFrame(benchmark::State& state) {
    ScriptedPlayer player({.isFast = true}, true);
    player.Do("arrive on the map\nstop the sun at 12\nwait 2");
    AddMarkers(200);
    const auto& markers = MarkerLayer::instance->allPlayables;
    std::ptrdiff_t most = 0;
    MeasureAdded(state, player, [&](bool areShown) {
        // Counted before the switch, so it sees what earlier frames left wanted.
        most = std::max(most,
                        std::ranges::count_if(markers, [](const auto& marker) { return marker->Floating().isWanted; }));
        MarkerLayer::instance->GetObject().SetActive(areShown);
    });
    state.counters["markers"] = static_cast<double>(markers.size());
    state.counters["most_seen"] = static_cast<double>(most);
}

}  // namespace

BENCHMARK(MarkersInDrawnFrame)->Iterations(100)->Unit(benchmark::kMillisecond);
