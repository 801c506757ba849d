// 4,000 buildings, three quarters of them standing, 40 of them the player's: a frame's work beside the same frame
// without any, and the worst frame after a region's answer.
#include <benchmark/benchmark.h>

#include "base/json.h"
#include "client/app/game.h"
#include "client/frame/feature_manager.h"
#include "client/testing/place_yard.h"

namespace {

constexpr double kFrame = 1. / 60;

struct Town {
    explicit Town(int count, int64_t cash) {
        yard.SetCash(cash);
        client::FeatureManager::ShowOtherPlayerMarkers = true;
        for (int i = 0; i < count; ++i) {
            // Rows of 64, 32 apart: building 0 stands at (-1008, -976), building 3999 at (-16,
            // 1008). Sides reach 18 and 22 at most, less than the spacing, so neighbours keep
            // apart.
            auto& piece = yard.Build("w" + std::to_string(i), glm::vec2(i % 64 - 32, i / 64 - 31) * 32.f + 16.f,
                                     {12 + i % 7, 5 + i % 5 * 6, 12 + i % 11});
            // Must come before the test below: 1, 101, 201 and so on would pass that one too. Of
            // 4000, 40 are owned, 2960 told of, and the 1000 divisible by 4 stay as built.
            if (i % 100 == 1) yard.Own(piece, std::chrono::minutes(i % 3 * 20));
            else if (i % 4) yard.Tell(piece, 1);
        }
        yard.places.BindAll();
        yard.signs.signDistance = 0;
        yard.signs.StartCalculatingSignDistance();
        // 25 seconds of game time, so that the work of settling in stays out of the measured
        // frames.
        for (int i = 0; i < 1500; ++i) game.Step(kFrame);
    }

    // Has to stay above the yard, which is built from it and must be destroyed first.
    client::Game game{{}};
    PlaceYard yard{game};
};

double MicrosecondsOfThread() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) * 1e6 + static_cast<double>(time.tv_nsec) / 1e3;
}

// The change is given the frame's number, from 0, and its own time counts as part of the frame.
template <class Change> void Measure(benchmark::State& state, Town& town, Change change) {
    std::vector<double> times;
    for (auto _ : state) {
        const auto start = MicrosecondsOfThread();
        change(times.size());
        town.game.Step(kFrame);
        times.push_back(MicrosecondsOfThread() - start);
    }
    std::ranges::sort(times);
    // Of 3000 sorted times this is number 2970 from 0, with 29 after it.
    state.counters["99%_us"] = times[times.size() * 99 / 100];
    state.counters["worst_us"] = times.back();
    state.counters["signs"] = static_cast<double>(town.yard.signs.signRecords.size());
}

void PlacesStanding(benchmark::State& state) {
    Town town(static_cast<int>(state.range(0)), state.range(1));
    Measure(state, town, [](std::size_t) {});
}
// No buildings: the reference. No cash: faces on all that stands, as far as the map goes.
BENCHMARK(PlacesStanding)
    ->Args({0, 100'000})
    ->Args({4000, 100'000})
    ->Args({4000, 0})
    ->Iterations(3000)
    ->Unit(benchmark::kMicrosecond);

void PlacesWalkingAndTurning(benchmark::State& state) {
    Town town(4000, state.range(0));
    Measure(state, town, [&](std::size_t frame) {
        // Eight units a second, set from the frame's number: frame 60 is at 8, frame 2999 near
        // 400.
        town.yard.space.player->position.x = static_cast<float>(frame * kFrame * 8);
        town.yard.camera.Orbit(town.yard.space.player->position, static_cast<float>(frame), 28, 165);
    });
}
BENCHMARK(PlacesWalkingAndTurning)->Arg(100'000)->Arg(0)->Iterations(3000)->Unit(benchmark::kMicrosecond);

void PlacesAfterRegionAnswer(benchmark::State& state) {
    Town town(4000, 100'000);
    PlaceYard& yard = town.yard;
    game::List<game::ZVPlace> answer = game::Empty;
    // Through JSON and back, so that the answer has places of its own instead of sharing those the
    // yard already holds.
    for (const auto& place : yard.data.AllPlaces())
        answer.Edit().push_back(base::FromJson<game::ZVPlace>(base::ToJson(*place)));
    // As in the map scene.
    yard.data.placeUpdatedDelegate.Connect(
        [&](auto place) { yard.places.PiecesOf(place->googlePlaceId.str()).front()->RefreshFromZVPlace(); });
    Measure(state, town, [&](std::size_t frame) {
        // Ten answers in 3000 frames, at 0, 300 and on to 2700. That is fewer than the 29 times
        // above the 99% mark, so their cost shows mainly in the worst frame.
        if (frame % 300 != 0) return;
        yard.data.NewDataReceived(answer);
        yard.places.BindAll();
    });
}
BENCHMARK(PlacesAfterRegionAnswer)->Iterations(3000)->Unit(benchmark::kMicrosecond);

}  // namespace
