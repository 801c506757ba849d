#include "server/city/people.h"

#include "api/property/division_service.h"
#include "model/user/look_parts.h"
#include "server/testing/test_city.h"

using namespace server;

TEST_CASE("residents wear what exists, and only what their gender may") {
    TestCity city;
    Visitor ann(city, "ann");
    city.As(ann.userId, [](Player& player) {
        for (const Resident& resident : AllResidents())
            for (const LookPart& part : LookParts()) {
                const bool isWorn = part.onlyFor == GenderType::Unknown || part.onlyFor == resident.genderType;
                const Text& id = (*resident.look).*part.field;
                CAPTURE(resident.userName.str() + " " + id.str());
                REQUIRE(id.empty() != isWorn);
                if (!isWorn) continue;
                const auto design = player.GetDesigns().cosmetics.FindById(id);
                REQUIRE(design);
                CHECK(part.Takes(*design));
                CHECK(design->HasDesignTag(resident.genderType == GenderType::Male ? "male" : "female"));
            }
    });
}

TEST_CASE("a newcomer passes the first resident within an hour") {
    TestCity city;
    Visitor ann(city, "ann");
    ann.Buy(1);
    ann.Let(1, "greataunt");
    city.now += 1h;
    ann.Do(api::collectRental, "{'collectionType':2}");
    city.As(ann.userId, [](Player& player) {
        const auto isBehind = [&](const Resident& resident) {
            return ScoreOf(resident, player.UtcNow()) < player.user.TotalScore();
        };
        const auto passed = std::ranges::count_if(AllResidents(), isBehind);
        CHECK(passed >= 1);
        CHECK(passed < 12);
    });
}

TEST_CASE("others learn a player's wealth, but neither address nor keys") {
    TestCity city;
    Visitor ann(city, "ann"), bob(city, "bob");
    city.As(bob.userId, [](Player& player) {
        player.user.email = "bob@example.org";
        player.Change("gem", 7);
        player.Save();
    });
    city.As(ann.userId, [&](Player& player) {
        const auto seen = FindPerson(player, bob.userId);
        CHECK(seen->Cash() == 300'000);
        CHECK(seen->TotalScore() == 300'000);
        const std::string json = ToJson(*seen);
        for (const char* secret : {"bob@", "gem", "deviceKey\":\"", "influenceCode\":\""})
            CHECK_MESSAGE(json.find(secret) == json.npos, json);
        CHECK(FindPerson(player, "resident-3")->suburb == player.user.suburb);
        CHECK(!FindPerson(player, "resident-24"));
    });
    CHECK(!ann.Try(api::registerSetName, "{'username':'aigerim'}")->IsSuccess());
}
