/*
 * Measures what street traffic costs in the running game: the time it adds to a frame, the frames
 * of a taxi ride, the calculation of a job's route, and the memory gained in half an hour. Each
 * benchmark makes its own player and calls Arrive first, because the city and Traffic::instance
 * are used afterwards. The two that draw fill the streets, switch drawing on and let the renderer
 * settle before they collect frames.
 */
#include <benchmark/benchmark.h>

#include "bench/life_around.h"
#include "client/map/vehicles/delivery_truck_controller.h"
#include "client/map/vehicles/job_routes.h"
#include "client/net/data_controller.h"
#include "design/designs.h"
#include "design/tables/uber_job_design.h"

using namespace client;
using namespace engine;

namespace {

void Arrive(ScriptedPlayer& player) {
    player.Do("arrive on the map");
    player.WaitUntil("the city", [] { return City().IsComplete() && City().Roads(); });
    player.Wait(4);
}

// What 30 vehicles add to a drawn frame: the same views with and without them, frame about.
void TrafficInDrawnFrame(benchmark::State& state) {
    ScriptedPlayer player({.isFast = true}, true);
    Arrive(player);
    FillStreets(30);
    Game& game = player.GetGame();
    game.painter->drawsFrames = true;
    game.painter->renderer.Settle(*game.camera);
    Frames with{game}, without{game};
    for (auto _ : state) {
        // Turned once per pair, so both series see the same view. 125 turns of 0.05 radians make
        // 6.25, just short of a full circle.
        TheScene().orbit->cameraHolder->rotation *= glm::angleAxis(.05f, Vec3(0, 1, 0));
        for (Frames* frames : {&without, &with}) {
            // Entries can be null. The round ends with the vehicles shown again.
            for (const auto& truck : Traffic::instance->allTrucks)
                if (truck) truck->GetObject().SetActive(frames == &with);
            for (int i = 0; i < 2; ++i) frames->Step(ScriptedPlayer::kFrame);
        }
    }
    state.counters["without"] = Quantile(without.allCpu, .5);
    // A difference of medians: 11.5 with vehicles and 9 without give 2.5.
    state.counters["added"] = Quantile(with.allCpu, .5) - Quantile(without.allCpu, .5);
    state.counters["added_main_thread"] = Quantile(with.cpu, .5) - Quantile(without.cpu, .5);
}

// Two kilometres in a taxi, through land that loads on the way.
void FrameOfARide(benchmark::State& state) {
    ScriptedPlayer player({.isFast = true}, true);
    Arrive(player);
    FillStreets(30);
    Game& game = player.GetGame();
    game.painter->drawsFrames = true;
    DeliveryTruckController& taxi = *Traffic::instance->allTrucks.front();
    taxi.Follow(Traffic::instance->GetPathFromPlayerToRandomBuilding());
    taxi.GetOnTaxi(false);
    game.painter->renderer.Settle(*game.camera);
    Frames frames{game};
    for (auto _ : state) frames.Step(ScriptedPlayer::kFrame * 8);  // faster than it is, or it would take nine minutes
    for (const auto& [name, times] : {std::pair{"frame", &frames.wall}, {"main_thread", &frames.cpu}}) {
        state.counters[std::string(name) + "_median"] = Quantile(*times, .5);
        // The quantile 1 is the longest frame.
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
        // Goes through the jobs in turn and starts over at the end; the remainder needs at least
        // one job.
        const auto& job = *jobs[i++ % jobs.size()];
        benchmark::DoNotOptimize(routes.CalculateRouteForUberJob(job, routes.Of(job)));
    }
}

void HalfAnHourOfTraffic(benchmark::State& state) {
    ScriptedPlayer player({.isFast = true});
    Arrive(player);
    player.Wait(60);
    // VmHWM is the peak of resident memory and does not fall. The minute before lets early growth
    // pass; a peak of 900 that becomes 912 counts as 12, and use that stays below the old peak as
    // 0.
    const double before = Megabytes("VmHWM");
    for (auto _ : state) player.Wait(1800);
    state.counters["grown_MB"] = Megabytes("VmHWM") - before;
    state.counters["vehicles"] = static_cast<double>(Traffic::instance->allTrucks.size());
}

}  // namespace

BENCHMARK(TrafficInDrawnFrame)->Iterations(125)->Unit(benchmark::kMillisecond);
BENCHMARK(FrameOfARide)->Iterations(3750)->Unit(benchmark::kMillisecond);
BENCHMARK(RouteOfARideJob)->Unit(benchmark::kMillisecond);
BENCHMARK(HalfAnHourOfTraffic)->Iterations(1)->Unit(benchmark::kMillisecond);
