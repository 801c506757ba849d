// 1,000 furnished rooms, and the applicants for one of them.
#include <benchmark/benchmark.h>

#include "design/config/default_config.h"
#include "design/costs/cost_reward.h"
#include "design/tables/building_design.h"
#include "design/tables/item_design.h"
#include "design/tables/tenant_design.h"
#include "model/division/division.h"
#include "model/testing/test_context.h"
#include "model/user/user.h"
#include "model/user/user_items.h"

using namespace game;

namespace {

struct Town {
    TestContext context;
    std::vector<Ref<ZVDivision>> rooms;

    Town() {
        context.user = std::make_shared<ZVUser>();
        context.designs.config =
            FromJson<ZVDefaultConfig>(R"({"sqrPerSpace":10,"tenantSetting":{"tenantCountPerApplicantQuery":20}})");
        context.designs.buildings = TableOf<ZVBuildingDesign>({R"json({"buildingDesignId":"house3","level":3,
            "maxSubLevel":9,"tags":["house"],"rentHoldingCapacityInSeconds":28800,
            "rentalCalculator":{"rentalObjectDesignId":"cash","baseRentalPerSqm":12,"rentalString":
            "baserentalpersqm*sqm*(1+divisionsublevel*0.05)*(1+min(comfort+luxury,totalspace*5)/(totalspace*10))"}})json"});
        Dict<ZVItemDesign> items = Empty;
        for (int i = 0; i < 60; ++i) {
            auto item = std::make_shared<ZVItemDesign>();
            item->itemDesignId = "furniture" + std::to_string(i);
            item->itemSpace = 1 + i % 3;
            item->comfort = i;
            item->luxury = 60 - i;
            item->technology = i % 7;
            items.Edit()[item->itemDesignId.str()] = item;
        }
        context.designs.items = DesignTable<ZVItemDesign>(items);
        context.designs.Derive();
        for (int i = 0; i < 1000; ++i) rooms.push_back(Furnished(i));
    }

    static Ref<ZVDivision> Furnished(int number) {
        auto room = FromJson<ZVDivision>(R"({"buildingDesignId":"house3","boostedModifier":1.1,"divisionSubLevel":4,
            "divisionSize":{"length":12,"width":20},"roomCard":{"floor":2,"roomNumber":1},"placeTotalFloorCount":5,
            "tenantDesignId":"chef"})");
        for (int i = 0; i < 8; ++i) {
            auto item = std::make_shared<ZVUserItem>();
            item->itemDesignId = "furniture" + std::to_string((number + i * 7) % 60);
            item->storedCount = 1 + i % 2;
            room->buildingItems.Edit().push_back(item);
        }
        return room;
    }
};

void RentAndAttributes(benchmark::State& state) {
    const Town town;
    for (auto _ : state) {
        for (const auto& room : town.rooms) room->CalculateAttributes(town.context);
        benchmark::DoNotOptimize(ZVDivisionExtensions::TotalDailyRent(town.context, town.rooms));
    }
}
BENCHMARK(RentAndAttributes)->Unit(benchmark::kMicrosecond);

void TwentyApplicants(benchmark::State& state) {
    const Town town;
    ZVDivision::TenantDesigns designs;
    for (int i = 0; i < 100; ++i) {
        auto design = std::make_shared<ZVTenantDesign>();
        design->tenantDesignId = "tenant" + std::to_string(i);
        design->randomWeight = 1 + i % 40;
        design->divisionRequirementString = i % 3 ? "comfort>=totalspace*1.5 && divisionsublevel>=2" : "floor>=5";
        designs.push_back(design);
    }
    int32_t seed = 0;
    for (auto _ : state)
        benchmark::DoNotOptimize(town.rooms[0]->GenerateNewNpcApplicants(town.context, ++seed, {"tenant1"}, designs));
}
BENCHMARK(TwentyApplicants)->Unit(benchmark::kMicrosecond);

}  // namespace
