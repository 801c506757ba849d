// What the fuzzers of the rules share.
#pragma once

#include <cstdlib>

#include "design/config/default_config.h"
#include "design/expressions/expression_text.h"
#include "design/tables/building_design.h"
#include "design/tables/item_design.h"
#include "design/tables/spirit_design.h"
#include "design/tables/tenant_design.h"
#include "model/division/tenants.h"
#include "model/testing/test_context.h"
#include "model/user/user_side_tables.h"
#include "model/user/user_tasks.h"

namespace game {

// The view points into the fuzzer's own buffer: nothing is copied, and no zero byte ends it.
inline std::string_view AsText(const uint8_t* data, size_t size) { return {reinterpret_cast<const char*>(data), size}; }

// Aborts so that the fuzzer records the input as a crash; unlike assert, it also works with NDEBUG
// defined.
inline void Require(bool holds) {
    if (!holds) std::abort();
}

// NaN differs from itself, so two NaN results need the second test to count as the same. There is
// no tolerance for rounding.
inline bool AreSame(double a, double b) { return a == b || (a != a && b != b); }

// Whether the rule came to its end. Only the errors that rules name may keep it from that.
template <class Rule> bool Finishes(const Rule& rule) {
    // An exception that is not caught below, such as std::out_of_range, passes through and ends
    // the fuzzer's run as a finding.
    try {
        rule();
        return true;
    } catch (const ExpressionError&) {
    } catch (const RequestProcessException&) {
    } catch (const std::overflow_error&) {    // a sum that must fit
    } catch (const std::invalid_argument&) {  // no date, no coordinate
    }
    // Reached after one of the named errors. Callers can compare the answers for two ways to the
    // same value, which must both finish or both fail.
    return false;
}

// A player with a let room, so that every name and statement has something to find.
struct Landlord : TestContext {
    // Initialized before the constructor's body runs, which puts it into the list of divisions.
    // Its ids refer to the records made there: "ann", "shop", "cat" and "sofa".
    Ref<ZVDivision> room = FromJson<ZVDivision>(R"({"divisionId":"r","ownerId":"ann","buildingDesignId":"shop",
        "divisionSize":{"length":10,"width":12},"placeSize":{"length":20,"width":12,"height":31},"boostedModifier":1.1,
        "placeTotalFloorCount":10,"placeDivisionPerFloor":2,"roomCard":{"floor":2},"divisionSubLevel":2,
        "tenantDesignId":"cat","spaceOfItemOnTheWay":20,"buildingItems":[{"itemDesignId":"sofa","count":3}],
        "lastCollectionDate":"2024-05-01T00:00:00.000Z","tenantLeavingDate":"2024-05-03T00:00:00.000Z"})");

    Landlord() {
        // One day after the last collection and one day before the tenant leaves. The 86,400
        // seconds since the collection exceed the shop's holding capacity of 3,600.
        now = Date("2024-05-02T00:00:00.000Z").Time();
        divisions = {room};
        user = FromJson<ZVUser>(R"({"userId":"ann","genderType":2,"dailyBasicRental":70,
            "userAbility":{"inventoryCapacity":1},"userTasks":[{"taskDesignId":"walk","progressStatus":2}],
            "userItems":{"1":{"itemDesignId":"cash","count":1000},"2":{"itemDesignId":"sofa","count":2}}})");
        research = FromJson<ZVUserResearch>(R"({"unlockDesignIds":["drone"]})");
        storyline = FromJson<ZVUserStoryline>(R"({"finishedStorylineMissionDesignIds":["m1"]})");
        tenants = FromJson<ZVUserTenant>(R"({"tenants":{"cat":{"tenantDesignId":"cat","happiness":-4}}})");
        designs.config = FromJson<ZVDefaultConfig>(R"({"sqrPerSpace":10,"divisionSqmPriceTiers":[{"pricePerSqm":200}],
            "apartmentPriceModifier":0.7,"dailyIncomeTaxTiers":[{"currentTierRate":0.00001}]})");
        designs.items = TableOf<ZVItemDesign>({R"({"itemDesignId":"sofa","itemSpace":2,"comfort":5,"tags":["seat"]})"});
        designs.spirits = TableOf<ZVSpiritDesign>({R"({"spiritDesignId":"owl","spiritType":1,"argument":1.5})"});
        designs.tenants = TableOf<ZVTenantDesign>(
            {R"json({"tenantDesignId":"cat","rentalModifierString":"1+(happiness(tenant:#general#))/100"})json"});
        // At sublevel 2 of at most 5, the next upgrade costs 100*2 = 200 cash, which the player's
        // 1,000 cover.
        designs.buildings = TableOf<ZVBuildingDesign>({R"({"buildingDesignId":"shop","level":2,"maxSubLevel":5,
            "rentHoldingCapacityInSeconds":3600,"upgradeSubLevelCostString":"cash=100*divisionsublevel",
            "rentalCalculator":{"rentalObjectDesignId":"cash","rentalString":"divisionbaseprice*0.6+comfort"}})"});
        // These two calls come last because they build on what is set above: Derive on the filled
        // tables, CalculateAttributes on this whole object as its context.
        designs.Derive();
        room->CalculateAttributes(*this);
    }
};

}  // namespace game
