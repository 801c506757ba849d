// What a frame costs before anything is drawn. Each has a reference: the least that the same work could cost.
#include <benchmark/benchmark.h>

#include "engine/app.h"
#include "engine/ui/scrolling/list.h"
#include "engine/ui/widgets.h"

using namespace engine;

namespace {

constexpr double kFrame = 1. / 60;
constexpr int kObjects = 10'000, kRows = 10'000, kLines = 100;  // a line has three widgets

class Rising : public Component {
public:
    void OnUpdate(const Frame& frame) override { GetObject().position.y += static_cast<float>(frame.delta); }
};

// Aim: under 50 µs.
void FrameOf10000Hooks(benchmark::State& state) {
    World world;
    for (int i = 0; i < kObjects; ++i) world.Root().AddChild("coin").Add<Rising>();
    world.Step(kFrame);
    for (auto _ : state) world.Step(kFrame);
}
BENCHMARK(FrameOf10000Hooks)->Unit(benchmark::kMicrosecond);

void Reference_10000PlainCallbacks(benchmark::State& state) {
    std::vector<std::unique_ptr<Vec3>> positions;
    std::vector<std::function<void(double)>> hooks;
    for (int i = 0; i < kObjects; ++i)
        hooks.push_back(
            [position = positions.emplace_back(new Vec3).get()](double delta) { position->y += float(delta); });
    for (auto _ : state) {
        for (const auto& hook : hooks) hook(kFrame);
        benchmark::ClobberMemory();
    }
}
BENCHMARK(Reference_10000PlainCallbacks)->Unit(benchmark::kMicrosecond);

struct Interface : App {
    Interface() : App({}) {
        templates.Define("Line",
                         R"(<Row height="6"><Image picture="home" width="6"/><Label grow="1">12 Harbour Street</Label>
                                    <Button kind="buy" width="80">18.5k</Button></Row>)");
        templates.Define("Lines", "<Column/>");
        templates.Define("Cell", R"(<Row look="card" height="60" padding="12"><Image picture="🏠" width="36"/>
                                    <Label name="title" grow="1"/><Button kind="collect" width="90">Collect</Button></Row>)");
        templates.Define("Rows", R"(<List cell="Cell" gap="10"/>)");
    }
    // All of a frame up to the list of quads that the graphics chip gets.
    void Frame(Input input = {}) {
        Step(kFrame, std::move(input));
        screen.Draw(canvas);
        canvas.TakeUploads();
    }
    Object& ShowLines() {
        Object& column = *templates.Create("Lines", screen.Root());
        for (int i = 0; i < kLines; ++i) templates.Create("Line", column);
        Frame();
        return column;
    }
};

// Aim: under 200 µs.
void UnchangedScreenOf300Widgets(benchmark::State& state) {
    Interface interface;
    interface.ShowLines();
    for (auto _ : state) interface.Frame();
    state.counters["quads"] = static_cast<double>(interface.canvas.Quads().size());
}
BENCHMARK(UnchangedScreenOf300Widgets)->Unit(benchmark::kMicrosecond);

void Reference_CopyItsQuads(benchmark::State& state) {
    Interface interface;
    interface.ShowLines();
    std::vector<Canvas::Quad> copy;
    for (auto _ : state) {
        copy = interface.canvas.Quads();
        benchmark::DoNotOptimize(copy.data());
    }
}
BENCHMARK(Reference_CopyItsQuads)->Unit(benchmark::kMicrosecond);

// Aim: under 1 ms. A flick each second, ten of them down and ten up. The reference is the same with 100 rows.
void FlickedList(benchmark::State& state) {
    Interface interface;
    List& list = *interface.templates.Create("Rows", interface.screen.Root())->Find<List>();
    interface.Frame();
    std::int64_t filled = 0, frame = 0;
    list.Show(static_cast<int>(state.range(0)), [&](Object& cell, int row) {
        cell.FindByName("title")->Find<Label>()->SetText(std::to_string(row) + " Harbour Street");
        ++filled;
    });
    for (auto _ : state) {
        const int step = frame % 60, way = frame++ / 600 % 2 ? -1 : 1;
        const auto phase = step == 0 ? Touch::Phase::Began : step < 6 ? Touch::Phase::Moved : Touch::Phase::Ended;
        Input input;
        if (step <= 6) input.touches = {{1, phase, 100, float(640 + way * (std::min(step, 5) * 200 - 500))}};
        interface.Frame(std::move(input));
    }
    state.counters["rows a frame"] = static_cast<double>(filled) / static_cast<double>(frame);
}
BENCHMARK(FlickedList)->Arg(kRows)->Unit(benchmark::kMicrosecond);
BENCHMARK(FlickedList)->Name("Reference_FlickedList")->Arg(100)->Unit(benchmark::kMicrosecond);

}  // namespace
