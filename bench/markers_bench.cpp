// What 200 markers add to a frame of the map: the same views with and without them, frame about. Counters are
// milliseconds; `added_cpu` is the main thread's own work, `added_pixels` that of all
// threads, which has the pixels where there is no graphics chip.
#include <benchmark/benchmark.h>

#include "bench/life_around.h"
#include "client/map/markers/marker_layer.h"

using namespace client;
using namespace engine;

namespace {

void MarkersInDrawnFrame(benchmark::State& state) {
    constexpr int kSettling = 20;  // frames, until they have faded in or out
    ScriptedPlayer player({.isFast = true}, true);
    player.Do("arrive on the map\nstop the sun at 12\nwait 2");
    AddMarkers(200);
    Game& game = player.GetGame();
    game.painter->renderer.Settle(*game.camera);
    Frames with{game}, without{game};
    std::vector<double> added;
    std::size_t most = 0;
    for (auto _ : state) {
        TheScene().orbit->cameraHolder->rotation *= glm::angleAxis(.05f, Vec3(0, 1, 0));
        for (Frames* frames : {&without, &with}) {
            game.painter->drawsFrames = false;
            MarkerLayer::instance->GetObject().SetActive(frames == &with);
            for (int i = 0; i < kSettling; ++i) player.Frame();
            game.painter->drawsFrames = true;
            for (int i = 0; i < 3; ++i) frames->Step(ScriptedPlayer::kFrame);
        }
        const auto best = [](const Frames& frames) {
            return *std::min_element(frames.wall.end() - 3, frames.wall.end());
        };
        added.push_back(best(with) - best(without));
        most = std::max<std::size_t>(
            most, std::ranges::count_if(MarkerLayer::instance->allPlayables,
                                        [](const auto& marker) { return marker->Floating().isWanted; }));
    }
    state.counters["without"] = Quantile(without.wall, .5);
    state.counters["added"] = Quantile(added, .5);
    state.counters["added_cpu"] = Quantile(with.cpu, .5) - Quantile(without.cpu, .5);
    state.counters["added_pixels"] = Quantile(with.allCpu, .5) - Quantile(without.allCpu, .5);
    state.counters["markers"] = static_cast<double>(MarkerLayer::instance->allPlayables.size());
    state.counters["most_seen"] = static_cast<double>(most);
}

}  // namespace

BENCHMARK(MarkersInDrawnFrame)->Iterations(100)->Unit(benchmark::kMillisecond);
