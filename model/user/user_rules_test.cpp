/*
 * Checks what ZVUser decides about drone flights, VIP items, items used on rooms, mission
 * characters, open tasks, default looks and account texts. Player is a fixture that doctest builds
 * anew for each test case, so a case may replace the config, the designs or fields of the user
 * without touching the others. The context holds the same user object as the fixture, so edits
 * made through user are what the rules read. Time stands still at today, which makes expiry and
 * recharge results exact.
 */
#include <doctest/doctest.h>

#include "base/json.h"
#include "design/config/default_config.h"
#include "design/config/feature_settings.h"
#include "design/config/player_defaults.h"
#include "design/tables/building_design.h"
#include "design/tables/item_design.h"
#include "design/tables/research_design.h"
#include "design/tables/task_design.h"
#include "model/division/division.h"
#include "model/map/droppings.h"
#include "model/others/shared_user.h"
#include "model/testing/test_context.h"
#include "model/user/user.h"
#include "model/user/user_look.h"
#include "model/user/user_side_tables.h"
#include "model/user/user_tasks.h"

using namespace game;

namespace {

// The same instant as the lastUsageDate of the fixture's drone, so no recharge time has passed and
// its 3 charges are still 3 before a flight.
constexpr UtcTime today = std::chrono::sys_days(std::chrono::year(2024) / 5 / 1);

struct Player {
    TestContext context;
    Ref<ZVUser> user = FromJson<ZVUser>(R"({"userAbility":{"droneBatteryCapacity":10},
        "userDrone":{"lastUsageRemainingBattery":3,"lastUsageDate":"2024-05-01T00:00:00.000Z"}})");

    Player() {
        context.user = user;
        context.now = today;
        // A drop at 50 calls for the drone with these settings, one at 10 does not. A case that
        // needs other settings replaces the whole config, so what it leaves out falls back to
        // defaults and not to the values here.
        context.designs.config = FromJson<ZVDefaultConfig>(
            R"({"isCheckingDistance":true,"droneConfig":{"minDistanceToUseDrone":20,"fullRechargePeriodInSeconds":3600}})");
    }
    // The player stands at zero and the drop on the same longitude, so the latitude alone is the
    // distance. The result carries the drone as it would be after the flight; the user's own drone
    // stays as it was, so calls in a row start from the same charges.
    ZVUser::DroneUse Drone(double distance, bool isUsing) const {
        ZVLocation player, drop;
        drop.lat = distance;
        return user->TryUseDrone(context, &player, &drop, isUsing);
    }
};

Ref<ZVDropping> MissionDrop(std::string_view id, std::string_view mission) {
    auto drop = std::make_shared<ZVDropping>();
    drop->droppingId = id;
    drop->droppingType = DroppingType::MissionRelated;
    drop->additionalObjectJson = mission;
    return drop;
}

}  // namespace

TEST_CASE_FIXTURE(Player, "the drone pays for distance") {
    const auto far = Drone(50, true);
    CHECK(far.accepted);
    CHECK(far.info.empty());
    CHECK(far.droneAfter->lastUsageRemainingBattery == 2);

    // A drop at 10 is nearer than the 20 that call for the drone, yet the client flew: the charge
    // is still taken and info records the mismatch. The battery ends at 2 again, not 1, because
    // the first flight was not written back to the user.
    const auto needless = Drone(10, true);
    CHECK(needless.droneAfter->lastUsageRemainingBattery == 2);
    CHECK(needless.info ==
          "Server says not using drone but client used. PlayerLocation:(lat:0,lng0); "
          "DroppingLocation(lat:10,lng0); Distance:10");
    CHECK(Drone(10, false).droneAfter->lastUsageRemainingBattery == 3);

    // With no charge left the far pick-up is refused even when the client says it did not fly, as
    // distances are checked here. The boost then lets a flight through on the empty battery.
    user->userDrone->lastUsageRemainingBattery = 0;
    CHECK_FALSE(Drone(50, false).accepted);
    user->spirits.Edit().push_back(FromJson<ZVSpiritOnUser>(R"({"spiritDesignId":"infinitydronebattery"})"));
    CHECK(Drone(50, true).accepted);
    CHECK(user->TryUseDrone(context, nullptr, nullptr, true).info == "player location is null");
}

TEST_CASE_FIXTURE(Player, "a far pick-up without the drone passes where distances are not checked") {
    // Leaving out isCheckingDistance turns the check off. The pick-up at 50 then passes without a
    // flight, and the 3 charges stay.
    context.designs.config = FromJson<ZVDefaultConfig>(R"({"droneConfig":{"minDistanceToUseDrone":20}})");
    CHECK(Drone(50, false).accepted);
    CHECK(Drone(50, false).droneAfter->lastUsageRemainingBattery == 3);
}

TEST_CASE_FIXTURE(Player, "designs for VIPs") {
    const auto crown = FromJson<ZVItemDesign>(R"({"tags":["viponly"]})");
    // The check returns the reason for a refusal and nothing when the purchase may go on, so a
    // true CHECK means refused. A player who was never a VIP is refused like one whose time ran
    // out.
    CHECK(user->VipBuyableCheck(context, *crown) == "Only VIP can purchase this.");
    user->vipExpiredDate = today - std::chrono::hours(24);
    CHECK(user->VipBuyableCheck(context, *crown));
    CHECK_FALSE(user->VipBuyableCheck(context, *FromJson<ZVItemDesign>("{}")));
    // An expiry equal to now still counts as VIP; one a day back does not.
    user->vipExpiredDate = today;
    CHECK_FALSE(user->VipBuyableCheck(context, *crown));
}

TEST_CASE_FIXTURE(Player, "items to use on rooms") {
    // The two buildings differ in what they pay as rent, cash or gem, and that decides whether the
    // thief item works.
    context.designs.buildings = TableOf<ZVBuildingDesign>({
        R"({"buildingDesignId":"shop","rentalCalculator":{"rentalObjectDesignId":"cash"}})",
        R"({"buildingDesignId":"mine","rentalCalculator":{"rentalObjectDesignId":"gem"}})",
    });
    // Gives the refusal text, or yes when there is none, so allowed and refused uses are compared
    // in the same way.
    const auto use = [&](const char* item, const char* building) {
        ZVDivision room;
        room.buildingDesignId = building;
        return user->CanUseItemOnDivision(context, *FromJson<ZVItemDesign>(item), room).value_or("yes");
    };
    const char* thief = R"({"tags":["usableondivision"],"additionalObjectJson":"{\"usableSubtype\":1}"})";
    CHECK(use(thief, "shop") == "yes");
    CHECK(use(thief, "mine") == "cannot steal rental from a division whose rental is not cash");
    CHECK(use(R"({"tags":["usableonplayer"]})", "shop") == "This item cannot be used on division");
    CHECK(use(R"({"tags":["usableondivision"],"additionalObjectJson":"{}"})", "shop") == "Unknown usableSubType");
    // This item lacks a usableSubtype too, yet the answer names the requirement, so the
    // requirement is tested before the subtype.
    CHECK(use(R"({"tags":["usableondivision"],"additionalObjectJson":"{\"usageRequirementString\":\"gem>5\"}"})",
              "shop") == "Player does not meet the usageRequirementString");
}

TEST_CASE_FIXTURE(Player, "an item for players needs the tag of items for rooms") {
    CHECK(user->CanUseItemOnPlayer(context, *FromJson<ZVItemDesign>(R"({"tags":["usableondivision"]})")));
    CHECK_FALSE(user->CanUseItemOnPlayer(context, *FromJson<ZVItemDesign>(R"({"tags":["usableonplayer"]})")));
}

TEST_CASE_FIXTURE(Player, "which characters of missions stand on the map") {
    // Mission m1 has two tasks: one that is over, with d1 as its publisher, and one still running,
    // with d2 and d3. Finished missions come from two places, the daily list here and the
    // storyline below, and both must hide their publishers.
    ReadJson(*user, R"({"dailyResetData":{"finishedDailyMissionDesignIds":["tried"]},"userTasks":[
        {"linkedMissionDesignId":"m1","progressStatus":3,"publisherNpc":{"droppingId":"d1"}},
        {"taskDesignId":"open","linkedMissionDesignId":"m1","progressStatus":1,"collectRewardNpc":{"droppingId":"d2"},
         "visitNpcProgresses":[{"droppingId":"d3"}]}]})");
    context.storyline = FromJson<ZVUserStoryline>(R"({"finishedStorylineMissionDesignIds":["done"]})");
    const auto shows = [&](const char* id, const char* mission) {
        return user->ShouldShowWithTaskExamine(context, *MissionDrop(id, mission));
    };
    CHECK(shows("d2", R"({"missionDesignId":"m1"})"));
    CHECK(shows("d3", R"({"missionDesignId":"m1"})"));
    CHECK_FALSE(shows("d1", R"({"missionDesignId":"m1"})"));  // of a task that is over
    // A publisher needs no running task that names it, so d1 shows again.
    CHECK(shows("d1", R"({"missionDesignId":"m1","isPublisher":true})"));
    // The player has no task of m2, so its character stays hidden unless alwaysShow is set.
    CHECK_FALSE(shows("d1", R"({"missionDesignId":"m2"})"));
    CHECK(shows("d1", R"({"missionDesignId":"m2","alwaysShow":true})"));
    CHECK_FALSE(shows("d1", R"({"missionDesignId":"done","isPublisher":true})"));
    CHECK_FALSE(shows("d1", R"({"missionDesignId":"tried","isPublisher":true})"));
    CHECK_FALSE(shows("d1", R"({"missionDesignId":"m2","isPublisher":true,"missionRequirementString":"userlevel>9"})"));
    CHECK(shows("d1", "{}"));

    CHECK(user->AssociateTask(*MissionDrop("d3", R"({"missionDesignId":"m1"})"))->taskDesignId == "open");
    CHECK_FALSE(user->AssociateTask(*MissionDrop("d1", R"({"missionDesignId":"m1"})")));
}

TEST_CASE_FIXTURE(Player, "tasks to act on: open designs, and the player's in their place") {
    // Four designs for four outcomes. The design of new is open and not taken, so it is listed
    // itself; taken is replaced by the player's task; done, with status 3, drops out together with
    // its design; old is past its end, but its task with status 2 is still listed.
    context.designs.tasks = TableOf<ZVTaskDesign>({
        R"({"taskDesignId":"new","startDate":"2024-04-30T00:00:00.000Z","expiredDate":"2024-05-02T00:00:00.000Z"})",
        R"({"taskDesignId":"taken","startDate":"2024-04-30T00:00:00.000Z","expiredDate":"2024-05-02T00:00:00.000Z"})",
        R"({"taskDesignId":"done","startDate":"2024-04-30T00:00:00.000Z","expiredDate":"2024-05-02T00:00:00.000Z"})",
        R"({"taskDesignId":"old","expiredDate":"2024-04-02T00:00:00.000Z"})",
    });
    ReadJson(*user, R"({"userTasks":[{"taskDesignId":"taken","taskDesignType":1,"progressStatus":1},
        {"taskDesignId":"done","taskDesignType":1,"progressStatus":3},
        {"taskDesignId":"old","taskDesignType":1,"progressStatus":2}]})");
    std::string ids;
    for (const auto& [design, task] : user->GetAllActionableTasks(context))
        ids += design ? "design:" + design->taskDesignId.str() + " " : "task:" + task->taskDesignId.str() + " ";
    CHECK(ids == "design:new task:taken task:old ");
}

TEST_CASE_FIXTURE(Player, "research is no task once there is none left, but its reward still is") {
    // Research without the panel tag does not count as left: never is still locked at the end, yet
    // unlocking last is enough to remove the task.
    context.designs.research = TableOf<ZVResearchDesign>(
        {R"({"researchDesignId":"last","tags":["shouldshowinresearchpanel"]})", R"({"researchDesignId":"never"})"});
    context.designs.tasks = TableOf<ZVTaskDesign>({R"({"taskDesignId":"think","startDate":"2024-04-30T00:00:00.000Z",
        "expiredDate":"2024-05-02T00:00:00.000Z","objectObjectives":[{"objectiveFlag":4194304,"objectiveValue":1}]})"});
    CHECK(user->GetAllActionableTasks(context).size() == 1);
    context.research = FromJson<ZVUserResearch>(R"({"unlockDesignIds":["last"]})");
    CHECK(user->GetAllActionableTasks(context).empty());
    ReadJson(*user, R"({"userTasks":[{"taskDesignId":"think","taskDesignType":1,"progressStatus":2,
        "objectProgresses":[{"progressValue":1}]}]})");
    CHECK(user->GetAllActionableTasks(context).size() == 1);
}

TEST_CASE_FIXTURE(Player, "empty parts of the look are filled by gender") {
    const auto defaults = FromJson<ZVUserDefault>(
        R"({"maleDefaultHairDesignId":"short","femaleDefaultHairDesignId":"long","eyeDefaultDesignId":"blue"})");
    // The look starts with green eyes and no hair, which tells a kept part from a filled one: the
    // default blue must not appear, while the hair follows the gender.
    const auto filled = [&](GenderType gender) {
        ZVUser player;
        player.genderType = gender;
        player.userLookString = R"({"eyesDesignId":"green"})";
        CHECK(player.GiveDefaultForMissiongParts(*defaults));
        const auto look = FromJson<UserLookConfig>(player.userLookString);
        return look->hairDesignId.str() + " " + look->eyesDesignId.str();
    };
    CHECK(filled(GenderType::Female) == "long green");
    CHECK(filled(GenderType::Male) == "short green");
    // An unknown gender leaves the hair empty without an error, whereas the value 7 below throws.
    CHECK(filled(GenderType::Unknown) == " green");
    user->genderType = GenderType(7);
    CHECK_THROWS(user->GiveDefaultForMissiongParts(*defaults));
}

TEST_CASE_FIXTURE(Player, "account texts") {
    CHECK(user->HashedEmail() == "*");
    CHECK(user->GetAuthPlatformString().empty());
    user->email = "ångström@example.com";
    // Characters are counted, not bytes: the name has 8 letters, or 10 bytes in UTF-8, and the
    // first and last stay around 6 stars.
    CHECK(user->HashedEmail() == "å******m@example.com");
    user->email = "@";
    CHECK(user->HashedEmail() == "*");
    ReadJson(*user, R"({"platformUserInfo":{"a":{"signInProvider":"one"},"b":{"signInProvider":"two"}}})");
    CHECK(user->GetAuthPlatformString() == "one, two");
    CHECK(user->SignInProviders().size() == 3);
}
