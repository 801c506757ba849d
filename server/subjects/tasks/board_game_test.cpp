/*
 * Gives one visitor four rooms of different designs, searches for a match twice, and compares the
 * second answer with her own data.
 */
#include "api/tasks/mini_game_service.h"
#include "server/testing/test_city.h"

using namespace server;

TEST_CASE("a match is against somebody made up, who has the player's dearest rooms, and costs nothing") {
    TestCity city;
    Visitor ann(city, "ann");
    ann.Get("cash", 1'000'000);
    // Four rooms for three places: the vacant one has to be left out, although it is on the first
    // floor bought.
    const char* designs[] = {"vacant", "familyflat", "apartment1", "onebedflat"};
    for (int floor = 1; floor <= 4; ++floor) {
        const auto room = city.store.Find<ZVDivision>(ann.Buy(floor)->divisionId);
        room->buildingDesignId = designs[floor - 1];
        city.store.Put(*room);
    }
    const int64_t cash = ann.Cash();
    ann.Do(api::searchBoardGame);
    const auto match = ann.Do(api::searchBoardGame);
    // The first search was made only so that the count can be seen to go up with each one.
    CHECK(match->updatedPlayedPvpGameCount == 2);
    CHECK(match->firstUser->userId == ann.userId);
    CHECK(match->secondUser->Cash() == cash);
    CHECK(match->secondUser->Level() == match->firstUser->Level());
    CHECK((match->firstUserTenant && match->secondUserTenant));
    REQUIRE(match->firstDivisions.size() == 3);
    REQUIRE(match->secondDivisions.size() == 3);
    for (std::size_t i = 0; i < 3; ++i) {
        const ZVDivision &own = *match->firstDivisions.Get()[i], &copy = *match->secondDivisions.Get()[i];
        CHECK(own.buildingDesignId != "vacant");
        CHECK(copy.buildingDesignId == own.buildingDesignId);
        CHECK(copy.divisionId != own.divisionId);
        CHECK(copy.ownerId == match->secondUser->userId);
    }
    CHECK(ann.Cash() == cash);
    // She must still have just the four rooms she bought, so none of the opponent's copies may
    // have ended up among hers.
    CHECK(ann.LogIn()->divisions.size() == 4);
}
