// The landlord's lists and badges with 88 rooms, the most that research allows.
#include <benchmark/benchmark.h>
#include <unistd.h>

#include "bench/map_frames.h"
#include "client/frame/feature_manager.h"
#include "client/frame/open_panel.h"
#include "client/map/badges/badges.h"
#include "client/property/quick_list/quick_list_panel.h"
#include "client/property/sample_building.h"
#include "client/property/wishes/tenant_event_controller.h"
#include "client/testing/test_scene.h"

using namespace client;
using namespace engine;

namespace {

constexpr double kFrame = 1. / 60;

struct Landlord : Game {
    Landlord(int floors, bool hasSections = true) : Game({}) {
        std::string plan;
        for (int floor = 0; floor < floors; ++floor) plan += "mmmmmmmm ";
        SampleBuilding tower(plan);
        for (int i = 0; i < floors * 8; ++i)
            tower.Let(i / 8 + 1, i % 8 + 1)->ongoingTenantEventDesignIds.Edit() = {"softerchair"};
        tower.SetCash(0);  // no search ends early
        FeatureManager::UseGridAssetPage = hasSections;
        TestScene::In(screen);
        Step(kFrame);
    }
    ~Landlord() { FeatureManager::UseGridAssetPage = true; }

    void DrawnFrame() {
        Step(kFrame);
        screen.Draw(canvas);
    }
};

// Aim: under 16 ms, up to the quads of its first frame. Arguments: floors of 8 rooms (1 is the reference), sections.
void OpenPortfolio(benchmark::State& state) {
    Landlord game(state.range(0), state.range(1));
    for (auto _ : state) {
        OpenPanel("AssetsMenuPanel");
        game.DrawnFrame();
        state.PauseTiming();
        MenuPanelController::CloseAllMenuPanels(AnimationMode::Instant);
        game.Step(kFrame);
        state.ResumeTiming();
    }
}
BENCHMARK(OpenPortfolio)->ArgsProduct({{1, 11}, {1, 0}})->Unit(benchmark::kMillisecond);

// Aim: under 5 ms.
void ScrollPortfolio(benchmark::State& state) {
    Landlord game(state.range(0), state.range(1));
    const Object& panel = OpenPanel("AssetsMenuPanel")->GetObject();
    for (int frame = 0; frame < 30; ++frame) game.DrawnFrame();
    List& list = *panel.FindInTree<List>().front();
    for (auto _ : state) {
        list.SetPosition(list.NormalPosition() < 1 ? list.Position() + 40 : 0);
        game.DrawnFrame();
    }
    state.counters["quads"] = static_cast<double>(game.canvas.Quads().size());
}
BENCHMARK(ScrollPortfolio)->ArgsProduct({{1, 11}, {1, 0}})->Unit(benchmark::kMillisecond);

// The same in the running game, with its pixels. Aim: under 5 ms; the reference is a frame of the map.
void ScrollPortfolioDrawn(benchmark::State& state) {
    const auto file = std::filesystem::temp_directory_path() / ("landlord" + std::to_string(getpid()) + ".json");
    std::string rooms = "{}";
    for (int i = 1; i < 88; ++i) rooms += R"(, {"tenant": "student", "letHoursAgo": 2})";
    std::ofstream(file) << R"({"name": "Anton", "gender": "male", "tutorialPhase": 25, "rooms": [)" << rooms << "]}";
    ScriptedPlayer player({.player = file, .isFast = true}, true);
    player.Do("arrive on the map\nwait 2");
    std::filesystem::remove(file);
    Game& game = player.GetGame();
    game.painter->drawsFrames = true;
    Frames map{game}, frames{game};
    for (int frame = 0; frame < 30; ++frame) map.Step(kFrame);
    const Object& panel = OpenPanel("AssetsMenuPanel")->GetObject();
    player.Wait(1);
    List& list = *panel.FindInTree<List>().front();
    for (auto _ : state) {
        list.SetPosition(list.NormalPosition() < 1 ? list.Position() + 40 : 0);
        frames.Step(kFrame);
    }
    state.counters["frame_ms"] = Quantile(frames.wall, .5);
    state.counters["reference_ms"] = Quantile(map.wall, .5);
}
BENCHMARK(ScrollPortfolioDrawn)->Iterations(200)->Unit(benchmark::kMillisecond);

// With a check of a wish in each room. Aim: under 1 ms. In the game the types are spread over a few seconds.
void PassOfBadges(benchmark::State& state) {
    Landlord game(state.range(0));
    auto& badges = game.world.Root().AddChild("badges").Add<BadgeController>();
    auto& wishes = game.world.Root().AddChild("wishes").Add<TenantEventController>();
    for (auto _ : state) {
        badges.RefreshBadge(BadgeType::ALL);
        wishes.TimeTick();
    }
}
BENCHMARK(PassOfBadges)->Arg(1)->Arg(11)->Unit(benchmark::kMillisecond);

// Aims: the rows within 100 ms, and no frame over 50 ms while those in sight get their pictures. Times are the main
// thread's own; the reference is the longest frame on the map before.
void OpenQuickList(benchmark::State& state) {
    ScriptedPlayer player({.isFast = true}, true);
    player.Do("arrive on the map\nwait 5");
    Game& game = player.GetGame();
    game.painter->drawsFrames = true;  // as in play, the shaders are there already
    game.painter->renderer.Settle(*game.camera);
    for (auto _ : state) {
        Frames map{game}, frames{game};
        for (int frame = 0; frame < 20; ++frame) map.Step(kFrame);
        const double start = Milliseconds(CLOCK_THREAD_CPUTIME_ID);
        const auto& rows = OpenPanel<AssetQuickListPanel>("AssetQuickListMenuPanel")->ScrollviewController().GetData();
        while (rows.empty()) frames.Step(kFrame);
        state.SetIterationTime((Milliseconds(CLOCK_THREAD_CPUTIME_ID) - start) / 1000);
        state.counters["frames_to_rows"] = static_cast<double>(frames.cpu.size());
        frames.Until([&] { return rows.front()->BuildingImage != nullptr; });  // it is the last to get one
        state.counters["rows"] = static_cast<double>(rows.size());
        state.counters["pictures"] = static_cast<double>(
            std::ranges::count_if(rows, [](const QuickListEntry& row) { return row->BuildingImage != nullptr; }));
        state.counters["longest_ms"] = Quantile(frames.cpu, 1);
        state.counters["reference_ms"] = Quantile(map.cpu, 1);
    }
}
BENCHMARK(OpenQuickList)->UseManualTime()->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
