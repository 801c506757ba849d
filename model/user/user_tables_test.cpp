/*
 * Checks the player's tables and the rows in them, from tenants, ride jobs and unlocks to
 * achievements, the journal, friendships and rewards. Records are read from short JSON texts, and
 * what a text leaves out keeps its default, which several cases rely on. Many checks are about
 * identity: comparing two Refs compares pointers, which tells whether a table kept the object it
 * was given or copied the values into its own. ModelVersion shows whether a change was counted.
 */
#include <doctest/doctest.h>

#include "base/json.h"
#include "design/costs/cost_reward.h"
#include "design/costs/cost_reward_string.h"
#include "design/tables/item_design.h"
#include "design/tables/task_design.h"
#include "model/division/division.h"
#include "model/division/tenants.h"
#include "model/others/market.h"
#include "model/others/social.h"
#include "model/testing/test_context.h"
#include "model/user/user.h"
#include "model/user/user_audits.h"
#include "model/user/user_items.h"
#include "model/user/user_side_tables.h"
#include "model/user/user_tasks.h"

using namespace game;

namespace {
constexpr auto today = std::chrono::sys_days(std::chrono::year(2024) / 5 / 1);
}

TEST_CASE("tenants are kept by design") {
    TestContext context;
    context.now = today;
    ZVUserTenant table;
    // Tenants a and c live in a room and leave a month after now; b has an empty room id and so is
    // not in use.
    ReadJson(table, R"({"tenants":{
        "a":{"livedInDivision":"r","leavingDate":"2024-06-01T00:00:00.000Z"}, "b":{"livedInDivision":""},
        "c":{"livedInDivision":"r","leavingDate":"2024-06-01T00:00:00.000Z"}}})");
    CHECK(table.InUseTenantDesignIds(context) == std::vector<Text>{"a", "c"});
    const auto created = table.FindByTenantDesignId("d");
    // The second search must return the object that the first one added, not another new one.
    CHECK(table.FindByTenantDesignId("d") == created);
    const auto tenant = FromJson<ZVSingleUserTenant>(R"({"tenantDesignId":"e","happiness":5})");
    const auto stored = table.CreateOrUpdate(*tenant);
    // The table keeps a record of its own with equal values, so later changes to the passed tenant
    // do not reach it. The copy raises the version of the new record from 0 to 1.
    CHECK(stored != tenant);
    CHECK(*stored == *tenant);
    CHECK(stored->ModelVersion == 1);
}

TEST_CASE("ride jobs on offer for the vehicle in use") {
    TestContext context;
    context.now = today;
    context.user = std::make_shared<ZVUser>();
    context.designs.items = TableOf<ZVItemDesign>({R"({"itemDesignId":"mini","tags":["car"]})"});
    // The jobs cover the ways to drop out: walk is for another vehicle type, late ends exactly
    // now, and done is finished. The tag car makes mini a vehicle of type 3, so with it done and
    // drive are valid, and drive alone is active.
    const auto pool = FromJson<ZVUserUberJobPool>(R"({"uberJobs":[
        {"uberJobDesignId":"walk","createdByVehicleType":0,"expiredDate":"2024-05-01T00:01:00.000Z"},
        {"uberJobDesignId":"late","createdByVehicleType":3,"expiredDate":"2024-05-01T00:00:00.000Z"},
        {"uberJobDesignId":"done","createdByVehicleType":3,"expiredDate":"2024-05-01T00:01:00.000Z","isFinished":true},
        {"uberJobDesignId":"drive","createdByVehicleType":3,"expiredDate":"2024-05-01T00:01:00.000Z"}]})");
    // The user has no vehicle yet, so the job for walkers is the one on offer.
    CHECK(pool->GetValidJobs(context).at(0)->uberJobDesignId == "walk");
    context.user->vehicleItemDesignId = "mini";
    CHECK(pool->GetValidJobs(context).size() == 2);
    CHECK(pool->GetActiveJobs(context).at(0)->uberJobDesignId == "drive");
}

TEST_CASE("unlocked designs are listed once") {
    TestContext context;
    const List<Text> abc{"a", "b", "c"};
    ZVUserUnlock table;
    table.unlockDesignIds = {"b"};
    // The list starts with b. The batch adds a, meets b, reports it and stops, so c is not reached
    // and a stays.
    table.TryAddRange(context, abc, true);
    CHECK(table.unlockDesignIds.Get() == std::vector<Text>{"b", "a"});
    CHECK(context.reports.at(0).message == "Player already has design b");
    // Without the check the known a and b are passed over in silence and c is added, which makes
    // 3. The report count below stays at 1.
    table.TryAddRange(context, abc, false);
    CHECK(table.unlockDesignIds.size() == 3);
    CHECK_FALSE(table.TryAdd(context, "c", false));
    CHECK(context.reports.size() == 1);
    // Adding does not touch the version; UpdateUnlocks does, as the second table shows.
    CHECK(table.ModelVersion == 0);

    ZVUserUnlock empty;
    empty.UpdateUnlocks(context, {"x", "x"});
    CHECK(empty.unlockDesignIds.size() == 2);  // the first list is taken as it is
    CHECK(empty.ModelVersion == 1);
}

TEST_CASE("a task's progress is that of its first objective") {
    TestContext context;
    context.designs.tasks =
        TableOf<ZVTaskDesign>({R"({"taskDesignId":"walk","visitPlayableLocationObjectives":[{"objectiveValue":3}]})"});
    // The one location progress is 3, equal to the goal of 3. Of the four characters two are
    // visited; the unvisited and the null entry are not counted.
    const auto task =
        FromJson<ZVUserTask>(R"({"taskDesignId":"walk","visitPlayableLocationProgresses":[{"processValue":3}],
        "visitNpcProgresses":[{"isVisited":true},{},{"isVisited":true},null]})");
    CHECK(task->ProgressAmount() == 3);
    CHECK(task->VisitNPCProgressAmount() == 2);
    CHECK(task->IsCollectable(context));  // a status that was never set is none of the known ones
    task->progressStatus = ProgressStatus::RewardCollected;
    CHECK_FALSE(task->IsCollectable(context));
    task->progressStatus = ProgressStatus::Finished;
    // Progress on objects goes before progress on locations, and its first entry before the rest,
    // so the amount falls from 3 to 2. That is below the goal, and the status Finished does not
    // make up for it.
    ReadJson(*task, R"({"objectProgresses":[{"progressValue":2},{"progressValue":9}]})");
    CHECK(task->ProgressAmount() == 2);
    CHECK_FALSE(task->IsCollectable(context));
    task->taskDesignId = "unknown";
    CHECK_FALSE(task->IsCollectable(context));
}

TEST_CASE("achievements") {
    TestContext context;
    context.designs.achievements =
        TableOf<ZVAchievementDesign>({R"({"achievementDesignId":"rich","goalValue":10,"rewardString":"gem=5"})",
                                      R"({"achievementDesignId":"free"})"});
    ZVUserAchievement table;
    const auto rich = FromJson<ZVAchievement>(R"({"achievementDesignId":"rich","achievementProcessValue":5})");
    // The table stores this very object, so rich can be used below to see what the table holds.
    table.AddOrUpdateAchievement(rich);
    CHECK(rich->ProgressPercentage(context) == 0.5f);
    CHECK_FALSE(rich->IsCollectable(context));
    CHECK(rich->Reward(context)->Gem() == 5);
    // Equal pointers show that the reward is worked out once and then kept.
    CHECK(rich->Reward(context) == rich->Reward(context));
    // The values are copied into the stored record, so rich now reads 15. Against the goal of 10
    // that would be 1.5, and the share is capped at 1.
    table.AddOrUpdateAchievement(
        FromJson<ZVAchievement>(R"({"achievementDesignId":"rich","achievementProcessValue":15})"));
    CHECK(table.achievements.size() == 1);
    CHECK(rich->ProgressPercentage(context) == 1);
    CHECK(rich->IsCollectable(context));
    // A goal of 0 gives 0 instead of a division by zero, and an unknown design gives an empty
    // reward instead of null.
    CHECK(FromJson<ZVAchievement>(R"({"achievementDesignId":"free"})")->ProgressPercentage(context) == 0);
    CHECK(FromJson<ZVAchievement>(R"({"achievementDesignId":"gone"})")->Reward(context)->allItems.empty());
}

TEST_CASE("the journal") {
    TestContext context;
    // Room r is the one that can be found, so a purchase of x, or one without any details, falls
    // back to the word Property.
    context.divisions = {FromJson<ZVDivision>(R"({"divisionId":"r","address":{"address":"5 High St"}})")};
    const auto line = [&](const char* audit) { return FromJson<ZVUserAudit>(audit)->ToString(context); };
    const std::pair<const char*, const char*> cases[] = {
        {R"({"auditType":2,"objectJson":"{\"title\":\"Walk\"}"})", "Task Expired: Walk"},
        {R"({"auditType":2,"objectJson":"{}"})", "Task Expired: Unknown Task"},
        {R"({"auditType":7,"objectJson":"{\"content\":\"Hi\"}"})", "Hi"},
        {R"({"auditType":7,"objectJson":"[broken"})", "** Deleted Message **"},
        {R"({"auditType":12,"objectJson":"{\"divisionId\":\"x\",\"finalPrice\":1234567}"})",
         "Property was purchased for: $1,234,567"},
        {R"({"auditType":12,"objectJson":"{\"divisionId\":\"r\",\"finalPrice\":-1}"})",
         "5 High St purchased for: Unknown Amount"},
        {R"({"auditType":12})", "Property was purchased for: Unknown Amount"},
        {R"({"auditType":5,"objectJson":"{}"})", ""},
    };
    for (const auto& [audit, text] : cases) CHECK(line(audit) == text);

    List<ZVUserAudit> audits;
    // The newest comes first, so type 12 of May 3 stands before type 2 of May 2. The entry whose
    // date cannot be read goes last but is kept, while type 5, which has an empty line above, is
    // left out.
    for (const char* audit :
         {R"({"auditType":2,"recordDate":"2024-05-02T00:00:00.000Z"})", R"({"auditType":5})",
          R"({"auditType":12,"recordDate":"2024-05-03T00:00:00.000Z"})", R"({"auditType":7,"recordDate":"no date"})"})
        audits.Edit().push_back(FromJson<ZVUserAudit>(audit));
    std::string order;
    for (const auto& audit : ZVUserAudit::GetShowableAudits(audits))
        order += std::to_string(int(audit->auditType)) + " ";
    CHECK(order == "12 2 7 ");
}

TEST_CASE("a listing is updated in place") {
    ZVUserItemsOnSale table;
    const auto listing = FromJson<ZVMarketPlaceItem>(R"({"marketSaleId":"s","price":5})");
    table.AddMarketPlaceItem(listing);
    // The same marketSaleId updates the first record, so listing shows the new price and version
    // 1. The other id adds a second row.
    table.AddMarketPlaceItem(FromJson<ZVMarketPlaceItem>(R"({"marketSaleId":"s","price":6})"));
    table.AddMarketPlaceItem(FromJson<ZVMarketPlaceItem>(R"({"marketSaleId":"t"})"));
    CHECK(table.marketPlaceItems.size() == 2);
    CHECK(listing->price == 6);
    CHECK(listing->ModelVersion == 1);
}

TEST_CASE("who follows whom") {
    const auto friendship =
        FromJson<ZVFriendship>(R"({"user1Id":"a","user2Id":"b","user1FriendStatus":1,"user2FriendStatus":2})");
    CHECK(friendship->IsFollowing("a"));
    CHECK_FALSE(friendship->IsFollower("a"));
    CHECK(friendship->IsFollower("b"));
    CHECK_FALSE(friendship->IsFollowing("stranger"));
    CHECK(friendship->IsFollower("stranger"));
    CHECK(friendship->TheOtherUserId("a") == "b");
    CHECK_FALSE(friendship->AreFriends());
    // Following in one direction does not make friends, but this friend type does, with the follow
    // states unchanged.
    friendship->friendType = FriendType::FacebookFriend;
    CHECK(friendship->AreFriends());
    friendship->UnFollow("a");
    CHECK_FALSE(friendship->IsFollowing("a"));
}

TEST_CASE("roles in a guild") {
    ZVConglomerateMember member;
    using enum ConglomerateMemberRole;
    member.conglomerateMemberRole = President;
    // A president may move a vice president down to manager, while a vice president may not raise
    // a member to the own rank.
    CHECK(member.CanChangeMemberRoleTo(VicePresident, Manager));
    member.conglomerateMemberRole = VicePresident;
    CHECK_FALSE(member.CanChangeMemberRoleTo(Member, VicePresident));
    CHECK(member.CanChangeAnnouncement());
    member.conglomerateMemberRole = Member;
    CHECK_FALSE(member.CanChangeAnnouncement());
}

TEST_CASE("rows that lists and the calendar show") {
    TestContext context;
    context.user = FromJson<ZVUser>(R"({"userId":"b"})");
    const Ref<IUserId> row = FromJson<ZVFriendship>(R"({"user1Id":"a","user1Name":"Ann","user2Id":"b"})");
    // The current user is b, so the row shows the other side of the friendship.
    CHECK(row->UserId(context) == "a");
    CHECK(row->UserName(context) == "Ann");

    const auto table = FromJson<ZVUserAchievement>(R"({"achievements":{"first":{"achievementProcessValue":2}}})");
    // The record itself has no achievementDesignId, so it is found by its key in the table.
    CHECK(ZVAchievement::FindByAchievementDesignId(table.get(), "first")->achievementProcessValue == 2);
    CHECK_FALSE(ZVAchievement::FindByAchievementDesignId(table.get(), "second"));
    CHECK_FALSE(ZVAchievement::FindByAchievementDesignId(nullptr, "first"));

    const auto reward = FromJson<ZVDailyReward>(R"({"rewardString":"cash=5+userlevel"})");
    // Makes sure that the level term really adds something when a player is counted in; otherwise
    // the next check would prove nothing.
    REQUIRE(CostRewardStringHelper::ExtractFromString(context, reward->rewardString)->Cash() > 5);
    CHECK(reward->CostRewardObject(context)->Cash() == 5);  // the same for every player
}
