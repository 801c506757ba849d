/*
 * Checks how a player's requirement and cost strings are read: names and statements are first
 * replaced by the player's numbers, then the resulting comparison decides. The fixture builds one
 * player and the tables around them from JSON, and its short helpers pass a string to the
 * replacing, judging or paying method. doctest constructs a new fixture for each test case, so
 * changes to the player or the context do not reach the next case. Within a case they add up,
 * which the tests of empty tables and costs rely on.
 */
#include <doctest/doctest.h>

#include "base/json.h"
#include "design/config/default_config.h"
#include "design/costs/cost_reward.h"
#include "design/designs.h"
#include "design/formulas/tiers.h"
#include "design/tables/item_design.h"
#include "model/division/tenants.h"
#include "model/testing/test_context.h"
#include "model/user/user.h"
#include "model/user/user_side_tables.h"
#include "model/user/user_tasks.h"

using namespace game;

namespace {

struct Player {
    TestContext context;
    Ref<ZVUser> user =
        FromJson<ZVUser>(R"({"genderType":2, "dailyBasicRental":70, "dailyResetData":{"dailyInCome":1200},
        "userAbility":{"inventoryCapacity":100}, "spaceOfItemOnTheWay":93,
        "userTasks":[{"taskDesignId":"walk","progressStatus":2}],
        "userItems":{"1":{"itemDesignId":"cash","count":1000}, "2":{"itemDesignId":"gem","count":3},
                     "3":{"itemDesignId":"tradingpoint","count":100}, "4":{"itemDesignId":"xp","count":20},
                     "5":{"itemDesignId":"influence","count":8}, "6":{"itemDesignId":"chair","count":2},
                     "7":{"itemDesignId":"researchpoint","count":6}}})");

    Player() {
        // The context and the fixture share one player, so a test that changes a field of user
        // changes what the context sees.
        context.user = user;
        // The player's daily income of 1200 has reached the tier that starts at 1000, hence the
        // taxrate of 0.25 expected below.
        context.designs.config = FromJson<ZVDefaultConfig>(
            R"({"sqrPerSpace":10,
                "dailyIncomeTaxTiers":[{"startFrom":0,"currentTierRate":0.1},{"startFrom":1000,"currentTierRate":0.25}]})");
        // Two chairs of space 1 and the 93 units on the way leave 5 of the capacity of 100: the
        // availablespace that the cases expect.
        context.designs.items = TableOf<ZVItemDesign>({R"({"itemDesignId":"chair","itemSpace":1})"});
        context.research = FromJson<ZVUserResearch>(R"({"unlockDesignIds":["drone"]})");
        context.purchases = FromJson<ZVUserIapInfo>(R"({"purchasedBundleIds":["starter"]})");
        context.storyline = FromJson<ZVUserStoryline>(R"({"finishedStorylineMissionDesignIds":["m1"]})");
        context.tenants = FromJson<ZVUserTenant>(R"({"tenants":{"t1":{"happiness":60}}})");
    }
    std::string Replaced(std::string_view text) const { return user->ReplacePredefinedSymbol(context, text); }
    bool Meets(std::string_view text) const { return user->IsMeetRequirement(context, text); }
    bool Pays(std::string_view cost) const { return user->HasEnoughResources(context, cost); }
};

}  // namespace

TEST_CASE_FIXTURE(Player, "a requirement gets the player's values, wherever their names stand") {
    // Plain names and ids match in any letter case, and a name without a replacement, such as
    // savings here, stays in the text. status, count and happiness become a bare number for the
    // string to compare. unlock and finished become a whole comparison, "1 > 0" or "0 > 1", so
    // that they can stand alone as a condition.
    const std::pair<const char*, const char*> cases[] = {
        {"Cash>=1 && GEM<2", "1000>=1 && 3<2"},
        {"tradingpoint>=5", "3>=5"},
        {"researchpoint influence savings xp", "6 8 savings xp"},
        {"userlevel dailybasicrental taxrate", "2 70 0.25"},
        {"availablespace>=10", "5>=10"},
        {"gender   == female", "2==2"},
        {"gender==male", "2==1"},
        {"status(task:walk) status(task:sit)", "2 0"},
        {"unlock(research:Drone) && unlock(building:shop)", "1 > 0 && 0 > 1"},
        {"unlock(iap:starter)", "1 > 0"},
        {"count(useritem:chair)>1 && count(useritem:sofa)", "2>1 && 0"},
        {"count(divisionitem:chair) count(tag:x)", "count(divisionitem:chair) count(tag:x)"},
        {"count(useritem:cash)>0", "0>0"},  // by then the name is a number
        {"count(useritem:gemstone)", "0"},
        {"finished(mission:m1) finished(mission:m2)", "1 > 0 0 > 1"},
        {"happiness(tenant:t1)>=50 happiness(tenant:t2)", "60>=50 0"},
    };
    for (const auto& [text, replaced] : cases) CHECK(Replaced(text) == replaced);
}

TEST_CASE_FIXTURE(Player, "each kind of statement fails in its own way") {
    // Except for status, which still yields its number, a bad statement discards the whole text:
    // the leading "1<2 ||" is gone from each later result, so a true alternative cannot rescue it.
    const struct {
        const char *text, *replaced, *report;
    } cases[] = {
        {"status(task:walk:x)>1", "2>1", "Invalid requirement statement in 'status'(status(task:walk:x))"},
        {"1<2 || unlock(iap:a:b)", "0 > 1", "Invalid requirement statement in 'unlock'(iap:a:b)"},
        {"1<2 || unlock(vehicle:car)", " 0 > 1", "Unknown pattern in 'unlock' (vehicle:car)"},
        {"1<2 || count(tag:a:b)", "", "Invalid requirement statement in 'count'(tag:a:b)"},
        {"1<2 || count(other:a)", "", "Not implemented: count(other:a)"},
        {"1<2 || finished(mission:a:b)", "0 > 1", "Invalid requirement statement in 'finished'(mission:a:b)"},
        {"1<2 || finished(story:a)", " 0 > 1", "Unknown pattern in 'mission' (story:a)"},
        {"1<2 || happiness(tenant:a:b)", "", "Invalid requirement statement in 'happiness'(tenant:a:b)"},
        {"1<2 || happiness(dog:a)", "", "Not implemented: happiness(dog:a)"},
    };
    for (const auto& [text, replaced, report] : cases) {
        // The rows share one context, so without this the second row would find two reports.
        context.reports.clear();
        CHECK(Replaced(text) == replaced);
        // REQUIRE ends the test here if there is no report, before the next line indexes the list.
        REQUIRE(context.reports.size() == 1);
        CHECK(context.reports[0].message == report);
    }
}

TEST_CASE_FIXTURE(Player, "a tenant who is asked about becomes known") {
    // The fixture knows only t1. Asking about t2 yields 0 and also adds an entry for it, so
    // reading a requirement can change the tenants table.
    CHECK(Replaced("happiness(tenant:t2)") == "0");
    CHECK(context.tenants->tenants.Find("t2"));
}

TEST_CASE_FIXTURE(Player, "of a name that both have, the player takes the room's value and the room the player's") {
    const auto room = FromJson<ZVDivision>(R"({"spaceOfItemOnTheWay":1})");  // 3 units free; the player has 5
    // The third argument is the other side, and its value goes before that of the object asked: 3
    // from the room here, 5 from the player below.
    CHECK(user->IsMeetRequirement(context, "availablespace==3", room.get()));
    CHECK(room->IsMeetRequirement(context, "availablespace==5", user.get()));
}

TEST_CASE_FIXTURE(Player, "statements of an empty table") {
    context.storyline = nullptr;
    CHECK(Replaced("finished(mission:m1) || userlevel>=1") == "0 > 1 || 2>=1");
    // With no tasks at all, even an unknown kind of status yields 0. The fixture's one task is
    // enough to make such a statement throw, as the next test case shows.
    user->userTasks = {};
    CHECK(Replaced("status(any:thing)") == "0");
    // Without abilities the name becomes empty text, not 0, which leaves a comparison without its
    // left side.
    user->userAbility = nullptr;
    CHECK(Replaced("availablespace>=10") == ">=10");
}

TEST_CASE_FIXTURE(Player, "requirements are met or not, or cannot be read") {
    CHECK(Meets(""));
    CHECK(Meets("userlevel>=2 && gender == female"));
    CHECK_FALSE(Meets("tradingpoint>=5"));
    // Becomes "0 > 1 || 2>=1", so the second half carries it.
    CHECK(Meets("finished(mission:m9) || userlevel>=1"));
    // An unknown kind throws instead of counting as unmet, so callers must be ready for an
    // exception as well as for false.
    CHECK_THROWS(Meets("count(other:x)>0"));
    CHECK_THROWS(Meets("status(other:x)>0"));
    // Validation asks only whether the text can be read: 3>5 is false but well formed, while
    // "gem>" lacks its right side.
    CHECK(user->ValidateRequirementString(context, "gem>5"));
    CHECK_FALSE(user->ValidateRequirementString(context, "gem>"));
}

TEST_CASE_FIXTURE(Player, "costs") {
    CHECK(Pays(""));
    // Both amounts equal what the stacks hold, so the limit itself must pass; 1001 cash is one too
    // many.
    CHECK(Pays("cash=1000&&gem=3"));
    CHECK_FALSE(Pays("Cash=1001"));
    CHECK(Pays("cash>=1000"));  // not ">>="
    // A null cost asks for nothing and is met, like the empty string.
    CHECK(user->HasEnoughResources(context, Ref<CostRewardObject>()));
    auto cost = std::make_shared<CostRewardObject>();
    cost->SetCount("cash", 1000);
    CHECK(user->HasEnoughResources(context, cost));
    cost->SetCount("chair", 2);
    CHECK(user->HasEnoughResources(context, cost));
    cost->SetCount("chair", 3);
    CHECK_FALSE(user->HasEnoughResources(context, cost));
    // SetCount replaces the earlier count. Taking the chairs out leaves the gems, 4 asked and 3
    // held, as the only reason to fail.
    cost->SetCount("chair", 0);
    cost->SetCount("gem", 4);
    CHECK_FALSE(user->HasEnoughResources(context, cost));
}
