// What the head-up display and a long list cost a frame, without drawing, beside a frame with nothing on the screen.
#include <benchmark/benchmark.h>

#include <numeric>

#include "client/app/game.h"
#include "client/frame/lists/enhanced_scroll_panel.h"
#include "client/map/hud/rent_totals.h"
#include "client/net/data_controller.h"
#include "client/property/sample_building.h"

using namespace client;

namespace {

constexpr double kFrame = 1.0 / 60;

// The reference for FrameWithHud: the same step with one house and no interface.
void FrameWithoutHud(benchmark::State& state) {
    Game game({});
    SampleBuilding house("m");
    for (auto _ : state) game.Step(kFrame);
}
BENCHMARK(FrameWithoutHud)->Unit(benchmark::kMicrosecond);

// 200 let rooms.
std::unique_ptr<SampleBuilding> MakeTower() {
    // 25 floors of eight "m", each ended by a space, make the 200 rooms.
    std::string plan;
    for (int floor = 0; floor < 25; ++floor) plan += "mmmmmmmm ";
    auto tower = std::make_unique<SampleBuilding>(plan);
    // Floors and rooms count from 1: i = 0 lets floor 1, room 1, and i = 199 lets floor 25, room
    // 8.
    for (int i = 0; i < 200; ++i) tower->Let(i / 8 + 1, i % 8 + 1);
    return tower;
}

void FrameWithHud(benchmark::State& state) {
    Game game({});
    // Made after the game and so destroyed before it. It has to be kept for the whole run, since
    // letting go of the pointer destroys the building.
    const auto tower = MakeTower();
    game.templates.Create("MainSceneUI", game.screen.Root());
    for (auto _ : state) game.Step(kFrame);
}
BENCHMARK(FrameWithHud)->Unit(benchmark::kMicrosecond);

// Every five seconds, spread over some frames.
void SumOfTheRent(benchmark::State& state) {
    Game game({});
    const auto tower = MakeTower();
    for (auto _ : state) {
        // New in each iteration, or the sums would pile up. All divisions are added at once here,
        // so this is the whole cost and not the share of one frame.
        RentTotals totals;
        totals.Add(*DataController::Instance(), DataController::Instance()->CurrentUserDivisions());
        benchmark::DoNotOptimize(totals.waiting);
    }
}
BENCHMARK(SumOfTheRent)->Unit(benchmark::kMicrosecond);

// Writes the number of its row into the label it sits in. A cell shows whatever row `cellData`
// holds at the moment of UpdateUI.
class NumberCell : public EnhancedScrollCellController<int> {
public:
    void UpdateUI() override { GetObject().Find<engine::Label>()->SetText(std::to_string(cellData->modelData)); }
};

// Time and the number of cells must not grow with the rows.
void FrameOfScrollingList(benchmark::State& state) {
    using Numbers = EnhancedScrollPanelController<int>;
    Game game({});
    // The types have to be known before Create builds the templates that name them. The cell is
    // attached to the label around it, while the panel is an element of its own.
    game.templates.Attach<NumberCell>("NumberCell");
    game.templates.Register<Numbers>("Numbers");
    game.templates.Define("Row", R"(<Label height="40"><NumberCell/></Label>)");
    game.templates.Define("Numbers", R"(<Numbers cellTemplate="Row"><List name="scroller"/></Numbers>)");
    auto& list = *game.templates.Create("Numbers", game.screen.Root())->Find<Numbers>();
    std::vector<int> rows(state.range(0));
    std::iota(rows.begin(), rows.end(), 0);
    list.ReloadCells(rows);
    for (auto _ : state) {
        // Rows are 40 high and the list moves on by 25 a frame, so a new row comes in after every
        // second frame at the latest. At the end it starts again from the top: 100 rows are 4,000
        // high and are through in at most 160 frames.
        list.scroller->SetPosition(list.scroller->NormalPosition() < 1 ? list.scroller->Position() + 25 : 0);
        game.Step(kFrame);
    }
    // Should be the same for 100 and for 100,000 rows, as only the rows in sight need a cell.
    state.counters["cells"] = static_cast<double>(list.scroller->GetObject().Children().size());
}
BENCHMARK(FrameOfScrollingList)->Arg(100)->Arg(100'000)->Unit(benchmark::kMicrosecond);

}  // namespace
