/*
 * Plays the inventory operations through a visitor in a test city and checks counts, cash,
 * reported changes and what a later login returns. The first test opens a parcel and a blueprint,
 * the second combines, discards, rides and marks items. Each test builds its own city, so they
 * share no state.
 */
#include "api/economy/item_service.h"
#include "api/tasks/mini_game_service.h"
#include "server/testing/test_city.h"

using namespace server;

namespace {
std::string Naming(const std::string& stack) { return "{'userItemId':'" + stack + "'}"; }
}  // namespace

TEST_CASE("a box gives what it holds, and a blueprint only what is new") {
    TestCity city;
    Visitor ann(city, "ann");
    ann.Get("brownparcel", 2);
    ann.Get("blueprintmuseum", 2);
    const int64_t cash = ann.Cash();
    const auto opened = ann.Do(api::openGiftBox, Naming(ann.StackOf("brownparcel")));
    CHECK(opened->rewardString == "cash=2000&&count(useritem:brick)=2");
    CHECK(Contains(opened->impactedUserData->newUnlockedItemDesignIds, "brick"));
    // One of two parcels is used up, and the reward text turns into 2 bricks and 2000 cash.
    CHECK(std::tuple(ann.Count("brownparcel"), ann.Count("brick"), ann.Cash()) == std::tuple(1, 2, cash + 2000));

    const std::string blueprint = Naming(ann.StackOf("blueprintmuseum"));
    CHECK(Contains(ann.Do(api::openGiftBox, blueprint)->impactedUserData->newUnlockedBuildingDesignIds, "museum1"));
    // Two blueprints were handed out so that the second opening fails because the design is known,
    // not because the stack is empty. The count below shows that the refusal cost nothing.
    CHECK(ann.Try(api::openGiftBox, blueprint)->status->info == "You know this design already.");
    CHECK(ann.Count("blueprintmuseum") == 1);
}

TEST_CASE(
    "combining works with more than the inventory holds; what is thrown away is gone; looks and vehicles are "
    "remembered") {
    TestCity city;
    Visitor ann(city, "ann");
    ann.Get("bike", 1);
    ann.Get("plank", 80);
    ann.Do(api::combineItems, "{'targetDesignId':'lostkite','formula':'count(useritem:plank)=2','targetItemCount':3}");
    // 80 planks less 3 times 2 leave 74.
    CHECK(std::pair(ann.Count("plank"), ann.Count("lostkite")) == std::pair<int64_t, int64_t>(74, 3));

    // Cuts the opening brace off the helper's object, so that its field joins the count in one
    // object.
    ann.Do(api::discardUserItems, "{'count':4," + Naming(ann.StackOf("plank")).substr(1));
    CHECK(ann.Count("plank") == 70);

    CHECK(ann.Do(api::equipVehicle, Naming(ann.StackOf("bike")))->impactedUserData->updatedUserVehicle == "bike");
    // Marked twice, yet the login below must list the plank exactly once.
    for (int i = 0; i < 2; ++i) ann.Do(api::markItemAsChecked, "{'itemDesignId':'plank'}");
    const auto login = ann.LogIn();
    CHECK(login->user->vehicleItemDesignId == "bike");
    CHECK(login->itemDesignUnlock->checkedDesignIds.Get() == std::vector<Text>{"plank"});
    CHECK(Contains(login->itemDesignUnlock->unlockDesignIds, "tradingpoint"));
}
