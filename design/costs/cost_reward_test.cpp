/*
 * Checks the arithmetic of CostRewardObject and the reading of cost and reward strings. The first
 * cases build objects by hand or from JSON and cover merging, scaling, subtracting and what item
 * designs add. The later ones read strings through a TestContext, which collects the reports, and
 * compare items, messages or whole objects as JSON. Items and Listed turn short lists into objects
 * and back into text, so that order and repeated ids show in the expected values.
 */
#include "design/costs/cost_reward.h"

#include <doctest/doctest.h>

#include "design/config/default_config.h"
#include "design/costs/cost_reward_string.h"
#include "design/names/vocabulary.h"
#include "design/tables/item_design.h"
#include "design/tables/tenant_design.h"
#include "model/division/tenants.h"
#include "model/testing/test_context.h"
#include "model/user/user_ability.h"
#include "model/user/user_items.h"

using namespace game;

namespace {

// Ids may repeat, and each pair stays an entry of its own. An empty list never calls Edit, so
// allItems stays as a new object has it.
Ref<CostRewardObject> Items(std::initializer_list<std::pair<const char*, int64_t>> items) {
    auto object = std::make_shared<CostRewardObject>();
    for (const auto& [id, count] : items)
        object->allItems.Edit().push_back(std::make_shared<CostRewardItem>(id, count));
    return object;
}

// "cash 7, gem 1"
std::string Listed(const List<CostRewardItem>& items) {
    std::string text;
    for (const auto& item : items)
        text += (text.empty() ? "" : ", ") + item->itemDesignId.str() + ' ' + std::to_string(item->count);
    return text;
}
std::string Listed(const Ref<CostRewardObject>& object) { return Listed(object->allItems); }

Ref<CostRewardObject> Read(const TestContext& context, std::string_view text) {
    return CostRewardStringHelper::ExtractFromString(context, text);
}

}  // namespace

TEST_CASE("merging adds to the first of an id, and shares nothing") {
    const auto five = Items({{"cash", 5}}), held = Items({{"cash", 2}, {"gem", 1}, {"cash", 9}}), fresh = Items({});
    held->Merge(*five);
    CHECK(Listed(held) == "cash 7, gem 1, cash 9");
    // With no items of its own, fresh takes over the list as it stands, both cash entries
    // included.
    fresh->Merge(*held);
    CHECK(Listed(fresh) == "cash 7, gem 1, cash 9");
    fresh->SetCount("cash", 50);
    // Only the first entry was set, so 50 + 9; held still has 7 + 9, which shows that the entries
    // were copied.
    CHECK(fresh->Cash() == 59);
    CHECK(held->Cash() == 16);
}

TEST_CASE("merging what cannot be counted") {
    const auto first = FromJson<CostRewardObject>(R"({"unlockedResearchDesignIds":["a","b"],
        "userAbilityDelta":{"inventoryCapacity":2}})");
    const auto second =
        FromJson<CostRewardObject>(R"({"unlockedResearchDesignIds":["b","c","c"],"spiritDesignIds":["s","s"],
        "userAbilityDelta":{"inventoryCapacity":3,"buildingCapacity":1,"droneBatteryCapacity":4,"bankInterestRatePerDay":1},
        "tenantHappinessRewards":[{"tenantDesignId":"t","happiness":1},{"tenantDesignId":"t","happiness":2}]})");
    first->Merge(*second);
    // The research list takes only the ids it lacks, while the absent spirit list takes both. Of
    // the abilities, inventory adds up to 2 + 3 = 5 and building to 1; battery and interest are
    // left out.
    CHECK(ToJson(*first) == ToJson(*FromJson<CostRewardObject>(R"({"unlockedResearchDesignIds":["a","b","c"],
        "spiritDesignIds":["s","s"],"userAbilityDelta":{"inventoryCapacity":5,"buildingCapacity":1},
        "tenantHappinessRewards":[{"tenantDesignId":"t","happiness":1},{"tenantDesignId":"t","happiness":2}]})")));
    // Now the tenant is there already, so both changes go to its first entry, 1 + 1 + 2 = 4, and
    // the second stays 2. Times -1.3 these are -5.2 and -2.6, cut to -5 and -2.
    first->Merge(*second);
    first->MultiplyHappiness(-1.3);  // 4 and 2, each cut towards 0
    CHECK(first->Happiness() == -7);
    CHECK(second->Happiness() == 3);
}

TEST_CASE("arithmetic keeps items only, each id once") {
    const auto two = Items({{"cash", 10}, {"cash", 5}});
    two->userAbilityDelta = std::make_shared<ZVUserAbility>();
    // The two entries become 15 first: 7.5 is cut to 7, -7.5 to -7 and 3.75 to 3, towards 0 each
    // time.
    CHECK(Listed(Multiply(two, 0.5)) == "cash 7");
    CHECK(Listed(Multiply(two, -0.5)) == "cash -7");
    CHECK(Listed(Divide(two, 4)) == "cash 3");
    CHECK_FALSE(Multiply(two, 2)->userAbilityDelta);
    // A factor this close to 1 counts as 1 and gives back the same object, not a copy, so a change
    // to the result would change the original.
    CHECK(Multiply(two, 1.00000001) == two);
    CHECK(Divide(two, 1) == two);
    CHECK(Listed(Subtract(Items({{"cash", 3}}), Items({{"cash", 5}, {"gem", 2}}))) == "cash -2");
    CHECK(Subtract(two, Items({})) == two);
    CHECK_FALSE(Subtract(nullptr, two)->HasItems());

    const List<ZVUserItem> owned{FromJson<ZVUserItem>(R"({"itemDesignId":"cash","count":50})"), nullptr,
                                 FromJson<ZVUserItem>(R"({"itemDesignId":"gem","count":9})")};
    owned.Get()[0]->reserved = 10;
    // Reserved pieces do not pay: 100 - (50 - 10) = 60. The 9 gems cover the 5, so gem drops out,
    // and the null entry is passed over.
    CHECK(Listed(Subtract(Items({{"cash", 100}, {"gem", 5}, {"sofa", 1}}), owned)) == "cash 60, sofa 1");
}

TEST_CASE("what the items' designs say, also with a hole in the list") {
    TestContext context;
    context.designs.items =
        TableOf<ZVItemDesign>({R"({"itemDesignId":"gem","itemName":"Gem","storeCashPrice":100})",
                               R"({"itemDesignId":"sofa","itemName":"Sofa","itemSpace":2,"storeCashPrice":7})"});
    const auto reward = Items({{"gem", 1}, {"sofa", 3}, {"gem", 3}});
    reward->allItems.Edit().push_back(nullptr);
    CHECK(reward->ToString(context) == "1 Gem, 3 Sofa, 3 Gems");
    CHECK(reward->Spaces(context) == 2);
    // 1 * 100 + 3 * 7 + 3 * 100: unlike Spaces, Value counts every piece.
    CHECK(reward->Value(context) == 421);
    CHECK(Listed(reward->ItemRewards()) == "sofa 3");
    CHECK(Listed(Multiply(reward, 2)) == "gem 8, sofa 6");
    CHECK(Listed(reward->RemoveItemsThatTakeSpace(context)) == "sofa 3");
    // Listed reads through each entry, so the null has to be gone by now as well.
    CHECK(Listed(reward) == "gem 1, gem 3");
    CHECK(CostRewardItem(CurrencyType::TradingPoint, 5).itemDesignId.IsAbsent());
}

TEST_CASE("strings give the server's items, and its complaints") {
    const struct {
        std::string text, items, report;
    } cases[] = {
        {"", ""},
        {" CASH = 10 ", "cash 10"},
        {"cash=-2.5", "cash -3"},
        {"cash=5000000000", "cash 2147483647"},
        {"xp=10&&xp=5", "xp 15"},
        {"gem = max (1, 2)", "gem 2"},  // blanks go before the formula is read
        {"count(useritem:bike)", "bike 1"},
        {"unlock(useritem:bike)\t=2.9 && finished(cash:any)=4", "bike 2, cash 4"},
        {"count(useritem:counter)", "er 1"},  // the keyword goes wherever it stands
        {"savings=10&&xp=1", "xp 1", "Unknown cost reward string type savings"},
        {"cash=1&&Nothing here", "cash 1", "Invalid cost/reward sub-statement in (Nothing here)"},
        {"cash=1=2", "cash 1", "Invalid requirement string cash=1=2"},
        {"Cash=2*-3", "cash 0", "Invalid value for Cash=2*-3(Reached unexpected end within the parsing tree)"},
        {"count(useritem:a)=1=2", "a 0", "Invalid value for count(useritem:a)=1=2"},
        {"count(useritem:a:b)", "a 1", "Invalid cost/reward sub-statement in 'count'(count(useritem:a:b))"},
        {"count(bike)", "", "Invalid cost/reward sub-statement in 'count'(count(bike))"},
        {"userlevel=3", "", "The method or operation is not implemented."},
        {std::string(2002, '&'), "", "Too many cost/reward statements"},
    };
    for (const auto& [text, items, report] : cases) {
        CAPTURE(text);
        const TestContext context;
        const auto reward = Read(context, text);
        CHECK_FALSE(reward->allItems.IsAbsent());
        CHECK(Listed(reward) == items);
        // The comparison is with 0 or 1, so exactly one report may come where one is expected.
        // REQUIRE ends the case on a mismatch, before reports[0] is read from an empty list.
        REQUIRE(context.reports.size() == !report.empty());
        if (!report.empty()) CHECK(context.reports[0].message == report);
    }
}

TEST_CASE("strings unlock and change abilities") {
    // Merge takes the first ability change whole and then adds only inventory and building
    // capacity, so the interest in the second text does not show, while alone, in the third, it is
    // kept.
    const std::pair<std::string, const char*> cases[] = {
        {"unlock(research:r)&&unlock(building:b)&&unlock(cosmetic:c)=0&&finished(mission:m)&&count(spirit:s)",
         R"({"unlockedResearchDesignIds":["r"],"unlockedBuildingDesignIds":["b"],"unlockedCosmeticDesignIds":["c"],
             "finishedStoryLineMissionDesignIds":["m"],"spiritDesignIds":["s"],"allItems":[]})"},
        {"dronebatterycapacity=2.7&&inventorycapacity=3&&setbankinterest=0.5",
         R"({"allItems":[],"userAbilityDelta":{"droneBatteryCapacity":2,"inventoryCapacity":3}})"},
        {"setbankinterest=0.5", R"({"allItems":[],"userAbilityDelta":{"bankInterestRatePerDay":0.5}})"},
        {"count(tenantdurationmodifier:x)=1e12",
         R"({"allItems":[],"userAbilityDelta":{"tenantDurationModifier":2147483647}})"},
    };
    for (const auto& [text, json] : cases)
        CHECK(ToJson(*Read(TestContext(), text)) == ToJson(*FromJson<CostRewardObject>(json)));
}

TEST_CASE("player, room and tenant put their values into a string") {
    TestContext context;
    context.user = FromJson<ZVUser>(R"({"dailyBasicRental":70})");
    const auto room = FromJson<ZVDivision>(R"({"roomCard":{"floor":3},"improvementBenefits":{"4":0.5}})");
    const auto tenant = FromJson<ZVSingleUserTenant>(R"({"tenantDesignId":"t1"})");
    const std::string text = "cash=dailybasicrental+floor*100&&happiness(tenant:#general#)=4";

    const auto ofRoom = CostRewardStringHelper::ExtractFromString(context, text, *room);
    // 70 + 3 * 100.
    CHECK(ofRoom->Cash() == 370);
    CHECK(ofRoom->Happiness() == 6);
    const auto ofTenant = CostRewardStringHelper::ExtractFromString(
        context, "cash=1+dailybasicrental&&happiness(tenant:#general#)=4", *tenant, *room);
    // Read without a player, so dailybasicrental counts as 0 and is not reported.
    CHECK(ofTenant->Cash() == 1);
    CHECK(ofTenant->tenantHappinessRewards.Get()[0]->tenantDesignId == "t1");
    CHECK(ofTenant->Happiness() == 6);
    CHECK(context.reports.empty());
}

TEST_CASE("strings made of strings") {
    CHECK(ExpressionStringHelper::CostStringToRequirementString("cash=10&&count(useritem:bike)=2&&xp>=3&&gem<=1") ==
          "cash>=10&&count(useritem:bike)>=2&&xp>=3&&gem<>=1");
    const auto tenant =
        FromJson<ZVTenantDesign>(R"({"additionalRewards":[{"rewardString":"xp=1"},{},{"rewardString":"gem=2"}]})");
    // The entry without a string leaves no empty " && " behind.
    CHECK(ZVExtensions::CollateCostRewardStrings(tenant->additionalRewards) == "xp=1 && gem=2");
}
