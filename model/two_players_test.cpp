/*
 * Gives two players the same designs and ids but different numbers, lets both act, and compares
 * what each then sees with a fixed text. They act in turn first, then up to 2000 times each on two
 * threads, so state leaking from one to the other can show up as a changed text.
 */
#include <doctest/doctest.h>

#include <future>

#include "design/config/default_config.h"
#include "design/costs/cost_reward.h"
#include "design/designs.h"
#include "design/formulas/tiers.h"
#include "design/tables/building_design.h"
#include "design/tables/item_design.h"
#include "model/division/tenants.h"
#include "model/testing/test_context.h"
#include "model/user/user_items.h"
#include "model/user/user_side_tables.h"

using namespace game;

namespace {

// All players use the same ids for their stacks, rooms and reservations, so whatever is kept by id would mix them up.
struct Player {
    TestContext context;
    Ref<ZVDivision> room = FromJson<ZVDivision>(R"({"divisionId":"r","buildingDesignId":"shop","boostedModifier":1,
        "buildingItems":[{"userItemId":"s","itemDesignId":"sofa"}]})");
    int64_t number;

    Player(const Designs& designs, int64_t ownNumber) : number(ownNumber) {
        context.designs = designs;  // shares the rows
        context.user = FromJson<ZVUser>(R"({"userItems":{"c":{"userItemId":"c","itemDesignId":"cash","count":100}}})");
        context.research = std::make_shared<ZVUserResearch>();
        context.tenants = std::make_shared<ZVUserTenant>();
        // The room's one stack holds 1 or 2 pieces, so the rents differ: 5 * 1 * 10 = 50 for ann,
        // 5 * 2 * 10 = 100 for bob.
        room->buildingItems.Get()[0]->storedCount = number;
    }
    void Act() {
        // The key stays the same and the last argument asks for replacement, so repeated calls
        // hold back `number` just once: bob stays at 100 - 2 = 98.
        context.user->ReserveClientResource(CurrencyType::Cash, "key", number, ReleaseMode::OnAnyAPIState, true);
        context.research->unlockDesignIds = {"r" + std::to_string(number)};
        context.tenants->FindByTenantDesignId("chef")->happiness = int32_t(number);
        room->CalculateAttributes(context);
    }
    std::string State() const {
        const auto rent = ZVDivisionExtensions::TotalDailyRent(context, {room});
        // The unlock symbol turns into a comparison: "1 > 0" for ann, who has r1, and "0 > 1" for
        // bob, who has r2.
        return context.user->ReplacePredefinedSymbol(context, "cash, unlock(research:r1), happiness(tenant:chef), ") +
               std::to_string(rent->Cash());
    }
};

}  // namespace

TEST_CASE("two players share the designs and nothing else") {
    Designs designs;
    designs.config = std::make_shared<ZVDefaultConfig>();
    designs.items = TableOf<ZVItemDesign>({R"({"itemDesignId":"sofa","comfort":5})"});
    designs.buildings = TableOf<ZVBuildingDesign>({R"({"buildingDesignId":"shop",
        "rentalCalculator":{"rentalObjectDesignId":"cash","rentalString":"comfort*10"}})"});
    designs.Derive();
    Player ann(designs, 1), bob(designs, 2);

    ann.Act();
    bob.Act();
    CHECK(ann.State() == "99, 1 > 0, 1, 50");
    CHECK(bob.State() == "98, 0 > 1, 2, 100");
    // Both players hold a reservation under "key"; this must give back ann's 1 and leave bob's 2
    // held.
    ann.context.user->ReleaseReservedClientResource("key");
    CHECK(ann.context.user->Cash() == 100);
    CHECK(bob.context.user->Cash() == 98);

    // The same at the same time, each on a thread of its own.
    const auto isSteady = [](Player* player, const std::string& state) {
        for (int i = 0; i < 2000; ++i)
            if (player->Act(); player->State() != state) return false;
        return true;
    };
    // The async policy forces a second thread. A deferred call would run only at get(), after
    // ann's loop had ended, and nothing would overlap.
    auto other = std::async(std::launch::async, isSteady, &bob, "98, 0 > 1, 2, 100");
    CHECK(isSteady(&ann, "99, 1 > 0, 1, 50"));
    CHECK(other.get());
}
