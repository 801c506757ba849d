// The check of tenants' wishes that runs each second, with 88 rooms, the most that research allows.
#include <benchmark/benchmark.h>

#include "client/app/game.h"
#include "client/property/sample_building.h"
#include "client/property/wishes/tenant_event_controller.h"

using namespace client;

namespace {

// The argument is the number of rooms with a wish that is not met; the game starts five at most.
void CheckOfWishes(benchmark::State& state) {
    Game game({});
    std::string plan;
    for (int floor = 0; floor < 11; ++floor) plan += "mmmmmmmm ";
    SampleBuilding tower(plan);
    for (int i = 0; i < 88; ++i) {
        const auto room = tower.Let(i / 8 + 1, i % 8 + 1);
        if (i < state.range(0)) room->ongoingTenantEventDesignIds = {"softerchair"};
    }
    auto& events = game.world.Root().AddChild("tenant events").Add<TenantEventController>();
    for (auto _ : state) events.TimeTick();
}
BENCHMARK(CheckOfWishes)->Arg(0)->Arg(5)->Arg(88)->Unit(benchmark::kMicrosecond);

}  // namespace
