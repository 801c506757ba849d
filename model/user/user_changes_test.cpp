/*
 * Feeds change sets written as JSON through UserImpactComesIn and checks where each part ends up.
 * The results are read in three places: the player, the side tables in the context, and the text
 * that Receiver builds from the calls it gets. ModelVersion is checked too, since it shows how
 * often a change was announced. Each case starts with a newly built Player, so no case depends on
 * another.
 */
#include <doctest/doctest.h>

#include "base/json.h"
#include "design/designs.h"
#include "model/division/tenants.h"
#include "model/map/droppings.h"
#include "model/testing/test_context.h"
#include "model/user/impacted_user_data.h"
#include "model/user/user.h"
#include "model/user/user_items.h"
#include "model/user/user_side_tables.h"
#include "model/user/user_tasks.h"

using namespace game;

namespace {

// Notes what would go to the store, in order.
struct Receiver : ImpactReceiver {
    // Each call adds a word and a space, so one comparison checks both which calls came and their
    // order. Expected texts therefore end with a space.
    std::string received;
    void NewDataReceived(const List<ZVAchievement>&) override { received += "achievements "; }
    void NewDataReceived(const List<ZVDropping>&) override { received += "droppings "; }
    void NewDataReceived(const Ref<ZVUserUberJobPool>&) override { received += "rides "; }
    void NewUJournalMessageReceieve(const List<ZVUserInBoxMessage>&) override { received += "messages "; }
    void TaskComplete(const Ref<ZVUserTask>& task) override { received += "task:" + task->taskDesignId.str() + " "; }
};

// The starting state is chosen to make changes visible: a drone with a design, a division count
// above zero, and one currency and one ordinary item with five each.
struct Player {
    TestContext context;
    Receiver receiver;
    Ref<ZVUser> user = FromJson<ZVUser>(R"({"userDrone":{"droneDesignId":"kite"},"ownedDivisionCount":3,"userItems":{
        "g":{"userItemId":"g","itemDesignId":"gem","count":5}, "t":{"userItemId":"t","itemDesignId":"table","count":5}}})");

    Player() {
        // The context and the fixture share this one object, so rules that look up the player
        // through the context see the same changes.
        context.user = user;
        context.purchases = FromJson<ZVUserIapInfo>(R"({"purchasedOnceOnlyIaps":["starter"]})");
        // "drone" here, like "starter" and "shop" in the neighbouring tables, is sent again later
        // to show how each table treats a repeated id.
        context.research = FromJson<ZVUserResearch>(R"({"unlockDesignIds":["drone"]})");
        context.storyline = std::make_shared<ZVUserStoryline>();
        context.tenants = std::make_shared<ZVUserTenant>();
        context.itemDesigns = std::make_shared<ZVUserUnlock>();
        context.buildingDesigns = FromJson<ZVUserUnlock>(R"({"unlockDesignIds":["shop"]})");
        context.cosmeticDesigns = std::make_shared<ZVUserUnlock>();
    }
    void Receive(const char* changes) {
        // The parsed changes live until the end of this statement, which is long enough for the
        // call; records that the player takes over live on through their own references.
        user->UserImpactComesIn(context, receiver, FromJson<ImpactedUserData>(changes).get());
    }
};

}  // namespace

TEST_CASE_FIXTURE(Player, "stacks are updated, added and dropped") {
    // Fetched before the change, so the checks below prove that the held stack itself was updated
    // and not replaced.
    const auto table = user->GetUserItemByIUserItemId("t");
    // One list covers an ordinary update, a currency at zero, a new stack, a null entry and an
    // unknown stack at zero.
    Receive(R"({"impactedUserItems":[{"userItemId":"t","itemDesignId":"table","count":7},
                                     {"userItemId":"g","itemDesignId":"gem","count":0},
                                     {"userItemId":"n","itemDesignId":"new","count":3}, null,
                                     {"userItemId":"z","itemDesignId":"none","count":0}]})");
    CHECK(table->count() == 7);
    CHECK(table->ModelVersion == 1);
    CHECK(user->GetUserItemByIUserItemId("g"));  // currencies stay
    CHECK(user->GetUserItemByIUserItemId("n")->count() == 3);
    CHECK_FALSE(user->GetUserItemByIUserItemId("z"));
    // Five entries, but one step, because the list counts as a single change.
    CHECK(user->ModelVersion == 1);
    // The same zero that left the currency in place removes an ordinary item.
    Receive(R"({"impactedUserItems":[{"userItemId":"t","itemDesignId":"table","count":0}]})");
    CHECK_FALSE(user->GetUserItemByIUserItemId("t"));
}

TEST_CASE_FIXTURE(Player, "everything else goes where it belongs") {
    // Some lists are present but empty: they must still reach the receiver, as only absent ones
    // are held back.
    Receive(R"({"impactedUserTasks":[{"taskDesignId":"walk","progressStatus":2},{"taskDesignId":"buy"}],
        "impactedAchievements":[], "impactedSpiritOnUsers":[{"spiritId":"s"}], "impactedInBoxMessages":[],
        "newUnlockedResearchDesignIds":["drone"], "newUnlockedBuildingDesignIds":["shop","inn"],
        "newUnlockedCosmeticDesignIds":["cap"], "newUnlockedItemDesignIds":["sofa"],
        "updateSingleUserTenants":[{"tenantDesignId":"chef","happiness":4}],
        "newlyFinishedStorylineMissionDesignIds":["m1"], "newPrivateDroppings":[],
        "impactedReservedResource":[{"propertyAuctionId":"A","amount":500,"currencyType":1}],
        "userDrone":{"droneDesignId":"","lastUsageRemainingBattery":9}, "updatedUserAbility":{"inventoryCapacity":50},
        "userUberJobPool":{}, "updatedUserVehicle":"bike", "updatedOwnedDivisionCount":0,
        "updatedDivisionScore":5000000000, "newlyBoughtPromotions":["starter","gold"], "spaceOfItemOnTheWay":4})");

    // The order follows the calls in UserImpactComesIn. "buy" carries no finished status, so it is
    // stored without being reported.
    CHECK(receiver.received == "task:walk achievements messages droppings rides ");
    CHECK(user->userTasks.size() == 2);
    CHECK(user->ModelVersion == 3);  // a task each, the spirits together
    CHECK(user->spirits.size() == 1);
    // "drone" appears twice because research ids are appended without a search; "shop" below stays
    // single.
    CHECK(ToJson(*context.research) == R"({"unlockDesignIds":["drone","drone"],"underResearches":[]})");
    CHECK(ToJson(*context.buildingDesigns) == R"({"unlockDesignIds":["shop","inn"],"checkedDesignIds":[]})");
    CHECK(context.buildingDesigns->ModelVersion == 1);
    CHECK(context.cosmeticDesigns->unlockDesignIds.size() == 1);
    CHECK(context.itemDesigns->unlockDesignIds.size() == 1);
    CHECK((*context.tenants->tenants.Find("chef"))->happiness == 4);
    CHECK(context.storyline->finishedStorylineMissionDesignIds.size() == 1);
    CHECK(user->ReservedCash() == 500);
    CHECK(user->userDrone->droneDesignId == "kite");  // one without a design is no drone
    // The 9 came with an empty design id, so the whole record was turned down.
    CHECK(user->userDrone->lastUsageRemainingBattery == 0);
    CHECK(user->userAbility->inventoryCapacity == 50);
    CHECK(user->vehicleItemDesignId == "bike");
    // The player began with 3, so this shows that a zero which was sent differs from a value left
    // out.
    CHECK(user->ownedDivisionCount == 0);
    // Larger than 2147483647, so the check would fail if the score passed through 32 bits on its
    // way.
    CHECK(user->userDivisionScore == 5000000000);
    CHECK(ToJson(*context.purchases) == R"({"purchasedOnceOnlyIaps":["starter","gold"]})");
    CHECK(user->spaceOfItemOnTheWay == 4);
}

// The members sent here are ones that UserImpactComesIn does not read, and the second call passes
// no changes at all.
TEST_CASE_FIXTURE(Player, "absent members change nothing") {
    // Comparing the whole player as JSON also catches changes in fields that no check names.
    const std::string before = ToJson(*user);
    Receive(R"({"newUserAudit":[{}],"updatedConglomerateItems":[{}],"updatedConglomerateDesignLevel":2})");
    user->UserImpactComesIn(context, receiver, nullptr);
    CHECK(ToJson(*user) == before);
    CHECK(user->ModelVersion == 0);
    CHECK(receiver.received.empty());
    // Would be 1 if UpdateUnlocks were called for an absent list.
    CHECK(context.buildingDesigns->ModelVersion == 0);
}

TEST_CASE_FIXTURE(Player, "a known task takes the new values and counts as complete each time") {
    Receive(R"({"impactedUserTasks":[{"taskDesignId":"walk","progressStatus":2}]})");
    // Held from the first round, so the title seen below proves that the second one was merged
    // into the same object.
    const auto task = *user->userTasks.begin();
    Receive(R"({"impactedUserTasks":[{"taskDesignId":"walk","progressStatus":2,"title":"Walk"}]})");
    CHECK(user->userTasks.size() == 1);
    CHECK(task->title == "Walk");
    // Twice, since completion is reported on each arrival and not on the change of status.
    CHECK(receiver.received == "task:walk task:walk ");
}
