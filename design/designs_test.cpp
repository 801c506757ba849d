// What follows from the rows of the design tables.
#include "design/designs.h"

#include <doctest/doctest.h>

#include <thread>

#include "base/folders.h"
#include "design/config/default_config.h"
#include "design/costs/cost_reward_string.h"
#include "design/formulas/building_factors.h"
#include "design/formulas/formulas.h"
#include "design/tables/building_design.h"
#include "design/tables/calendar_news.h"
#include "design/tables/cosmetic_design.h"
#include "design/tables/improvement_design.h"
#include "design/tables/item_design.h"
#include "design/tables/research_design.h"
#include "design/tables/sales.h"
#include "design/tables/spirit_design.h"
#include "design/tables/task_design.h"
#include "design/tables/tenant_design.h"
#include "design/tables/uber_job_design.h"
#include "model/testing/test_context.h"
#include "model/user/user_side_tables.h"

using namespace game;
using namespace std::chrono;

namespace {

constexpr UtcTime noon = sys_days(2024y / May / 10) + 12h;

// With blanks between.
template <class Records> std::string Ids(const Records& records) {
    std::string ids;
    for (const auto& record : records) (ids += ids.empty() ? "" : " ") += record->ModelId();
    return ids;
}

struct Tables {
    TestContext context;
    Designs& designs = context.designs;

    Tables() {
        context.now = noon;
        context.user = FromJson<ZVUser>(R"({"genderType":2})");
        designs.config = std::make_shared<ZVDefaultConfig>();
    }
};

}  // namespace

TEST_CASE("a new set replaces all that was derived from the old one, which stays whole for those who hold it") {
    const auto load = [](const std::string& item, const std::string& rent) {
        return ReadDesigns(R"({"defaultConfig":{"inAppSale":{"vipDailySpiritDesignId":"glow"}},
            "spiritDesigns":{"glow":{"spiritDesignName":")" +
                               item + R"("}},
            "itemDesigns":{"i":{"itemDesignId":")" +
                               item + R"(","tags":["forrobtruck"],"combineFormula":"cash=1"}},
            "improvementDesigns":{"tap":{"improvementName":")" +
                               item + R"("}},
            "tenantEventDesigns":{"e":{"tenantEventDesignId":")" +
                               item + R"(","tags":["general"]}},
            "buildingDesigns":{"vacant":{"buildingDesignId":"vacant","availableImprovementDesignIds":["tap"],
                "rentalCalculator":{"rentalObjectDesignId":"cash","rentalString":")" +
                               rent + R"("}}}})",
                           [](const RuleError& error) { FAIL_CHECK(error.message); });
    };
    const auto old = load("old", "3"), fresh = load("new", "4");
    TestContext context;
    const auto room = FromJson<ZVDivision>(R"({"boostedModifier":1})");
    for (const auto& [set, name, rent] : {std::tuple{old, "old", 3}, {fresh, "new", 4}, {old, "old", 3}}) {
        context.designs = *set;
        const auto vacant = ZVBuildingDesign::DefaultBuildingDesign(context);
        Ref<CostRewardObject> reward;
        CHECK(Formulas::DailyRentalValueOf(context, *room, vacant.get(), reward, 1) == rent);
        CHECK(vacant->AvailableImprovementDesigns(context).begin()->second->improvementName == name);
        CHECK(Ids(ZVItemDesign::ForRobTruckItemDesigns(context)) == name);
        CHECK(Ids(ZVTenantDesign().GetAllPossibleEventDesigns(context)) == name);
        CHECK(ZVItemDesign::GetFormulasThatConsumeItemDesign(context, "cash").at(0)->targetItemDesignId == name);
        CHECK(ZVSpiritDesign::VipDailySpiritDesign(context)->spiritDesignName == name);
    }
}

TEST_CASE("a set with holes is refused") {
    for (const char* json :
         {"{}", R"({"defaultConfig":{"stampDutyRates":[null]}})", R"({"defaultConfig":{},"itemDesigns":{"a":null}})",
          R"({"defaultConfig":{},"tenantDesigns":{"a":{"additionalRewards":[null]}}})"})
        CHECK_THROWS_AS(ReadDesigns(json, [](const RuleError&) {}), JsonError);
}

TEST_CASE("two players on one set of designs do not disturb each other, even at the same time") {
    const auto designs = ReadDesigns(ReadDesignFolder(ContentFolder() / "design", noon), [](const RuleError&) {});
    const auto play = [&](int32_t wealth) {
        TestContext context;
        context.designs = *designs;
        context.now = noon + minutes(wealth);
        context.user =
            FromJson<ZVUser>(R"({"userItems":{"x":{"itemDesignId":"xp","count":)" + std::to_string(wealth * 9) + "}}}");
        context.user->dailyBasicRental = wealth * 1000;
        const auto room =
            FromJson<ZVDivision>(R"({"buildingDesignId":"apartment1","tenantDesignId":"cat","boostedModifier":1,
            "placeSize":{"width":20,"length":10,"height":5},"placeDivisionPerFloor":1,"roomCard":{"floor":1},
            "lastCollectionDate":"2024-05-10T12:00:00.000Z","tenantLeavingDate":"2025-01-01T00:00:00.000Z"})");
        std::string log;
        for (int32_t seed = 0; seed < 100; ++seed) {
            Ref<CostRewardObject> rent;
            Formulas::RentalOf(context, *room, context.now, rent);
            log += ToJson(*rent) + ToJson(*designs->tasks.FindById("dailyrent")->Reward(context)) +
                   Ids(ZVResearchDesign::GetValidDesignsForCurrentUser(context)) +
                   Ids(room->GenerateNewNpcApplicants(context, seed * wealth, {},
                                                      ZVTenantDesign::NpcTenantDesigns(context)));
        }
        return log;
    };
    const std::string poorAlone = play(1), richAlone = play(50);
    CHECK(poorAlone != richAlone);
    std::string poor;
    std::thread other([&] { poor = play(1); });
    const std::string rich = play(50);
    other.join();
    CHECK(poor == poorAlone);
    CHECK(rich == richAlone);
}

TEST_CASE_FIXTURE(Tables, "items") {
    designs.items = TableOf<ZVItemDesign>(
        {R"({"itemDesignId":"z","itemName":"Sofa Bed","tags":["tradable","forrobtruck"],"luxury":-1})",
         R"({"itemDesignId":"b","itemName":"Sofá!","tags":["tradable","forrobtruck","car","truck"]})",
         R"({"itemDesignId":"c","itemName":"SOFAS","tags":["tradable"],"combineFormula":"count(useritem:z)=3&&count(useritem:b)=10"})",
         R"({"itemDesignId":"d","itemName":"Sofa"})"});
    designs.Derive();
    CHECK(Ids(ZVItemDesign::Search(designs, "sO", 2)) == "b c");
    CHECK(Ids(ZVItemDesign::ForRobTruckItemDesigns(context)) == "b z");
    CHECK(Ids(designs.items.FindById("z")->UpgradeToDesigns(context)) == "c");
    CHECK(ZVItemDesign::GetFormulasThatConsumeItemDesign(context, "b").size() == 1);
    CHECK(ZVItemDesign::GetFormulasThatConsumeItemDesign(context, "c").empty());
    CHECK(designs.items.FindById("b")->GetUberJobType() == UberJobType::Truck);
    CHECK_FALSE(designs.items.FindById("z")->IsFurniture());
}

TEST_CASE_FIXTURE(Tables, "chains of building designs") {
    designs.improvements =
        TableOf<ZVImprovementDesign>({R"({"improvementDesignId":"x"})", R"({"improvementDesignId":"y"})"});
    designs.buildings = TableOf<ZVBuildingDesign>(
        {R"({"buildingDesignId":"a","tags":["singleton"],"availableImprovementDesignIds":["x"]})",
         R"({"buildingDesignId":"c","upgradeFromBuildingDesignId":"b2"})",
         R"({"buildingDesignId":"b1","upgradeFromBuildingDesignId":"a","tags":["singleton"],"rentHoldingCapacityInSeconds":43200,
            "availableImprovementDesignIds":["y","x","gone"],"upgradeSubLevelCostString":"cash=divisionsublevel*floor"})",
         R"({"buildingDesignId":"b2","upgradeFromBuildingDesignId":"a"})",
         R"({"buildingDesignId":"loop","upgradeFromBuildingDesignId":"loop","tags":["singleton"]})"});
    designs.Derive();
    const auto design = [&](const char* id) -> auto& { return *designs.buildings.FindById(id); };
    const std::pair<const char*, std::vector<Text>> trees[] = {
        {"a", {"a"}}, {"b1", {"a", "b1", "b2", "c"}}, {"b2", {}}, {"loop", {"loop"}}};
    for (const auto& [id, tree] : trees) CHECK(ZVBuildingDesign::BuildingDesignTree(context, design(id)) == tree);
    for (const auto& [id, count] : {std::pair{"a", 1u}, {"b1", 2}, {"c", 1}, {"loop", 0}})
        CHECK(design(id).AvailableImprovementDesigns(context).size() == count);
    CHECK(design("a").UpgradeDesign(context)->buildingDesignId == "b1");
    CHECK(design("b1").DailyRentHoldingModifier() == 0.5);
    const auto room = FromJson<ZVDivision>(R"({"divisionSubLevel":1,"roomCard":{"floor":7}})");
    CHECK(design("b1").SubLevelCostStringForDivision(context, *room, 3) == "cash=3*7");
    CHECK_FALSE(design("b1").UpgradeCostObjectForDivision(context, *room)->HasItems());
}

TEST_CASE_FIXTURE(Tables, "what a design asks of a room's attributes") {
    const BuildingDesignFactorRequirement wish({{"luxury", 2.5}, {"comfort", 1}, {"space", 9}});
    const auto two = FromJson<ZVItemDesign>(R"({"luxury":2,"comfort":1})"),
               one = FromJson<ZVItemDesign>(R"({"luxury":1})");
    CHECK(wish.GetRequiredAttributeTypes() == std::vector{AttributeType::Comfort, AttributeType::Luxury});
    CHECK(wish.GetRequiredAttributeTypes(context, *two) == std::vector{AttributeType::Luxury});
    CHECK_FALSE(wish.HasEnoughRequirements(context, *two));
    CHECK(ZVExtensions::SatisfiesRequirements(context, {two.get(), one.get()}, wish));
    CHECK(BuildingDesignFactorRequirement().HasEnoughRequirements(context, *one));
}

TEST_CASE_FIXTURE(Tables, "cosmetics by gender, owner and id") {
    using Design = ZVCosmeticDesign;
    designs.cosmetics =
        TableOf<Design>({R"({"cosmeticDesignId":"z","cosmeticType":1,"tags":["male","female","onboarding"]})",
                         R"({"cosmeticDesignId":"m","cosmeticType":1,"tags":["male","onboarding"]})",
                         R"({"cosmeticDesignId":"f","cosmeticType":1,"tags":["female"]})",
                         R"({"cosmeticDesignId":"red","cosmeticType":5,"tags":["lipstick"]})"});
    designs.config =
        FromJson<ZVDefaultConfig>(R"({"userDefault":{"maleDefaultHairDesignId":"m","femaleDefaultHairDesignId":"f"}})");
    context.cosmeticDesigns = FromJson<ZVUserUnlock>(R"({"unlockDesignIds":["m","f","red"]})");
    CHECK(Ids(Design::FindByType(context, CosmeticType::HairStyle)) == "z m f");
    CHECK(Ids(Design::FindByTypeAndGender(context, CosmeticType::HairStyle, GenderType::Female)) == "f z");
    CHECK(Ids(Design::findAllOwnedDesignsByType(context, CosmeticType::HairStyle)) == "f");
    CHECK(Ids(Design::findAllOwnedSubDesignsByType(context, CosmeticType::Makeup, SubCosmeticType::Lipstick)) == "red");
    CHECK(Ids(Design::FindSubCosmeticDesigns(context, CosmeticType::Makeup, "LipStick")) == "red");
    CHECK(Ids(Design::FindOnboardingCosmeticDesigns(context, CosmeticType::HairStyle)) == "z");
    CHECK(Design::GetDefaultCosmeticDesigns(context, GenderType::Unknown).at(CosmeticType::HairStyle)->ModelId() ==
          "m");
    CHECK(Design::GetDefaultCosmeticDesigns(context, GenderType(3)).empty());
    for (const auto& [gender, count] :
         {std::pair{GenderType::Unknown, 2u}, {GenderType::Male, 4}, {GenderType::Female, 5}})
        CHECK(Design::GetDefaultSubCosmeticDesigns(context, gender).size() == count);
}

TEST_CASE_FIXTURE(Tables, "research to start, research done, and the hash of a list") {
    designs.research =
        TableOf<ZVResearchDesign>({R"({"researchDesignId":"a1","researchType":1,"researchLevel":1})",
                                   R"({"researchDesignId":"b1","researchType":2})",
                                   R"({"researchDesignId":"a3","researchType":1,"researchLevel":3})",
                                   R"json({"researchDesignId":"abc","requirementString":"unlock(research:a3)"})json",
                                   R"({"researchDesignId":"hidden","visualRequirementString":"userlevel>1"})"});
    context.research = FromJson<ZVUserResearch>(R"({"unlockDesignIds":["a1","gone","b1","a3"]})");
    CHECK(Ids(ZVResearchDesign::GetHighestCompletedDesignsForCurrentUser(context)) == "b1 a3");
    const auto valid = ZVResearchDesign::GetValidDesignsForCurrentUser(context);
    REQUIRE(Ids(valid) == "abc");
    CHECK(ZVResearchDesign::GetHashCode(valid) == 1099313834);
    CHECK(ZVResearchDesign::GetHashCode({valid[0], valid[0]}) == -2096339628);
    CHECK(ZVResearchDesign::GetHashCode({std::make_shared<ZVResearchDesign>()}) == 371857150);
}

TEST_CASE_FIXTURE(Tables, "tasks, achievements, rides and tags") {
    designs.tasks = TableOf<ZVTaskDesign>({R"({"taskDesignId":"t","startDate":"2024-05-10T12:00:00.000Z",
        "expiredDate":"2024-05-10T13:00:00.000Z","visitPlayableLocationObjectives":[{"objectiveValue":3}]})"});
    for (const auto& [after, ids] : {std::pair{0min, ""}, {1min, "t"}, {60min, ""}}) {
        context.now = noon + after;
        CHECK(Ids(ZVTaskDesign::GetAllValidTaskDesigns(context)) == ids);
    }
    CHECK(designs.tasks.FindById("t")->GoalAmount() == 3);

    designs.achievements = TableOf<ZVAchievementDesign>(
        {R"({"achievementDesignId":"1"})", R"({"achievementDesignId":"2","preAchievementDesignId":"1"})"});
    const auto second = designs.achievements.FindById("1")->NextLevelAchievementDesign(context);
    REQUIRE(second);
    CHECK_FALSE(second->NextLevelAchievementDesign(context));

    const auto ride = FromJson<ZVUberJobDesign>(
        R"({"pickupPoint":{"distanceToPreviousStop":0.4},"deliverPoint":{"distanceToPreviousStop":0.7}})");
    for (const auto& [type, minutes] : {std::pair{UberJobType::Car, 2},
                                        {UberJobType::Bike, 5},
                                        {UberJobType::Walking, 14},
                                        {UberJobType::Truck, 14}}) {
        ride->uberJobType = type;
        CHECK(ride->TotalTime() == minutes);
    }

    designs.tags = TableOf<ZVTagDesign>({R"({"tag":"system"})"});
    CHECK_FALSE(ZVTagDesign::ShouldShowTag(context, "System"));
    CHECK(ZVTagDesign::ShouldShowTag(context, "other"));
}

TEST_CASE_FIXTURE(Tables, "tenants and what can happen to them") {
    designs.tenants =
        TableOf<ZVTenantDesign>({R"({"tenantDesignId":"cat","tags":["animal"]})", R"({"tenantDesignId":"aunt"})",
                                 R"({"tenantDesignId":"pal","tags":["friendtenant"]})"});
    designs.tenantEvents =
        TableOf<ZVTenantEventDesign>({R"({"tenantEventDesignId":"fleas","tenantEventType":2,"tags":["animal"]})",
                                      R"({"tenantEventDesignId":"diary","tenantEventType":3,"tags":["animal"]})",
                                      R"({"tenantEventDesignId":"log","tenantEventType":3,"tags":["general"]})",
                                      R"({"tenantEventDesignId":"leak","tenantEventType":2,"tags":["general"]})"});
    designs.Derive();
    CHECK(Ids(ZVTenantDesign::NonGeneralTenantEventDesigns(context)) == "fleas diary");
    CHECK(Ids(designs.tenants.FindById("cat")->GetAllPossibleEventDesigns(context)) == "leak fleas");
    CHECK(Ids(designs.tenants.FindById("aunt")->GetAllPossibleEventDesigns(context)) == "leak");

    context.tenants = FromJson<ZVUserTenant>(R"({"tenants":{"aunt":{"tenantDesignId":"aunt"},
        "pal":{"tenantDesignId":"pal","livedInDivision":"r","leavingDate":"2025-01-01T00:00:00.000Z"}}})");
    CHECK(Ids(ZVTenantDesign::FilterTenantApplications(context, {"pal", "aunt", "cat"})) == "cat aunt");
    CHECK(ZVTenantDesign::TenantDesignFromTemplate("Bob", *designs.tenants.FindById("pal"))->tenantDesignName == "Bob");
    CHECK_THROWS_WITH(ZVTenantDesign::TenantDesignFromTemplate("Bob", *designs.tenants.FindById("cat")),
                      "Tenant cat is not a template for friend tenant");
}

TEST_CASE_FIXTURE(Tables, "offers") {
    designs.config = FromJson<ZVDefaultConfig>(R"({"inAppSale":{"saleSessions":[
        {"saleBundles":[{"bundleId":"once"},{"bundleId":"again","isMultiplePurchaseAllowed":true},
                        {"bundleId":"later","requirementString":"userlevel>1"}]},
        {"sessionIndex":1,"saleBundles":[{"bundleId":"once"},{"bundleId":"gems"}]}, {"saleBundles":[{"bundleId":"vip"}]}]}})");
    context.purchases = FromJson<ZVUserIapInfo>(R"({"purchasedOnceOnlyIaps":["once","again"]})");
    const ZVDefaultConfig& config = context.Config();
    REQUIRE(config.GetAvailablePromotion(context).size() == 1);
    CHECK(config.GetAvailablePromotion(context)[0]->bundleId == "again");
    CHECK(config.FindSaleSessionByBundleId("once")->sessionIndex == 0);
    CHECK(config.FindSaleSessionByBundleId("gems")->sessionIndex == 1);
    CHECK_FALSE(config.FindSaleBundleByBundleID(""));
    context.user->vipExpiredDate = Date(noon);
    CHECK(config.GetAvailableMembershipSubscription(context).empty());
    context.now += 1ms;
    CHECK(config.GetAvailableMembershipSubscription(context).size() == 1);
}

TEST_CASE_FIXTURE(Tables, "news") {
    CHECK_FALSE(ZVCalendarNews::ShouldShowNews(context, "today", "today", ""));
    designs.config = FromJson<ZVDefaultConfig>(R"({"calendarNews":[
        {"calendarNewsId":"over","newsType":1,"startDate":"2024-05-09T00:00:00.000Z","endDate":"2024-05-10T12:00:00.000Z"},
        {"calendarNewsId":"week","newsType":2,"startDate":"2024-05-10T00:00:00.000Z","endDate":"2024-05-17T00:00:00.000Z"},
        {"calendarNewsId":"noon","newsType":1,"startDate":"2024-05-10T12:00:00.000Z","endDate":"2024-05-11T00:00:00.000Z"},
        {"calendarNewsId":"twin","newsType":1,"startDate":"2024-05-10T12:00:00.000Z"}]})");
    CHECK(Ids(ZVCalendarNews::GetAllValidNews(context)) == "week");
    CHECK(context.Config().TodayNews(context)->calendarNewsId == "noon");
    CHECK(ZVCalendarNews::LatestNews(context)->calendarNewsId == "noon");
    CHECK_FALSE(ZVCalendarNews::ShouldShowNews(context, "today", "today", "2024-05-10T12:00:00.000Z"));
    CHECK(ZVCalendarNews::ShouldShowNews(context, "yesterday", "today", "2024-05-10T12:00:00.000Z"));
    CHECK(ZVCalendarNews::ShouldShowNews(context, "today", "today", "2024-05-10T00:00:00.000Z"));
}
