// The inventory, the collection book and the box's overlay, with far more designs than the game has.
#include <benchmark/benchmark.h>

#include "api/account/general_service.h"
#include "bench/map_frames.h"
#include "client/cells/items/inventory_list.h"
#include "client/cells/items/sample_items.h"
#include "client/economy/inventory/profile_inventory_tab.h"
#include "client/frame/feature_manager.h"
#include "client/frame/hierarchy_controller.h"
#include "client/net/sample_data.h"
#include "design/costs/cost_reward.h"
#include "design/designs.h"
#include "design/tables/item_design.h"

using namespace client;
using namespace engine;

namespace {

constexpr double kFrame = 1.0 / 60;

// A thousand more designs, copies of those of the inventory, and a stack each of the first ones.
struct Hoard {
    Game game{{}};

    explicit Hoard(int64_t stacks) {
        DataController& data = UseSampleData();
        const auto models =
            data.GetDesigns().items.FindAll([](const auto& one) { return one.ShouldShowInInventory(); });
        const auto designs = base::FromJson<game::LoadDesignsResponse>(SampleDesignsJson());
        for (std::size_t i = 0; i < 1000; ++i) {
            const auto copy = base::Clone(*models[i % models.size()]);
            copy->itemDesignId = "copy" + std::to_string(i);
            designs->itemDesigns.Edit()[copy->itemDesignId.str()] = copy;
        }
        data.LoadDesigns(*designs);
        for (int i = 0; i < stacks; ++i) SampleItem("copy" + std::to_string(i), i + 1);
        FeatureManager::EnableCollectionPage = true;
        indicator = Make("UpdatingIndicator").Find<UpdatingIndicator>();
        game.Step(kFrame);
    }
    Object& Make(const std::string& name) { return *game.templates.Create(name, game.screen.Root()); }
    ProfileInventoryTab& OpenInventory() {
        auto& tab = *Make("ProfileInventoryTab").Find<ProfileInventoryTab>();
        tab.UpdateUI(*indicator);
        game.Step(kFrame);
        return tab;
    }

    Handle<UpdatingIndicator> indicator;
};

// Up to its first frame, without drawing. Aim: 16 ms for 320 stacks, 50 ms the first time; 20 are the reference.
void InventoryOpens(benchmark::State& state) {
    Hoard hoard(state.range(0));
    const double start = Now();
    hoard.OpenInventory().GetObject().Destroy();
    state.counters["first_ms"] = Now() - start;
    for (auto _ : state) hoard.OpenInventory().GetObject().Destroy();
}
BENCHMARK(InventoryOpens)->Arg(20)->Arg(320)->Unit(benchmark::kMillisecond);

// Aim: 5 ms. The argument is the points that it moves in a frame.
void InventoryFlicked(benchmark::State& state) {
    Hoard hoard(320);
    List& list = *hoard.OpenInventory().GetObject().FindInTree<List>().front();
    for (auto _ : state) {
        list.SetPosition(list.NormalPosition() < 1 ? list.Position() + static_cast<double>(state.range(0)) : 0);
        hoard.game.Step(kFrame);
    }
}
BENCHMARK(InventoryFlicked)->Arg(0)->Arg(60)->Unit(benchmark::kMillisecond);

// The player's record has changed, but no stack. Aim: 1 ms.
void InventoryRefreshed(benchmark::State& state) {
    Hoard hoard(state.range(0));
    ProfileInventoryTab& tab = hoard.OpenInventory();
    for (auto _ : state) tab.UpdateUI(*hoard.indicator);
}
BENCHMARK(InventoryRefreshed)->Arg(20)->Arg(320)->Unit(benchmark::kMillisecond);

// With its page of items. Aim: 50 ms; InventoryOpens is the reference.
void CollectionOpens(benchmark::State& state) {
    Hoard hoard(0);
    for (auto _ : state) {
        Object& book = hoard.Make("CollectionPanel");
        hoard.game.Step(kFrame);
        book.Destroy();
    }
}
BENCHMARK(CollectionOpens)->Unit(benchmark::kMillisecond);

// Drawn frames of the city alone, and under the overlay with a token and with a model. Aim: 16 ms.
void BoxOverlayFrame(benchmark::State& state) {
    ScriptedPlayer player({.isFast = true}, true);
    player.Do("arrive on the map\nstop the sun at 12\nwait 2");
    Game& game = player.GetGame();
    game.painter->renderer.Settle(*game.camera);
    const auto measure = [&](const char* name, const std::string& item) {
        if (!item.empty())
            MainSceneController::instance->ShowOpenGiftBoxAnimation({std::make_shared<game::CostRewardItem>(item, 1)},
                                                                    {});
        player.Wait(2);
        Frames frames{game};
        game.painter->drawsFrames = true;
        for (int i = 0; i < 60; ++i) frames.Step(kFrame);
        game.painter->drawsFrames = false;
        state.counters[name] = Quantile(frames.wall, .5);
        HierarchyController::RemoveTopHierarchyElement();
    };
    for (auto _ : state) {
        measure("city_ms", "");
        measure("token_ms", "sofa");
        measure("model_ms", "citycar");
    }
}
BENCHMARK(BoxOverlayFrame)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
