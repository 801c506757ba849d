/*
 * Pins down how a room answers questions about its text formulas, requirements, attributes,
 * improvements, upgrades, boosts, rent and tenant, with small designs written as JSON. The fixture
 * puts one room, its owner and the design tables into a TestContext, and doctest builds that
 * fixture anew for each case, so changes never leak from one case to the next. Within a case state
 * does carry on, and several checks rely on what earlier lines left behind. The room keeps
 * calculated attributes, so a case that alters items has to ask for a new calculation before the
 * figures follow.
 */
#include "model/division/division.h"

#include <doctest/doctest.h>

#include "design/config/default_config.h"
#include "design/costs/cost_reward.h"
#include "design/formulas/building_factors.h"
#include "design/formulas/tiers.h"
#include "design/tables/building_design.h"
#include "design/tables/drop_design.h"
#include "design/tables/improvement_design.h"
#include "design/tables/item_design.h"
#include "design/tables/tenant_design.h"
#include "model/division/tenants.h"
#include "model/testing/test_context.h"
#include "model/user/user.h"
#include "model/user/user_items.h"

using namespace game;

namespace {

constexpr UtcTime noon = std::chrono::sys_days(std::chrono::year(2024) / 5 / 1) + std::chrono::hours(12);

struct Room {
    TestContext context;
    // The figures that later cases build on: 10 by 12 is an sqm of 120, which at 10 per space
    // gives 12 units. Sofas take 2 * (3 + 1) = 8 and stools 2, leaving 2 free. Comfort is 5 * 4 +
    // 2 = 22, luxury 4. The item called unknown has no design and adds nothing.
    Ref<ZVDivision> room = FromJson<ZVDivision>(R"({
        "divisionId":"r7", "googlePlaceId":"tower", "ownerId":"ann", "buildingDesignId":"shop2",
        "divisionSize":{"length":10,"width":12,"height":3}, "placeSize":{"length":20,"width":12,"height":31},
        "placeTotalFloorCount":10, "placeDivisionPerFloor":2, "roomCard":{"floor":2,"roomNumber":1},
        "divisionSubLevel":2, "boostedModifier":1,
        "buildingItems":[{"userItemId":"1","itemDesignId":"sofa","count":3},
                         {"userItemId":"2","itemDesignId":"sofa","count":1},
                         {"userItemId":"3","itemDesignId":"stool","count":2},
                         {"userItemId":"4","itemDesignId":"unknown","count":9}]})");

    Room() {
        context.now = noon;
        context.user = FromJson<ZVUser>(R"({"userId":"ann","userItems":{"c":{"itemDesignId":"cash","count":1000}}})");
        context.divisions = {room};
        context.designs.config = FromJson<ZVDefaultConfig>(R"({"sqrPerSpace":10})");
        context.designs.items = TableOf<ZVItemDesign>({
            R"({"itemDesignId":"sofa","itemSpace":2,"luxury":1,"comfort":5,"tags":["chair","shouldshowininventory"]})",
            R"({"itemDesignId":"stool","itemSpace":1,"comfort":1,"tags":["chair"]})",
        });
        // The three designs stand at levels 0, 1 and 2, but only shop2 names the design it must
        // come from. The chair tag on shop2 matters as well: it raises count(tag:chair) by one.
        context.designs.buildings = TableOf<ZVBuildingDesign>({
            R"({"buildingDesignId":"vacant","level":0})",
            R"({"buildingDesignId":"shop1","level":1,"maxSubLevel":2,"tags":["shop"]})",
            R"({"buildingDesignId":"shop2","level":2,"maxSubLevel":5,"upgradeFromBuildingDesignId":"shop1",
                "upgradeSubLevelCostString":"cash=100*divisionsublevel", "rentHoldingCapacityInSeconds":3600,
                "availableImprovementDesignIds":["gold","silver","paint"],
                "rentalCalculator":{"baseRentalPerSqm":3.9,"rentalString":"sqm"},"tags":["chair"]})",
        });
        context.designs.improvements = TableOf<ZVImprovementDesign>({
            R"({"improvementDesignId":"gold","improvementType":5,"improvementString":"0.5"})",
            R"({"improvementDesignId":"silver","improvementType":5,"improvementString":"9"})",
            R"({"improvementDesignId":"paint","improvementType":6,"improvementString":"luxury/10"})",
            R"({"improvementDesignId":"elsewhere","improvementType":1,"improvementString":"1"})",
        });
        context.designs.tenants = TableOf<ZVTenantDesign>({R"({"tenantDesignId":"chef"})"});
    }

    std::string Replaced(std::string_view text) const { return room->ReplacePredefinedSymbol(context, text); }
    bool Meets(std::string_view requirement) const { return room->IsMeetRequirement(context, requirement); }
};

}  // namespace

TEST_CASE_FIXTURE(Room, "a design's text gets the room's values") {
    // Values come out whole, so a baseRentalPerSqm of 3.9 is written as 3.
    // count(divisionitem:sofa) gives 3, the size of one stack, not the 4 of both, whereas
    // count(tag:chair) adds 3 + 1 + 2 items and 1 for the design's own tag. A buildingdesign call
    // becomes a comparison that is true for the room's design, in whatever case it is written, and
    // false for another.
    const std::pair<const char*, const char*> cases[] = {
        {"", ""},
        {"Floor>=3", "2>=3"},
        {"topfloor>=3 && totalfloor", "10>=3 && 10"},
        {"baserentalpersqm*sqm", "3*120"},
        {"divisionlevel+divisionsublevel", "2+2"},
        {"rentholdingcapacityinseconds", "3600"},
        {"totalspace availablespace", "12 2"},
        {"comfort luxury food", "22 4 0"},
        {"buildingdesign(shop1) || buildingdesign(Shop2)", "2<1 || 2>1"},
        {"count(divisionitem:sofa)>=2", "3>=2"},
        {"count(divisionitem:bed)", "0"},
        {"count(tag:chair)>=1", "7>=1"},
        {"count(useritem:sofa)", "count(useritem:sofa)"},
        {"count(divisionitem)", "count(divisionitem)"},
        {"count(divisionitem:fastfood)", "0"},   // looks for fast0
        {"count(divisionitem:socountfa)", "3"},  // looks for sofa
        {"sofa on carfloor", "sofa on car2"},    // blind
    };
    for (const auto& [text, expected] : cases) {
        CAPTURE(text);
        CHECK(Replaced(text) == expected);
    }
    CHECK(context.reports.empty());
    // A count with too many parts or of an unknown kind empties the whole text, including the part
    // that would hold, and is reported once.
    CHECK(Replaced("1 > 0 || count(divisionitem:a:b)") == "");
    CHECK(Replaced("1 > 0 || count(colour:red)") == "");
    CHECK(context.reports.size() == 2);
}

TEST_CASE_FIXTURE(Room, "requirements hold or not, or end in an error") {
    CHECK(Meets(""));
    CHECK(Meets("comfort>=20 && divisionsublevel>=2"));
    CHECK_FALSE(Meets("floor>=3"));
    CHECK_FALSE(Meets("cash>=1"));  // the player's, who is not asked
    CHECK(room->IsMeetRequirement(context, "cash>=1000 && floor==2", context.user.get()));
    CHECK_THROWS(Meets("floor>="));
    CHECK_THROWS(Meets("count(a:b:c)"));

    // Validation asks only whether the text can be read: floor>=3 is valid although the room is on
    // floor 2, and the texts that threw above give false here.
    CHECK(room->ValidateRequirementString(context, "floor>=3"));
    CHECK(room->ValidateRequirementString(context, ""));
    CHECK_FALSE(room->ValidateRequirementString(context, "floor>="));
    CHECK_FALSE(room->ValidateRequirementString(context, "count(a:b:c)"));
}

TEST_CASE_FIXTURE(Room, "a requirement's least attributes are found whatever its comparisons are") {
    const auto wanted = room->BaseRequirement(
        context, "Luxury>=10 && comfort>=5*2 || food<5 && comfort>3 && availablespace>=4 && space>=divisionlevel");
    // The bound is taken whatever the operator and on either side of ||: comfort is 5*2 = 10, not
    // lowered by the later comfort>3, and food<5 still yields 5.
    CHECK(wanted.Luxury == 10);
    CHECK(wanted.Comfort == 10);
    CHECK(wanted.Food == 5);
    CHECK(wanted.AvailableSpace == 2);
    CHECK(wanted.Technology == 0);
    CHECK(context.reports.empty());

    // luxury without a comparison has no bound to take; it is reported once and the rest is still
    // read.
    CHECK(room->BaseRequirement(context, "luxury && comfort>=1").Comfort == 1);
    CHECK(context.reports.size() == 1);
    CHECK(room->BaseRequirement(context, "").Luxury == 0);
}

TEST_CASE_FIXTURE(Room, "a room has at least four units of space, however small") {
    // 49 / 10 is cut to 4, while 1 by 1 and the negative size are lifted to the minimum of 4. 1 <<
    // 20 squared is 2^40, which does not fit into 32 bits; it has to end at the minimum as well.
    const std::tuple<int, int, int> cases[] = {{1, 1, 4}, {7, 7, 4}, {10, 12, 12}, {-5, 100, 4}, {1 << 20, 1 << 20, 4}};
    for (const auto& [length, width, space] : cases) {
        room->divisionSize->length = length;
        room->divisionSize->width = width;
        CHECK(room->TotalSpace(context) == space);
    }
    // The last case above left the room with 4 units in total. What is on the way is added to the
    // 10 already used, and the space left goes down to -106 without being held at 0.
    room->spaceOfItemOnTheWay = 100;
    CHECK(room->UsedSpace(context) == 110);
    CHECK(room->AvailableSpace(context) == 4 - 110);
}

TEST_CASE_FIXTURE(Room, "improvements scale what each stack gives, and the first of a kind counts") {
    CHECK(room->Luxury(context) == 4);
    room->buildingItems.Get()[0]->storedCount = 30;
    CHECK(room->Luxury(context) == 4);  // until all are calculated anew
    room->buildingItems.Get()[0]->storedCount = 3;

    // The order matters: gold comes before silver, so its 0.5 stands for type 5 and silver's 9 is
    // dropped. The second gold is not added, and elsewhere stays in the list without giving a
    // benefit, as shop2 does not offer it.
    for (const char* id : {"elsewhere", "gold", "silver", "paint", "gold"}) room->AddImprovementDesign(id);
    CHECK(room->improvementDesignIds.size() == 4);
    room->CalculateImprovementBenefit(context);
    CHECK(room->GetImprovementBenefitModifier(ImprovementType::ImproveDivisionLuxury) == 1.5);
    CHECK(room->GetImprovementBenefit(ImprovementType::ImproveDivisionComfort) == 0.4);  // of the luxury before
    CHECK(room->GetImprovementBenefitModifier(ImprovementType::RentalIncrease) == 1);
    CHECK(room->GetTotalImprovementBenefit() == 0.9);
    CHECK(room->Luxury(context) == 4 + 1);        // 4.5 and 1.5, cut one by one
    CHECK(room->Comfort(context) == 21 + 7 + 2);  // 21, 7 and 2.8

    room->improvementDesignIds = {};
    room->CalculateImprovementBenefit(context);
    CHECK(room->improvementBenefits.IsAbsent());
    CHECK(room->Luxury(context) == 4);
}

TEST_CASE_FIXTURE(Room, "an improvement does not see what the one before it brings, also in a room without figures") {
    // With no stored attributes, luxury must be worked out on the way. paint gives 4 / 10 = 0.4;
    // had gold's half already counted, luxury would be 5 and the result 0.5.
    room->attributes = {};
    room->improvementDesignIds = {"gold", "paint"};
    room->CalculateImprovementBenefit(context);
    CHECK(room->GetImprovementBenefit(ImprovementType::ImproveDivisionComfort) == 0.4);
}

TEST_CASE_FIXTURE(Room, "three stacks of one give less than one stack of three") {
    room->improvementBenefits.Edit()["5"] = 0.5;
    const auto luxuryOf = [&](size_t stacks, int64_t each) {
        const auto sofas = Clone(*room->buildingItems.Get()[0]);
        sofas->storedCount = each;
        // The stacks share one copy, which is enough because they are only read.
        // CalculateAttributes must follow, since Luxury would otherwise return what is already
        // stored.
        room->buildingItems.Edit().assign(stacks, sofas);
        room->CalculateAttributes(context);
        return room->Luxury(context);
    };
    // One stack gives 3 * 1.5 = 4.5, cut to 4. Three stacks give 1.5 each, cut to 1 before they
    // are added, so 3.
    CHECK(luxuryOf(1, 3) == 4);
    CHECK(luxuryOf(3, 1) == 3);
}

TEST_CASE_FIXTURE(Room, "more than a number can hold is an error") {
    // Together the stacks give 4,000,000,000 luxury, more than a signed 32-bit number holds. The
    // counts are set before the first call to Luxury, so no stored value hides the error.
    room->buildingItems.Get()[0]->storedCount = 2'000'000'000;
    room->buildingItems.Get()[1]->storedCount = 2'000'000'000;
    CHECK_THROWS_AS(room->Luxury(context), std::overflow_error);
}

TEST_CASE_FIXTURE(Room, "sub-levels rise as far as the design goes and the player can pay each step") {
    const auto design = room->BuildingDesign(context);
    CHECK(room->IncreaseSubLevel(context, *context.user, *design, 0)->Cash() == 0);
    // A step is priced by the sub-level it leads to, so going from 2 to 4 costs 100*3 and 100*4.
    // The amount is only returned: the player still has 1000 for the next call.
    CHECK(room->IncreaseSubLevel(context, *context.user, *design, 2)->Cash() == 300 + 400);
    CHECK(room->divisionSubLevel == 4);
    CHECK(room->IncreaseSubLevel(context, *context.user, *design, 3)->Cash() == 500);
    CHECK(room->divisionSubLevel == 5);

    room->divisionSubLevel = 2;
    // 350 covers the 300 for sub-level 3 but not the 400 for sub-level 4, so the second call stops
    // after one step and no further upgrade is offered.
    context.user->userItems.Find("c")->get()->storedCount = 350;
    CHECK(room->HasAvailableUpgrade(context));
    CHECK(room->IncreaseSubLevel(context, *context.user, *design, 3)->Cash() == 300);
    CHECK_FALSE(room->HasAvailableUpgrade(context));
}

TEST_CASE_FIXTURE(Room, "each step to a sub-level is held against all the player's money") {
    // 300, 400 and 500 each fit into 500, so all three steps are taken although they add up to
    // 1200.
    context.user->GetUserItemByItemDesignId("cash")->storedCount = 500;
    CHECK(room->IncreaseSubLevel(context, *context.user, *room->BuildingDesign(context), 3)->Cash() == 1200);
    CHECK(room->ModelVersion == 0);
}

TEST_CASE_FIXTURE(Room, "an upgrade is available when the room qualifies and the player can pay") {
    const auto isAvailable = [&](const std::string& own, const std::string& next) {
        context.designs.buildings = TableOf<ZVBuildingDesign>(
            {R"({"buildingDesignId":"shop2",)" + own + "}", R"({"buildingDesignId":"shop3","level":3)" + next + "}"});
        return room->HasAvailableUpgrade(context);
    };
    const std::string top = R"("level":2,"maxSubLevel":2)", rising = R"("level":2,"maxSubLevel":3,)";
    const std::string follows = R"(,"upgradeFromBuildingDesignId":"shop2",)";
    // The room is at sub-level 2, so maxSubLevel 3 asks about the next sub-level and maxSubLevel 2
    // about the next design. shop2 has no tags here, so count(tag:chair) is 6: enough for >=6, too
    // few for >6. The first entry needs the raw string delimiter x because its text contains a
    // bracket followed by a quote.
    const std::tuple<std::string, std::string, bool> cases[] = {
        {rising + R"x("usageRequirementString":"count(divisionitem:sofa)>=3 && buildingdesign(shop2)")x", "", true},
        {rising + R"("usageRequirementString":"count(tag:chair)>6 && userlevel>1")", "", false},
        {top, follows + R"("upgradeCostString":"cash=1000","usageRequirementString":"count(tag:chair)>=6")", true},
        {top, follows + R"("upgradeCostString":"cash=1001")", false},
        {top, "", false},
        {R"("level":0)", "", true},  // vacant: any first design will do
    };
    for (const auto& [own, next, expected] : cases) CHECK_MESSAGE(isAvailable(own, next) == expected, own, next);
    // The last entry left a vacant design that counts as upgradable, so it is the tutorial, and
    // then the auction, that turns the answer to false.
    context.isTutorialRunning = true;
    CHECK_FALSE(room->HasAvailableUpgrade(context));
    context.isTutorialRunning = false;
    room->propertyAuctionId = "a";
    CHECK_FALSE(room->HasAvailableUpgrade(context));
}

TEST_CASE_FIXTURE(Room, "a design is refused for the first thing that speaks against it") {
    // The first two targets fail two checks each, which shows the order: visual requirement, usage
    // requirement, cost. The third fails on cost alone, as 120 * 9 = 1080 is more than the 1000 in
    // cash.
    const std::pair<const char*, const char*> cases[] = {
        {R"({"visualRequirementString":"userlevel>1","usageRequirementString":"floor>2"})",
         "Your account cannot use this building design."},
        {R"({"usageRequirementString":"floor>2","upgradeCostString":"cash=1001"})",
         "No enough resource for this building design."},
        {R"({"buildingDesignId":"inn","upgradeCostString":"cash=sqm*9"})",
         "Player does not have enough resource to update to building design inn"},
    };
    for (const auto& [target, why] : cases)
        CHECK(room->CanChangeToBuildingDesign(context, *context.user, *room->BuildingDesign(context),
                                              *FromJson<ZVBuildingDesign>(target)) == why);
}

TEST_CASE_FIXTURE(Room, "a player may hold only one room of a singleton's family") {
    context.designs.buildings = TableOf<ZVBuildingDesign>(
        {R"({"buildingDesignId":"bank1","tags":["singleton"]})",
         R"({"buildingDesignId":"bank2","upgradeFromBuildingDesignId":"bank1","tags":["singleton"]})"});
    room->buildingDesignId = "bank2";
    const auto bank = FromJson<ZVDivision>(R"({"divisionId":"b","ownerId":"ann","buildingDesignId":"bank1"})");
    context.divisions = {room, bank, FromJson<ZVDivision>(R"({"divisionId":"s","ownerId":"ann"})"),
                         FromJson<ZVDivision>(R"({"divisionId":"o","ownerId":"bob","buildingDesignId":"bank2"})")};
    // bank2 grew out of bank1, so both are one family. Left out of the result are the room itself,
    // the room without a design and bob's bank2, which FindByUserId has already removed.
    const auto own = ZVDivision::FindByUserId(context, "ann");
    CHECK(room->BuildingDesignSingletonCheck(context, *room->BuildingDesign(context), own) == std::vector{bank});
}

TEST_CASE_FIXTURE(Room, "rooms without a tenant count for the daily rent only") {
    context.designs.buildings = TableOf<ZVBuildingDesign>({R"({"buildingDesignId":"shop2",
        "rentHoldingCapacityInSeconds":86400,"rentalCalculator":{"rentalObjectDesignId":"cash","rentalString":"sqm"}})"});
    room->lastCollectionDate = noon - std::chrono::hours(12);
    room->tenantLeavingDate = noon + std::chrono::hours(1);
    // Each entry of the list brings its sqm of 120, so the same room twice gives 240. TotalRent
    // skips it although half a day has passed since the last collection: a leaving date alone does
    // not make a tenant.
    CHECK(ZVDivisionExtensions::TotalDailyRent(context, {room, room})->Cash() == 240);
    CHECK(ZVDivisionExtensions::TotalRent(context, {room, room})->allItems.empty());
}

TEST_CASE_FIXTURE(Room, "a room changes its design upwards step by step, and sideways when nobody lives there") {
    const auto design = [&](const char* id) { return context.designs.buildings.FindById(id); };
    const auto change = [&](const char* from, const char* to) {
        return room->CanChangeToBuildingDesign(context, *context.user, *design(from), *design(to)).value_or("ok");
    };
    room->divisionSubLevel = 0;
    CHECK(change("vacant", "shop1") == "ok");
    CHECK(change("shop1", "shop2") ==
          "This division should be improved to max sub level (2) before it can be updated to a higher level");
    room->divisionSubLevel = 2;
    CHECK(change("shop1", "shop2") == "ok");
    CHECK(change("vacant", "shop2") == "Cannot update to $shop1 from vacant ( is needed)");
    CHECK(change("shop2", "shop1") == "ok");
    // A tenant blocks the way down from level 2 to 1 but not the way up.
    room->tenantDesignId = "chef";
    CHECK(change("shop2", "shop1") == "Cannot change building design when there is any tenant");
    CHECK(change("shop1", "shop2") == "ok");
}

TEST_CASE_FIXTURE(Room, "neighbours of a kind boost the rent") {
    // Makes the given design the only one in the table. The modifier is reset to 1 because
    // BoostUpdate starts from the stored value and reports whether it changed.
    const auto boosted = [&](std::string_view design, std::vector<std::string_view> neighbours) {
        context.designs.buildings = TableOf<ZVBuildingDesign>({design});
        std::vector<Ref<ZVDivision>> rooms{room};
        for (const auto json : neighbours) rooms.push_back(FromJson<ZVDivision>(json));
        room->boostedModifier = 1;
        const bool changed = room->BoostUpdate(context, rooms);
        CHECK(changed == (room->boostedModifier != 1));
        return room->boostedModifier;
    };
    room->address = FromJson<ZVAddress>(R"({"streetName":"High St","suburb":"Eastside"})");
    room->location = std::make_shared<ZVLocation>(51.5, -0.12);
    constexpr std::string_view street = R"({"buildingDesignId":"shop2","boostByType":3,"boostArgument":"shop2",
        "boostRangeType":2,"boostString":"1+BoostDivisionCount*0.1"})";
    constexpr std::string_view near = R"({"buildingDesignId":"shop2","boostByType":1,"boostArgument":"shop",
        "boostRangeType":1,"boostRadius":0.01,"boostString":"1+boostdivisioncount","tags":["shop"]})";
    constexpr std::string_view nextDoor =
        R"({"divisionId":"n","buildingDesignId":"shop2","address":{"streetName":"High St","suburb":"Eastside"},
            "location":{"lat":51.505,"lng":-0.12}})";
    constexpr std::string_view faraway =
        R"({"divisionId":"f","buildingDesignId":"shop2","address":{"streetName":"High St","suburb":"Westside"},
            "location":{"lat":51.52,"lng":-0.12}})";
    // Two neighbours share street and suburb, so 1 + 2*0.1 = 1.2. The room itself is in the list
    // but not counted, and faraway has the same street name in another suburb.
    CHECK(boosted(street, {nextDoor, nextDoor, faraway}) == 1.2);
    // nextDoor is 0.005 of latitude away, within the radius of 0.01, and faraway is 0.02 away, so
    // one neighbour counts: 1 + 1.
    CHECK(boosted(near, {nextDoor, faraway}) == 2);
    room->address->streetName = "";
    CHECK(boosted(street, {R"({"divisionId":"n","buildingDesignId":"shop2","address":{"streetName":""}})"}) == 1);

    // A change as small as 0.00005 is not taken over and the modifier stays at exactly 1, while
    // 0.0002 is.
    CHECK(boosted(R"({"buildingDesignId":"shop2","boostByType":1,"boostString":"1.00005"})", {}) == 1);
    CHECK(boosted(R"({"buildingDesignId":"shop2","boostByType":1,"boostString":"1.0002"})", {}) == 1.0002);
    CHECK(boosted(R"({"buildingDesignId":"shop2"})", {}) == 1);
    CHECK_THROWS_AS(boosted(R"({"buildingDesignId":"shop2","boostString":"2"})", {}), RequestProcessException);
    CHECK_THROWS_AS(room->BoostUpdate(context, {}), RequestProcessException);
}

TEST_CASE_FIXTURE(Room, "a tenant's happiness is rounded down") {
    context.designs.tenants = TableOf<ZVTenantDesign>({
        R"({"tenantDesignId":"chef","happinessCostStringToReduceIfFired":"0-2.5",
            "happinessRewardStringToGiveIfFinished":"comfort/4"})"});
    CHECK(room->HappinessToReduceIfFired(context) == 0);
    room->tenantDesignId = "chef";
    // -2.5 goes down to -3, not towards zero to -2; below, 22 / 4 = 5.5 becomes 5.
    CHECK(room->HappinessToReduceIfFired(context) == -3);
    CHECK(room->HappinessToGiveIfFinished(context) == 5);
}

TEST_CASE_FIXTURE(Room, "rent waits until the holding is full or the tenant has left") {
    // shop2 holds 3600 seconds of rent, and the bound itself counts as full. In the last entry
    // only 60 seconds have passed, but the tenant's leaving date lies a day back, which is enough
    // on its own.
    const std::tuple<std::chrono::seconds, std::chrono::seconds, bool> cases[] = {
        {std::chrono::seconds(60), std::chrono::hours(1), false},
        {std::chrono::seconds(3599), std::chrono::hours(1), false},
        {std::chrono::seconds(3600), std::chrono::hours(1), true},
        {std::chrono::seconds(60), -std::chrono::hours(24), true},
    };
    for (const auto& [waiting, untilLeaving, isFull] : cases) {
        room->lastCollectionDate = noon - waiting;
        room->tenantLeavingDate = noon + untilLeaving;
        CHECK(room->IsRentalReachMaximum(context) == isFull);
    }
}

TEST_CASE_FIXTURE(Room, "deleted designs are replaced or dropped") {
    const auto mappings = Dict<ZVDeletedDesignIdMappingDesign>();
    // The item without a design must go first, or there would be something to fix and the
    // unchanged case could not be tested.
    room->buildingItems.Edit().pop_back();
    const auto before = Clone(*room);
    CHECK_FALSE(room->TryFixDesignIssues(context, mappings, "vacant"));
    CHECK(*room == *before);

    room->buildingItems.Edit()[0]->itemDesignId = "gone";
    room->buildingDesignId = "gone";
    room->tenantDesignId = "gone";
    room->tenantLeavingDate = noon;
    room->friendTenantUserId = "bob";
    // With no mapping for gone, the item is dropped, the building falls back to the given vacant,
    // and the tenant goes together with the leaving date. friendTenantUserId is kept, so
    // RealTenantDesignId now answers bob.
    CHECK(room->TryFixDesignIssues(context, mappings, "vacant"));
    CHECK(room->buildingItems.size() == 2);
    CHECK(room->buildingDesignId == "vacant");
    CHECK((room->tenantDesignId.IsAbsent() && room->tenantLeavingDate.IsAbsent()));
    CHECK(room->RealTenantDesignId() == "bob");
}

TEST_CASE_FIXTURE(Room, "a room is known by its place's name, else by its address") {
    CHECK(room->ReadableAddress() == "Unknown location");
    room->address = FromJson<ZVAddress>(R"({"address":"5 High St","suburb":"Eastside","postCode":"512"})");
    CHECK(room->ReadableAddress() == "5 High St");
    CHECK(room->ShortCutAddress() == "5 High St");
    room->placeName = "Tower";
    // Suburb and post code appear only once a place name is set; before that both methods give the
    // address line alone.
    CHECK(room->ReadableAddress() == "Tower,Eastside 512");
    CHECK(room->ShortCutAddress() == "Tower");
}

TEST_CASE_FIXTURE(Room, "a room taken back by the system is empty, and a new one has no boost") {
    CHECK_FALSE(ZVDivision().HasBoost());
    room->tenantDesignId = "chef";
    room->UpdateToSystemHold();
    CHECK((room->IsDuzurover() && !room->IsOwnedByUser(context) && !room->HasTenant()));
    CHECK(room->boostedModifier == 1);
    // Taking the room back leaves the version as it was; ResetTenant, called on its own, raises
    // it.
    CHECK(room->ModelVersion == 0);
    room->ResetTenant();
    CHECK(room->ModelVersion == 1);
    CHECK(room->currentTenantFinishedEvents.IsAbsent());
    CHECK_FALSE(room->tenantDesignId.IsAbsent());
}
