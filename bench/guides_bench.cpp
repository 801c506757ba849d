// What an idle player costs: the search for the next useful thing, with 88 rooms in which there is nothing to do, and
// with none, when it ends at the houses for sale.
#include <benchmark/benchmark.h>
#include <unistd.h>

#include "bench/map_frames.h"
#include "client/map/guide/main_scene_guide_manager.h"
#include "client/net/data_controller.h"
#include "model/user/user.h"
#include "model/user/user_items.h"
#include "model/user/user_side_tables.h"

using namespace client;

namespace {

// Aim: under 1 ms, in CPU time; the reference is a frame of the map without drawing.
void PassOfIdleGuides(benchmark::State& state) {
    const auto file = std::filesystem::temp_directory_path() / ("idler" + std::to_string(getpid()) + ".json");
    std::string rooms;
    for (int i = 0; i < state.range(0); ++i) rooms += std::string(i ? ", " : "") + R"({"tenant": "student"})";
    const char* cash = state.range(0) ? "0" : "100000";
    std::ofstream(file) << R"({"name": "Anton", "gender": "male", "tutorialPhase": 25, "items": {"cash": )" << cash
                        << R"(}, "rooms": [)" << rooms << "]}";
    ScriptedPlayer player({.player = file, .isFast = true}, true);
    player.Do("arrive on the map\nwait 2");
    std::filesystem::remove(file);
    Frames map{player.GetGame()};
    for (int frame = 0; frame < 60; ++frame) map.Step(1 / 60.);
    DataController::Instance()->CurrentUser()->userDrone->lastUsageRemainingBattery = 0;  // it could fetch something
    MainSceneGuideManager& guides = *MainSceneGuideManager::instance;
    for (auto _ : state) {
        guides.GlobalEvent();
        guides.DetermineGuilde();
    }
    state.counters["guide"] = static_cast<double>(guides.currentGuideType);
    state.counters["reference_ms"] = Quantile(map.cpu, .5);
}
BENCHMARK(PassOfIdleGuides)->Arg(88)->Arg(0)->Unit(benchmark::kMicrosecond);

}  // namespace
