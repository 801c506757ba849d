/*
 * Starts servers on a temporary folder with files of ready-made players and checks who gets which
 * of them. Each BarePlayer signs in, and the user that comes back shows whether a prepared player
 * or a new one was handed out. The folder outlives the servers, so one started later on it carries
 * on from what the earlier one left. The other cases cover files with mistakes and a command line
 * switch.
 */
#include "api/property/division_service.h"
#include "api/property/place_service.h"
#include "base/files.h"
#include "client/app/script/scripted_player.h"
#include "client/frame/feature_manager.h"
#include "design/costs/cost_reward.h"
#include "model/division/division.h"
#include "model/lists.h"
#include "model/map/place.h"
#include "tests/bare_player.h"

using namespace server;

TEST_CASE("Prepared players are handed out in order and once, and what they have can be played with") {
    const TestFolder folder;
    const std::vector files{client::PlayerFile("landlord"), client::PlayerFile("neighbour")};
    {
        TestServer server(folder, files);
        BarePlayer first(server, "First");
        const ZVUser& user = *first.login->user;
        CHECK((user.userName == "Anton" && !user.IsNewUser() && user.IsHintFinished(UserHintType::CovidWalk)));
        CHECK((user.Level() == 5 && user.Cash() == 2'000'000 && first.login->inBoxMessages.empty()));
        CHECK(user.ownedDivisionCount == 3);
        // The let room is looked up in the login's own data; the query below then has to show the
        // same room as sold in its place.
        const auto let = FindFirst(first.login->divisions, [](const ZVDivision& room) { return room.HasTenant(); });
        const auto rent = first.Do(api::collectRental, "{'collectionType':2}");
        CHECK(rent->divisionRentalDetails.Get().at(0)->rewardObject->Cash() > 0);
        const auto asked =
            first.Do(api::queryPlaceByGooglePlaceId, "{'googlePlaceId':'" + let->googlePlaceId.str() + "'}");
        CHECK(asked->place->IsRoomSold(let->roomCard->floor, let->roomCard->roomNumber));
    }
    // The earlier server is gone but its folder remains. Anton was taken there, so the same two
    // files now yield Bella, and the player after her finds none left and starts as new.
    TestServer again(folder, files);
    CHECK(BarePlayer(again, "Second").login->user->userName == "Bella");
    CHECK(BarePlayer(again, "Third").login->user->IsNewUser());
}

TEST_CASE("A prepared player that nobody took is forgotten when the server starts without it") {
    const TestFolder folder;
    {
        // Nobody signs in here, so the landlord is still waiting when this server ends.
        const TestServer earlier(folder, {client::PlayerFile("landlord")});
    }
    TestServer server(folder);
    CHECK(BarePlayer(server, "First").login->user->IsNewUser());
}

TEST_CASE("A slip in a player's file stops the server's start, and is named") {
    // Each pair is the text of a player's file and a part of the message that the failed start
    // must carry, with the key that leads to the mistake where there is one.
    const std::pair<const char*, const char*> cases[] = {
        {R"({"levle": 3})", "levle is unknown"},
        {R"({"level": "3"})", "level: "},
        {R"({"items": {"sofaa": 1}})", "items: sofaa is unknown"},
        {R"({"rooms": [{"tennant": "cat"}]})", "rooms: tennant is unknown"},
        {R"({"hintsToCome": ["Dice"]})", "Dice"},
        {R"({"like": "slip"})", "cannot read"},
    };
    for (const auto& slip : cases) {
        const TestFolder folder;
        WriteFile(folder.path / "slip.json", slip.first);
        CHECK_THROWS_WITH(TestServer(folder, {folder.path / "slip.json"}), doctest::Contains(slip.second));
    }
}

TEST_CASE("A switch of the command line reaches the game") {
    client::ScriptedPlayer player({.switches = {{"rapid_onboarding", "false"}}, .isFast = true});
    player.Do("arrive on the map");
    CHECK_FALSE(client::FeatureManager::RapidOnboarding);
}
