// The board game and the globe in the running game, at 720 x 1280. Aims: a frame of the board under 8 ms, one of the
// globe under 6 ms; either scene whole within 400 ms of the end of the camera's climb; the map to be tapped within 2 s
// when its scene begins to load again; ten trips add under 10 MB.
#include <benchmark/benchmark.h>
#include <malloc.h>

#include "bench/map_frames.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/map/globe/earth_controller.h"
#include "client/map/scene_transitions.h"
#include "client/minigames/board/mini_dravik_scene_controller.h"

using namespace client;
using namespace engine;

namespace {

enum Where { kMap, kBoard, kGlobe };  // the first is the reference

bool IsWhole(Where where) {
    if (where == kGlobe) {
        const auto globe = ZVWEarthController::instance;
        return globe && globe->GetObject().Find<Planet>()->picture;
    }
    const auto board = MiniDravikSceneController::instance;
    return board && (board->master || AlertController::Instance().IsAlertShown());  // a day has five matches
}

bool CanBeTapped() {
    return MainSceneController::instance && TheScene().mapController->HasMapLoaded && TheScene().touches->isPassing &&
           !TheScene().flyin->IsShown();
}

double HeldMegabytes() {
    malloc_trim(0);
    std::ifstream file("/proc/self/statm");
    double all = 0, resident = 0;
    file >> all >> resident;
    return resident * 4096 / 1e6;
}

struct Traveller {
    Traveller() {
        player.Do("arrive on the map\nwait 2");
        player.GetGame().painter->drawsFrames = true;
        for (int i = 0; i < 10; ++i) frames.Step(ScriptedPlayer::kFrame);
    }
    // Milliseconds from the end of the climb.
    double GoTo(Where where) {
        SceneTransitions& transitions = *MainSceneController::instance->transitions;
        where == kGlobe ? transitions.FlyToEarth() : transitions.GotoBoardGameScene();
        const double start = Now();
        frames.Until([&] { return IsWhole(where); });
        return Now() - start - 1000;
    }
    double GoBack() {
        AlertController::Instance().HideAllAlerts();
        player.GetGame().scenes.Load("MainScene");
        const double start = Now();
        frames.Until(CanBeTapped);
        return Now() - start;
    }

    // With the whole city around the player.
    double SettledMegabytes() {
        frames.Until([] { return City().IsComplete(); });
        for (int i = 0; i < 180; ++i) frames.Step(ScriptedPlayer::kFrame);
        return HeldMegabytes();
    }

    ScriptedPlayer player{{.player = PlayerFile("globetrotter"), .isFast = true}, true};
    Frames frames{player.GetGame()};
};

void SmallSceneFrame(benchmark::State& state) {
    Traveller traveller;
    const auto where = static_cast<Where>(state.range(0));
    if (where != kMap) traveller.GoTo(where);
    for (int i = 0; i < 480; ++i) traveller.frames.Step(ScriptedPlayer::kFrame);
    Game& game = traveller.player.GetGame();
    Frames drawn{game}, undrawn{game};
    for (auto _ : state) drawn.Step(ScriptedPlayer::kFrame);
    game.painter->drawsFrames = false;
    for (int i = 0; i < 60; ++i) undrawn.Step(ScriptedPlayer::kFrame);
    state.counters["wall_ms"] = Quantile(drawn.wall, .5);
    state.counters["own_ms"] = Quantile(drawn.cpu, .5);
    state.counters["all_threads_ms"] = Quantile(drawn.allCpu, .5);
    state.counters["without_drawing_ms"] = Quantile(undrawn.cpu, .5);
}
BENCHMARK(SmallSceneFrame)->DenseRange(kMap, kGlobe)->Iterations(120)->Unit(benchmark::kMillisecond);

void SmallSceneTrips(benchmark::State& state) {
    constexpr int kTrips = 10;
    Traveller traveller;
    const auto where = static_cast<Where>(state.range(0));
    for (auto _ : state) {
        std::vector<double> there, back;
        for (int trip = 0; trip < 2; ++trip) {  // what is kept for good is there by now
            there.push_back(traveller.GoTo(where));
            back.push_back(traveller.GoBack());
        }
        const double before = traveller.SettledMegabytes();
        for (int trip = 0; trip < kTrips; ++trip) {
            there.push_back(traveller.GoTo(where));
            back.push_back(traveller.GoBack());
        }
        state.counters["added_MB"] = traveller.SettledMegabytes() - before;
        state.counters["there_ms"] = Quantile(there, .5);
        state.counters["back_ms"] = Quantile(back, .5);
    }
}
BENCHMARK(SmallSceneTrips)->DenseRange(kBoard, kGlobe)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
