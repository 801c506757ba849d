// A server may send anything. Each field in turn is made absent or absurd, and then the rules are asked: they answer or
// throw one of their own errors. What else could go wrong here, the sanitizers see.
#include <doctest/doctest.h>

#include <functional>
#include <limits>

#include "base/record_table.h"
#include "design/config/default_config.h"
#include "design/config/player_defaults.h"
#include "design/costs/cost_reward.h"
#include "design/designs.h"
#include "design/formulas/building_factors.h"
#include "design/tables/building_design.h"
#include "design/tables/drop_design.h"
#include "design/tables/improvement_design.h"
#include "design/tables/item_design.h"
#include "design/tables/tenant_design.h"
#include "model/division/tenants.h"
#include "model/map/droppings.h"
#include "model/others/shared_user.h"
#include "model/others/social.h"
#include "model/testing/test_context.h"
#include "model/user/impacted_user_data.h"
#include "model/user/user_items.h"
#include "model/user/user_side_tables.h"

using namespace game;

namespace {

// Something to do later, with the name that a failure is reported by. Both damages and rules are
// such steps.
struct Step {
    std::string name;
    std::function<void()> run;
};
using Steps = std::vector<Step>;

// Makes one step for each value. A step copies the value but keeps the bare address, so the record
// has to outlive it, and T must be the type that really lies there.
template <class T> void AddValues(Steps& damages, const std::string& path, void* place, std::vector<T> values) {
    for (const T& value : values) damages.push_back({path, [=] { *static_cast<T*>(place) = value; }});
}

template <class T> void AddExtremes(Steps& damages, const std::string& path, void* place) {
    using Limits = std::numeric_limits<T>;
    // Lowest rather than min, as min of a double is the smallest positive one. For an int32_t this
    // tries -2147483648, 2147483647, 0 and -1.
    AddValues<T>(damages, path, place, {Limits::lowest(), Limits::max(), 0, T(-1)});
    // Integers have no NaN, so they stop at the four values above.
    if (Limits::has_quiet_NaN) AddValues<T>(damages, path, place, {Limits::quiet_NaN(), Limits::infinity()});
}

// Declared ahead because the two overloads call each other: a record goes through its fields, and
// a field may hold records.
void AddDamages(Steps& damages, const std::string& path, Record& record);

// Gathers the damages for one place in memory, guided by the type's description. Numbers and texts
// get odd values, whatever can be absent is made so, and then the walk goes on into what it holds.
// Nothing is changed yet.
void AddDamages(Steps& damages, const std::string& path, const ValueType& type, void* place) {
    if (type.kind == Kind::Int32) AddExtremes<int32_t>(damages, path, place);
    if (type.kind == Kind::Int64) AddExtremes<int64_t>(damages, path, place);
    if (type.kind == Kind::Double) AddExtremes<double>(damages, path, place);
    // The last text opens two brackets that it does not close and ends in a byte that UTF-8 does
    // not allow.
    if (type.kind == Kind::Text) AddValues<Text>(damages, path, place, {Text(), "", "{(\xff"});
    // Goes no further for a plain value, or for one that is absent already and so has nothing
    // inside.
    if (!type.isAbsent || type.isAbsent(place)) return;
    // The type is captured by reference and so must outlive the step, like the place.
    damages.push_back({path + " absent", [&type, place] { type.reset(place, false); }});
    // A type without a size function holds exactly one thing.
    for (size_t i = 0; i < (type.size ? type.size(place) : 1); ++i) {
        // The description hands out read-only addresses, but the damages need to write there. The
        // address holds while the container stays as it is, so the steps are gathered before one
        // of them is run.
        void* inside = const_cast<void*>(type.at(place, i));
        // A record adds its field names to the path itself; other contents get their index.
        if (type.kind == Kind::Record) AddDamages(damages, path, *static_cast<Record*>(inside));
        else AddDamages(damages, path + "[" + std::to_string(i) + "]", *type.element, inside);
    }
}

// Goes through the fields by the record's own description, so a field added to FIELDS is damaged
// without a change here.
void AddDamages(Steps& damages, const std::string& path, Record& record) {
    for (const Field& field : record.Type().fields)
        AddDamages(damages, path + "." + std::string(field.name), *field.type, field.In(record));
}

// Takes what UserImpactComesIn announces and drops it; the test asks whether the rule finishes,
// not what it passes on.
struct NoStore : ImpactReceiver {
    void NewDataReceived(const List<ZVAchievement>&) override {}
    void NewDataReceived(const List<ZVDropping>&) override {}
    void NewDataReceived(const Ref<ZVUserUberJobPool>&) override {}
    void NewUJournalMessageReceieve(const List<ZVUserInBoxMessage>&) override {}
    void TaskComplete(const Ref<ZVUserTask>&) override {}
};

// Just enough designs for the rules to get past their lookups and into the formulas. The ids
// "shop", "sofa", "chef" and "paint" are those that the room below refers to, so renaming one here
// cuts that link.
Designs SomeDesigns() {
    Designs designs;
    designs.config = FromJson<ZVDefaultConfig>(R"({"sqrPerSpace":10,"tenantSetting":{"tenantCountPerApplicantQuery":1},
        "droneConfig":{"minDistanceToUseDrone":0.001,"fullRechargePeriodInSeconds":3600},
        "dailyIncomeTaxTiers":[{"startFrom":0,"currentTierRate":0.1}]})");
    designs.items = TableOf<ZVItemDesign>(
        {R"({"itemDesignId":"cash"})", R"({"itemDesignId":"xp"})",
         R"({"itemDesignId":"sofa","itemSpace":3,"comfort":5,"tags":["chair","shouldshowininventory"]})"});
    // For a room of 120 square metres on floor 2 the rentalString comes to 120 * 2 + comfort = 240
    // + comfort.
    designs.buildings = TableOf<ZVBuildingDesign>({R"({"buildingDesignId":"shop","level":1,"maxSubLevel":5,
        "upgradeSubLevelCostString":"cash=100*divisionsublevel","rentHoldingCapacityInSeconds":3600,
        "boostByType":3,"boostArgument":"shop","boostString":"1+boostdivisioncount",
        "availableImprovementDesignIds":["paint"],
        "rentalCalculator":{"rentalObjectDesignId":"cash","rentalString":"sqm*floor+comfort"}})"});
    designs.improvements = TableOf<ZVImprovementDesign>(
        {R"({"improvementDesignId":"paint","improvementType":6,"improvementString":"sqm/100"})"});
    designs.tenants = TableOf<ZVTenantDesign>({R"({"tenantDesignId":"chef","randomWeight":1,"rarityType":1,
        "tags":["friendtenant"],"divisionRequirementString":"comfort>1","happinessCostStringToReduceIfFired":"sqm*sqm"})"});
    // Last, once all the tables are filled.
    designs.Derive();
    return designs;
}

// Nearly every part is present, since a part that is absent offers no fields to damage. The event
// "party" has no design in the table above, so the rules meet an unknown event even in the whole
// room. The text is read twice, for two separate rooms.
constexpr std::string_view roomJson =
    R"({"divisionId":"r","googlePlaceId":"p","ownerId":"ann","buildingDesignId":"shop",
    "address":{"streetName":"High St"},"location":{"lat":51,"lng":7},"roomCard":{"floor":2,"roomNumber":1},
    "placeSize":{"length":20,"width":12,"height":9},"divisionSize":{"length":10,"width":12,"height":3},
    "placeTotalFloorCount":3,"placeDivisionPerFloor":2,"boostedModifier":1,"tenantDesignId":"chef",
    "lastCollectionDate":"2024-04-30T00:00:00.000Z","tenantLeavingDate":"2024-05-02T00:00:00.000Z",
    "buildingItems":[{"userItemId":"1","itemDesignId":"sofa","count":3},{"itemDesignId":"sofa","count":1}],
    "currentTenantFinishedEvents":[{"tenantEventDesignId":"party"}],"ongoingTenantEventDesignIds":["party"],
    "improvementDesignIds":["paint"],"improvementBenefits":{"1":0.1,"6":0.5},"attributes":{"luxury":1}})";

// A player with room, place, drop and pending changes, each linked to the others by ids. Steps
// from Damages and Rules point into it, so they must not be run after it is gone.
struct World {
    TestContext context;
    Ref<ZVUser> user = FromJson<ZVUser>(R"({"userId":"ann","genderType":1,"email":"a@b","dailyResetData":{},
        "userItems":{"c":{"userItemId":"c","itemDesignId":"cash","count":900},"x":{"itemDesignId":"xp","count":20},
                     "s":{"userItemId":"s","itemDesignId":"sofa","count":2}},
        "userAbility":{"inventoryCapacity":20,"droneBatteryCapacity":5},"spirits":[{"spiritId":"s"}],
        "userDrone":{"lastUsageDate":"2024-04-30T23:50:00.000Z"},"platformUserInfo":{"a":{}},
        "reservedResources":[{"currencyType":1,"amount":1},{"currencyType":1,"amount":1}],
        "userTasks":[{"taskDesignId":"t","taskDesignType":1,"linkedMissionDesignId":"m","visitNpcProgresses":[{}]}]})");
    Ref<ZVDivision> room = FromJson<ZVDivision>(roomJson);
    Ref<ZVPlace> place = FromJson<ZVPlace>(R"({"googlePlaceId":"p","floorCount":3,"divisionPerFloor":2,
        "placeSize":{"length":20,"width":12,"height":9},"location":{"lat":51,"lng":7},
        "soldRooms":[{"floor":2,"roomNumber":1}],"systemHoldRooms":[{"floor":2,"roomNumber":2,"buyBackPrice":5000}]})");
    Ref<ZVDropping> drop = FromJson<ZVDropping>(
        R"({"droppingType":50,"location":{"lat":51,"lng":7},"additionalObjectJson":"{\"missionDesignId\":\"m\"}"})");
    Ref<ImpactedUserData> changes = FromJson<ImpactedUserData>(R"({"impactedUserTasks":[{"taskDesignId":"t"}],
        "impactedUserItems":[{"userItemId":"s","itemDesignId":"sofa","count":1}],"impactedSpiritOnUsers":[{}],
        "updateSingleUserTenants":[{"tenantDesignId":"chef"}],"impactedReservedResource":[{}],
        "userDrone":{"droneDesignId":"kite"},"updatedUserAbility":{},"spaceOfItemOnTheWay":1})");
    // The damaged room, a null and a second room with the same id that stays whole. It is declared
    // after room, which has to exist before it is put in here.
    std::vector<Ref<ZVDivision>> rooms{room, nullptr, FromJson<ZVDivision>(roomJson)};

    // The user and the room in the context are the same objects as the members, so damage done
    // through a member is also what the rules find through the context.
    explicit World(const Designs& designs) {
        context.designs = designs;
        context.now = std::chrono::sys_days(std::chrono::year(2024) / 5 / 1);
        context.user = user;
        context.location = std::make_shared<ZVLocation>(51.1, 7);
        context.tenants = FromJson<ZVUserTenant>(R"({"tenants":{"chef":{"happiness":5,"livedInDivision":"r"}}})");
        context.divisions = {room};
    }

    // The walk is the same for worlds built alike, so a number picks the same damage in each of
    // them. The test counts on this.
    Steps Damages() {
        Steps damages;
        // The list's type is spelled out because pointers to different records have no common type
        // to deduce.
        for (Record* record : std::initializer_list<Record*>{user.get(), room.get(), place.get(), drop.get(),
                                                             changes.get(), context.tenants.get()})
            AddDamages(damages, std::string(record->Type().name), *record);
        return damages;
    }

// Turns the code itself into the step's name. It takes any number of arguments because commas
// outside brackets would otherwise split the code. Calls joined by commas run from left to right,
// and one that throws keeps the rest of its step from running.
#define ASK(...) {#__VA_ARGS__, [this] { __VA_ARGS__; }}
    // The steps are run in this order on one world, so what a rule changes is seen by those after
    // it.
    Steps Rules() {
        return {
            ASK(user->IsMeetRequirement(context,
                                        "cash + userlevel + availablespace + taxrate + status(task:t) + "
                                        "count(useritem:sofa) + happiness(tenant:chef) > 0")),
                ASK(user->GetUserInventoryItems(context), user->GetAdBoostSpirit(context), user->ReservedCash()),
                ASK(user->TransferUserItemSpacePredict(context, *room, {Moving("1"), nullptr}, {Moving("s"), nullptr})),
                ASK(user->TryUseDrone(context, context.location.get(), drop->location.get(), true)),
                ASK(user->ShouldShowWithTaskExamine(context, *drop), user->AssociateTask(*drop)),
                ASK(user->GetAllActionableTasks(context), drop->droppingDeisng(context)),
                ASK(user->HashedEmail(), user->GetAuthPlatformString(), ZVSharedUserData(*user).GetUserLookConfig()),
                ASK(user->GiveDefaultForMissiongParts(ZVUserDefault())),
                ASK(room->IsMeetRequirement(context, "divisionbaseprice + availablespace + count(tag:chair) > 0")),
                ASK(room->BaseRequirement(context, "comfort >= totalspace"), room->ReadableAddress()),
                ASK(room->GenerateNewFriendApplicants(context, 1, {}, *user, AllTenants())),
                ASK(room->GenerateNewFriendTenantUserId(1, {nullptr, std::make_shared<ZVFriendship>()}, {})),
                ASK(room->HappinessToReduceIfFired(context), room->DivisionScore(context)),
                ASK(room->PriceForUser(context, duty, duty)),
                ASK(room->IsRentalReachMaximum(context), room->HasTenantEvents(context)),
                ASK(room->FinishedTenantEventLogs(context), room->CanGenerateEvent(context, ZVSingleUserTenant())),
                ASK(room->HasAvailableUpgrade(context)), ASK(room->GiftReward(context)),
                ASK(ZVDivisionExtensions::TotalRent(context, rooms)),
                ASK(ZVDivisionExtensions::TotalDailyRent(context, rooms)),
                ASK(ZVDivisionExtensions::BusinessTypeCount(context, rooms, "shop")),
                ASK(place->SortedDivisions(context), place->ItemCount(context, "sofa"), place->AvailableShare()),
                ASK(place->CheapestAvailableFloor(context), place->GetCheapestRoomNumberAvailableInFloor(2)),
                ASK(place->PriceForUser(context, 3, 1, duty, duty)),
                ASK(context.tenants->InUseTenantDesignIds(context)),
                // Those that change something come last, since they may mend the damage.
                ASK(room->BoostUpdate(context, rooms)), ASK(room->CalculateImprovementBenefit(context)),
                ASK(room->TryFixDesignIssues(context, {}, "shop"), user->TryFixDesignIssues(context, {})),
                ASK(user->ReserveClientResource(user->GetUserItemByIUserItemId("s"), "k", 1, ReleaseMode::None, false)),
                ASK(NoStore store; user->UserImpactComesIn(context, store, changes.get())),
                ASK(user->ReleaseReservedClientResource("k"), user->UsedInventorySpace(context), ToJson(*user)),
        };
    }
#undef ASK

private:
    // Asks to move two of an item: the room has three of "1", the user two of "s".
    static Ref<MovingItemWithCount> Moving(const std::string& id) {
        return FromJson<MovingItemWithCount>(R"({"count":2,"userItemId":")" + id + "\"}");
    }
    // The filter accepts whatever tenant it is given, so the whole table comes back.
    ZVDivision::TenantDesigns AllTenants() const {
        return context.designs.tenants.FindAll([](const ZVTenantDesign&) { return true; });
    }
    // Takes both duties that PriceForUser hands back, one over the other, as their amounts are not
    // looked at.
    int64_t duty = 0;
};

// Empty unless the rule throws what it must not. It may for unreadable dates, coordinates and texts, and for huge sums.
std::string StrayError(const Step& rule) try {
    // What the rule returns is dropped; finishing is enough.
    rule.run();
    return "";
} catch (const std::invalid_argument&) {
    // Needs its own handler, as invalid_argument is a logic_error and not a runtime_error.
    return "";
} catch (const std::runtime_error&) {
    // Also takes in its subclasses, such as overflow_error.
    return "";
} catch (const std::exception& error) {
    // What is left are errors such as out_of_range or bad_alloc. This handler has to stand last,
    // as it would catch the two kinds above too.
    return error.what();
}

}  // namespace

// First all rules on a whole world, then all rules again for each single damage.
TEST_CASE("no field of a record can bring a rule down") {
    const Designs designs = SomeDesigns();
    World whole(designs);
    const size_t count = whole.Damages().size();
    // Were the walk to find little or nothing, the loop below would pass without testing much.
    REQUIRE(count > 500);
    // Stricter than the loop: with whole records not even the permitted errors may come.
    for (const Step& rule : whole.Rules()) CHECK_NOTHROW_MESSAGE(rule.run(), rule.name);

    for (size_t i = 0; i < count; ++i) {
        // A new world each time, so that a failure belongs to one damage and not to what earlier
        // damages or rules left behind.
        World world(designs);
        // A copy, because the list is gone after this line. The step still works, since it points
        // into the world and not into the list.
        const Step damage = world.Damages()[i];
        damage.run();
        // A failure is noted and the loop goes on, so one run shows all the pairs of damage and
        // rule that fail.
        for (const Step& rule : world.Rules())
            if (const auto error = StrayError(rule); !error.empty())
                FAIL_CHECK(damage.name, ", ", rule.name, ": ", error);
    }
}

// The records are whole, but the ids in them lead nowhere: the tables are empty and the config has
// its default values. Here too no error is permitted, not even those that StrayError lets pass.
TEST_CASE("the rules answer without any design or setting") {
    Designs none;
    none.config = std::make_shared<ZVDefaultConfig>();
    World world(none);
    for (const Step& rule : world.Rules()) CHECK_NOTHROW_MESSAGE(rule.run(), rule.name);
}
