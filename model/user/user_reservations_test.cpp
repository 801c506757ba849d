/*
 * Checks that amounts reserved for a pending request leave the player's visible stacks and come
 * back on release. The fixture reads four stacks from JSON; tests reserve through a stack, a
 * currency or a cost, and feed in server updates through Receive. Visible counts are the stored
 * count less the reservations of all keys, so the expected numbers follow from those two.
 */
#include <doctest/doctest.h>

#include "base/json.h"
#include "design/costs/cost_reward.h"
#include "model/user/impacted_user_data.h"
#include "model/user/user.h"
#include "model/user/user_items.h"

using namespace game;

namespace {

constexpr auto mode = ReleaseMode::OnAnyAPIState;

struct Player {
    ZVUser user;

    Player() {
        ReadJson(user, R"({"userItems":{
            "c":{"userItemId":"c","itemDesignId":"cash","count":100}, "g":{"userItemId":"g","itemDesignId":"gem","count":20},
            "s":{"userItemId":"s","itemDesignId":"savings","count":100},
            "t":{"userItemId":"t","itemDesignId":"table","count":5}}})");
    }
    Ref<ZVUserItem> Stack(std::string_view id) const { return user.GetUserItemByIUserItemId(id); }
    void Receive(const char* stacks) {
        user.NewUserItemDataReceieve(FromJson<ImpactedUserData>(stacks)->impactedUserItems);
    }
};

}  // namespace

TEST_CASE_FIXTURE(Player, "reserved amounts leave the visible count until they are released") {
    const auto table = Stack("t");
    user.ReserveClientResource(table, "a", 2, mode, false);
    user.ReserveClientResource(table, "b", 1, mode, false);
    // 5 stored, less 2 for "a" and 1 for "b".
    CHECK(table->count() == 2);
    CHECK(table->Quantity() == 2);
    CHECK(table->ModelVersion == 2);
    CHECK(user.ModelVersion == 2);
    // JSON carries the visible count of 2, while equality goes by the stored 5, so a reservation
    // does not make a stack differ from the server's.
    CHECK(ToJson(*table) == R"({"userItemId":"t","itemDesignId":"table","count":2})");
    CHECK(*table == *FromJson<ZVUserItem>(R"({"userItemId":"t","itemDesignId":"table","count":5})"));

    // The visible count follows the stored one at once: 8 - 3 = 5, then 8 - 1 = 7 when "a" is
    // released.
    table->storedCount = 8;
    CHECK(table->count() == 5);
    user.ReleaseReservedClientResource("a");
    CHECK(table->count() == 7);
    CHECK(table->ModelVersion == 3);
    // An unknown key is ignored and leaves the version at 3: two reservations and one release.
    user.ReleaseReservedClientResource("unknown");
    CHECK(user.ModelVersion == 3);

    // Copying in another user's data must not drop the reservations; "b" still holds 1.
    user.CopyFrom(*FromJson<ZVUser>("{}"));
    CHECK(user.ClientReservedResourceCount(*table) == 1);
}

TEST_CASE_FIXTURE(Player, "a key used again adds or replaces, and takes the new release mode") {
    user.ReserveClientResource(CurrencyType::Cash, "ride", 30, mode, true);
    // Replaces the 30, so 60 remain; the 5 below is added to the 40, which leaves 55.
    user.ReserveClientResource(CurrencyType::Cash, "ride", 40, mode, true);
    CHECK(user.Cash() == 60);
    const auto reservation =
        user.ReserveClientResource(CurrencyType::Cash, "ride", 5, ReleaseMode::OnAPISuccess, false);
    CHECK(user.Cash() == 55);
    CHECK(reservation->CurrentReleaseMode == ReleaseMode::OnAPISuccess);
    CHECK(reservation->ClientReservedResourceElements.size() == 1);
}

TEST_CASE_FIXTURE(Player, "only cash and gems can be reserved by currency") {
    CHECK(user.ReserveClientResource(CurrencyType::Gem, "x", 7, mode, false));
    CHECK(user.Gem() == 13);
    // Refused without touching the reservation already under the same key, hence the version of 1.
    CHECK_FALSE(user.ReserveClientResource(CurrencyType::InfluencePoint, "x", 7, mode, false));
    CHECK(user.ModelVersion == 1);
}

TEST_CASE_FIXTURE(Player, "a deposit shows in both stacks at once") {
    user.ReserveClientResource(Stack("c"), "ATM", 50, mode, false);
    // A negative amount shows as a gain: 100 - (-50) = 150.
    user.ReserveClientResource(Stack("s"), "ATM", -50, mode, false);
    CHECK(user.Cash() == 50);
    CHECK(user.Savings() == 150);
    user.ReleaseReservedClientResource("ATM");
    CHECK(user.Cash() == 100);
    CHECK(user.Savings() == 100);
}

TEST_CASE_FIXTURE(Player, "a cost that the player cannot meet in full is reserved in part") {
    CostRewardObject cost;
    cost.SetCount("cash", 100);
    cost.SetCount("chair", 2);
    // The player has no chairs, so the last item yields null although the cash before it was
    // booked.
    CHECK_FALSE(user.ReserveClientResource(cost, "sofa", mode, false));
    CHECK(user.Cash() == 0);
    user.ReleaseReservedClientResource("sofa");
    CHECK(user.Cash() == 100);
}

TEST_CASE_FIXTURE(Player, "a stack that is all reserved disappears, and returns if the request fails") {
    // Held here because the lookup by id stops finding the stack once it is withheld, and a
    // subcase still needs it.
    const auto table = Stack("t");
    user.ReserveClientResource(table, "market", 2, mode, false);
    // The server now stores 2, and all 2 are reserved, so nothing is left to show.
    Receive(R"({"impactedUserItems":[{"userItemId":"t","itemDesignId":"table","count":2}]})");
    CHECK_FALSE(Stack("t"));
    // doctest runs the test case from the top for each subcase, with a new player.
    SUBCASE("the request failed") {
        user.ReleaseReservedClientResource("market");
        REQUIRE(Stack("t"));
        CHECK(Stack("t")->count() == 2);
    }
    SUBCASE("less is asked for") {
        // Replacing 2 by 1 leaves one of the 2 stored, enough for the stack to return without a
        // release.
        user.ReserveClientResource(table, "market", 1, mode, true);
        REQUIRE(Stack("t"));
        CHECK(Stack("t")->count() == 1);
    }
    SUBCASE("the items are gone") {
        // With nothing stored any more, the release must not bring the stack back.
        Receive(R"({"impactedUserItems":[{"userItemId":"t","itemDesignId":"table","count":0}]})");
        user.ReleaseReservedClientResource("market");
        CHECK_FALSE(Stack("t"));
    }
}
