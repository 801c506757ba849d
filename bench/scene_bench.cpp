// A frame of the running game on its map, with its practice server, but not drawn; main_map_speed.cpp measures it
// drawn. Counters are milliseconds.
#include <benchmark/benchmark.h>

#include "bench/life_around.h"
#include "client/map/drops/droppings.h"

using namespace client;
using namespace engine;

namespace {

constexpr Position kTown{48.2082, 16.3738};  // no tiles there: the generated town, which has no edge

void Arrive(ScriptedPlayer& player) {
    player.Do("arrive on the map");
    player.WaitUntil("the city", [] { return City().IsComplete(); });
    player.Wait(4);
}

void Report(const Frames& frames, benchmark::State& state) {
    for (const auto& [name, times] : {std::pair{"frame", &frames.wall}, {"cpu", &frames.cpu}})
        for (const auto& [suffix, share] : {std::pair{"_median", .5}, {"_p99", .99}, {"_worst", 1.}})
            state.counters[std::string(name) + suffix] = Quantile(*times, share);
}

// Everything but drawing, while the player walks and turns the camera. The reference has the city as it is played.
void FrameWithoutDrawing(benchmark::State& state) {
    ScriptedPlayer player({.position = kTown, .isFast = true});
    Arrive(player);
    MapController& map = *TheScene().mapController;
    while (std::ssize(map.AllPlaceComponents()) < state.range(0)) {
        const float reach = map.dynamicMapsService->MaxDistance += 50;
        City().Load(MapRegion().AddCircle(TheScene().mainCamera->Eye(), reach));
        player.WaitUntil("more buildings", [] { return City().IsComplete(); });
    }
    OtherPlayersAround others(state.range(0) > 0 ? 50 : 0);
    if (state.range(0) > 0) AddDrops(300, 480);
    player.Wait(6);
    player.Do("long press 360,500");
    Frames frames{player.GetGame()};
    for (auto _ : state) {
        TheScene().orbit->cameraHolder->rotation *= glm::angleAxis(.01f, Vec3(0, 1, 0));
        others.Step();
        frames.Step(ScriptedPlayer::kFrame);
    }
    Report(frames, state);
    state.counters["drops"] = static_cast<double>(
        std::ranges::count_if(Droppings::instance->allDroppingItems, [](const auto& drop) { return drop->IsShown(); }));
    state.counters["buildings"] = static_cast<double>(map.AllPlaceComponents().size());
}

}  // namespace

BENCHMARK(FrameWithoutDrawing)
    ->ArgName("buildings")
    ->Arg(0)
    ->Arg(4000)
    ->Iterations(1800)
    ->Unit(benchmark::kMillisecond);
