#pragma once

#include <benchmark/benchmark.h>

#include "bench/map_frames.h"

namespace client {

// What something adds to a drawn frame: the same views with and without it, frame about; `show` brings it or takes it
// away. Counters are milliseconds; `added_cpu` is the main thread's own work, `added_pixels` that of all threads, which
// has the pixels where there is no graphics chip.
template <class Show> void MeasureAdded(benchmark::State& state, ScriptedPlayer& player, const Show& show) {
    constexpr int kSettling = 20, kDrawn = 3;  // frames, until all of it has faded in or out; then those that count
    Game& game = player.GetGame();
    game.painter->renderer.Settle(*game.camera);
    Frames with{game}, without{game};
    std::vector<double> added;
    const auto best = [](const Frames& frames) {
        return *std::min_element(frames.wall.end() - kDrawn, frames.wall.end());
    };
    for (auto _ : state) {
        TheScene().orbit->cameraHolder->rotation *= glm::angleAxis(.05f, engine::Vec3(0, 1, 0));
        for (Frames* frames : {&without, &with}) {
            game.painter->drawsFrames = false;
            show(frames == &with);
            for (int i = 0; i < kSettling; ++i) player.Frame();
            game.painter->drawsFrames = true;
            for (int i = 0; i < kDrawn; ++i) frames->Step(ScriptedPlayer::kFrame);
        }
        added.push_back(best(with) - best(without));
    }
    state.counters["without"] = Quantile(without.wall, .5);
    state.counters["added"] = Quantile(added, .5);
    state.counters["added_cpu"] = Quantile(with.cpu, .5) - Quantile(without.cpu, .5);
    state.counters["added_pixels"] = Quantile(with.allCpu, .5) - Quantile(without.allCpu, .5);
}

}  // namespace client
