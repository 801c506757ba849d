// The dressing screens in the running game, with drawing. Aims: a frame while a slider is dragged or the figure is
// turned under 11 ms; a garment worn within 150 ms and the figure shown within 300 ms, with no frame over 33 ms.
#include <benchmark/benchmark.h>

#include "bench/map_frames.h"
#include "client/avatar/stores/dressing_stores.h"
#include "client/frame/rules.h"
#include "design/designs.h"

using namespace client;
using namespace engine;

namespace {

struct Salon {
    Salon() {
        player.Do("arrive on the map\nwait 2");
        player.GetGame().painter->drawsFrames = true;
        for (int i = 0; i < 10; ++i) frames.Step(ScriptedPlayer::kFrame);
    }
    void Open() {
        panel = OpenPanel<CustomiseCharacterPanel>("CustomiseCharacterPanel");
        stage = panel->GetObject().FindInTree<FittingStage>().front();
        figure = stage->Characters().Of(game::GenderType::Male);
    }
    // Milliseconds, at the pace of a display.
    double UntilDressed() {
        const double start = Now();
        frames.Until([&] { return figure->IsDressed(); });
        return Now() - start;
    }

    ScriptedPlayer player{{.isFast = true}, true};
    Frames frames{player.GetGame()};
    Handle<CustomiseCharacterPanel> panel;
    Handle<FittingStage> stage;
    Handle<CosmeticCharacterController> figure;
};

enum Doing { kOnTheMap, kDragging, kTurning };  // the first is the reference

void DressingFrame(benchmark::State& state) {
    Salon salon;
    if (state.range(0) != kOnTheMap) {
        salon.Open();
        salon.player.Wait(1);
    }
    float share = 0;
    for (auto _ : state) {
        share = std::fmod(share + .037f, 1.f);
        if (state.range(0) == kDragging)
            salon.panel->GetObject().FindByName("_jawSlider")->Find<Slider>()->SetValue(share);
        if (state.range(0) == kTurning) salon.stage->Turntable().rotation = glm::angleAxis(share * 6, Vec3(0, 1, 0));
        salon.frames.Step(ScriptedPlayer::kFrame);
    }
}
BENCHMARK(DressingFrame)
    ->DenseRange(kOnTheMap, kTurning)
    ->Iterations(60)
    ->MeasureProcessCPUTime()
    ->Unit(benchmark::kMillisecond);

void DressingWaits(benchmark::State& state) {
    Salon salon;
    for (auto _ : state) {
        state.counters["map_frame"] = Quantile(std::exchange(salon.frames.wall, {}), .5);
        const std::size_t opened = salon.frames.cpu.size();
        salon.Open();
        state.counters["figure_shown"] = salon.UntilDressed();
        state.counters["first_frame_own_work"] = salon.frames.cpu.at(opened);
        salon.player.Wait(1);
        std::vector<double> waits;
        for (const char* id : {"shirt_blazer", "hair_curls", "pants_cargo", "shoes_boots", "shirt_captain"}) {
            salon.figure->ChangeCosmeticStyle(*Rules().GetDesigns().cosmetics.FindById(id));
            waits.push_back(salon.UntilDressed());
        }
        state.counters["slowest_garment"] = Quantile(waits, 1);
        state.counters["longest_frame"] = Quantile(salon.frames.wall, 1);
    }
}
BENCHMARK(DressingWaits)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
