#include <benchmark/benchmark.h>

#include "bench/map_frames.h"
#include "client/map/vehicles/delivery_truck_controller.h"
#include "client/map/vehicles/job_routes.h"
#include "client/map/vehicles/traffic.h"
#include "client/net/data_controller.h"
#include "design/designs.h"
#include "design/uber_job_design.h"

using namespace client;
using namespace engine;

namespace {

void Arrive(ScriptedPlayer& player) {
    player.Do("arrive on the map");
    player.WaitUntil("the city", [] { return City().IsComplete() && City().Roads(); });
    player.Wait(4);
}

void Fill(std::size_t count) {
    MainSceneController::instance->TimeTicked.Disconnect(*Traffic::instance);
    while (Traffic::instance->allTrucks.size() < count) {
        const auto places = TheScene().mapController->GetRandomPlaceComponents(2);
        Traffic::instance->SendTruckFromBuildingToBuilding(*places.at(0), *places.at(1));
    }
}

// The whole frame of the map, in which pixels count, while the camera goes round. The reference has empty streets.
void FrameWithTraffic(benchmark::State& state) {
    ScriptedPlayer player({.isFast = true}, true);
    Arrive(player);
    Fill(static_cast<std::size_t>(state.range(0)));
    Game& game = player.GetGame();
    game.painter->drawsFrames = true;
    game.painter->renderer.Settle(*game.camera);
    Frames frames{game};
    for (auto _ : state) {
        TheScene().orbit->cameraHolder->rotation *= glm::angleAxis(.02f, Vec3(0, 1, 0));
        frames.Step(ScriptedPlayer::kFrame);
    }
    state.counters["cpu_median"] = Quantile(frames.allCpu, .5);
    state.counters["main_thread_median"] = Quantile(frames.cpu, .5);
}

// Two kilometres in a taxi, through land that loads on the way.
void FrameOfARide(benchmark::State& state) {
    ScriptedPlayer player({.isFast = true}, true);
    Arrive(player);
    Fill(30);
    Game& game = player.GetGame();
    game.painter->drawsFrames = true;
    DeliveryTruckController& taxi = *Traffic::instance->allTrucks.front();
    taxi.Follow(Traffic::instance->GetPathFromPlayerToRandomBuilding());
    taxi.GetOnTaxi(false);
    Frames frames{game};
    for (auto _ : state) frames.Step(ScriptedPlayer::kFrame * 4);  // in a quarter of the frames that it would have
    for (const auto& [name, times] : {std::pair{"frame", &frames.wall}, {"main_thread", &frames.cpu}}) {
        state.counters[std::string(name) + "_median"] = Quantile(*times, .5);
        state.counters[std::string(name) + "_worst"] = Quantile(*times, 1);
    }
}

void RouteOfARideJob(benchmark::State& state) {
    ScriptedPlayer player({.isFast = true});
    Arrive(player);
    const auto& designs = DataController::Instance()->GetDesigns().uberJobs;
    const auto jobs = designs.FindAll([](const auto&) { return true; });
    JobRoutes& routes = *Traffic::instance->jobRoutes;
    std::size_t i = 0;
    for (auto _ : state) {
        const auto& job = *jobs[i++ % jobs.size()];
        benchmark::DoNotOptimize(routes.CalculateRouteForUberJob(job, routes.Of(job)));
    }
}

void HalfAnHourOfTraffic(benchmark::State& state) {
    ScriptedPlayer player({.isFast = true});
    Arrive(player);
    player.Wait(60);
    const double before = PeakMegabytes();
    for (auto _ : state) player.Wait(1800);
    state.counters["grown_MB"] = PeakMegabytes() - before;
    state.counters["vehicles"] = static_cast<double>(Traffic::instance->allTrucks.size());
}

}  // namespace

BENCHMARK(FrameWithTraffic)->ArgName("vehicles")->Arg(0)->Arg(30)->Iterations(300)->Unit(benchmark::kMillisecond);
BENCHMARK(FrameOfARide)->Iterations(7500)->Unit(benchmark::kMillisecond);
BENCHMARK(RouteOfARideJob)->Unit(benchmark::kMillisecond);
BENCHMARK(HalfAnHourOfTraffic)->Iterations(1)->Unit(benchmark::kMillisecond);
