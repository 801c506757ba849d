/*
 * Leads a visitor through missions by talking to characters, and checks what they say, what the
 * purse holds and who stands in the street. The helpers read a character's cell from the player's
 * saved drops, because a talk has to name it. Logins refresh the characters, so a test moves the
 * clock and logs in where somebody should come or go. The last test leaves the missions and deals
 * with rewards for hints.
 */
#include "api/property/droppings_service.h"
#include "api/tasks/mission_service.h"
#include "design/tables/npc_design.h"
#include "model/map/droppings.h"
#include "model/user/user_tasks.h"
#include "server/testing/test_city.h"

using namespace server;

namespace {

struct MissionCity : TestCity {
    Visitor ann{*this, "ann"};

    std::string Talking(const std::string& droppingId, const std::string& more = "'x':0") {
        // Stays 0 when the character is not among the player's drops, which is what IsThere looks
        // for. One in cell 5 gives {'regionId':5,'droppingId':'a-giver','x':0}.
        std::string region = "0";
        As(ann.userId, [&](Player& player) {
            for (const auto& drop : player.saved->privateDrops)
                if (drop->droppingId == Text(droppingId)) region = std::to_string(drop->regionCellId);
        });
        return "{'regionId':" + region + ",'droppingId':'" + droppingId + "'," + more + '}';
    }
    Text Ask(const std::string& droppingId) {
        return ann.Do(api::queryNpcMissionDetail, Talking(droppingId))->missionEventDesign->missionEventDesignId;
    }
    auto Accept(const std::string& giver, const std::string& event) {
        // Try and not Do, because the tests also want to see refusals.
        return ann.Try(api::acceptMissionTask, Talking(giver, "'missionEventDesignId':'" + event + "'"));
    }
    auto Choose(const std::string& giver, int index) {
        return ann.Try(api::makeMissionDecision, Talking(giver, "'selectedChoiceIndex':" + std::to_string(index)));
    }
    bool IsThere(const std::string& droppingId) {
        return Talking(droppingId).find("'regionId':0,") == std::string::npos;
    }
};

}  // namespace

TEST_CASE_FIXTURE(MissionCity, "a choice costs and leads on; the mission's end is for good") {
    CHECK(Ask("screamingdoor-giver") == "scream");
    // This event is only heard and not stored, so the next question finds the player back at the
    // scream.
    CHECK(Choose("screamingdoor-giver", 3)->missionEventDesign->missionEventDesignId == "later");
    CHECK(Ask("screamingdoor-giver") == "scream");
    CHECK_FALSE(Choose("screamingdoor-giver", 9)->IsSuccess());
    // Leaves exactly 499, one short of the price of 500.
    ann.Get("cash", 499 - ann.Cash());
    CHECK_FALSE(Choose("screamingdoor-giver", 1)->IsSuccess());
    ann.Get("cash", 1000);
    const int64_t cash = ann.Cash();
    const auto end = Choose("screamingdoor-giver", 1);
    CHECK(end->missionEventDesign->missionEventType == MissionEventType::Ending);
    CHECK(end->triedDailyMissionDesignId == "screamingdoor");
    CHECK(ann.Cash() == cash - 500);
    // The player already stands at the ending, so the same choice is answered again but not
    // charged.
    Choose("screamingdoor-giver", 1);
    CHECK(ann.Cash() == cash - 500);
    // A day later the giver must still be away, so the end holds for longer than the day.
    now += 24h;
    ann.LogIn();
    CHECK_FALSE(IsThere("screamingdoor-giver"));
}

TEST_CASE_FIXTURE(MissionCity, "a counted task survives a login, and pays once") {
    CHECK_FALSE(Accept("losttails-giver", "tails")->IsSuccess());  // nobody has asked yet
    CHECK(Ask("losttails-giver") == "tails");
    // The second acceptance gets the same answer; the count of tasks below shows that it began
    // nothing.
    for (int i = 0; i < 2; ++i)
        CHECK(Accept("losttails-giver", "tails")->missionEventDesign->missionEventDesignId == "tailsdone");
    CHECK_FALSE(Choose("losttails-giver", 0)->IsSuccess());
    As(ann.userId, [](Player& player) {
        CHECK(player.user.userTasks.size() == 1);
        // Reports the progress directly, with no pickups, and saves it before the login that it
        // has to survive.
        player.Did(ObjectiveFlag::PickupItem, 3);
        player.Save();
    });
    ann.LogIn();
    CHECK(Ask("losttails-giver") == "tailsdone");
    const int64_t cash = ann.Cash();
    CHECK(Choose("losttails-giver", 0)->missionEventDesign->missionEventDesignId == "flying");
    CHECK(ann.Cash() == cash + 4000);
    Choose("losttails-giver", 0);
    CHECK(ann.Cash() == cash + 4000);
}

TEST_CASE_FIXTURE(MissionCity, "talking is the visit, and nobody is picked up") {
    // Visited characters appear only with the task, and accepting it brings two of them.
    CHECK_FALSE(IsThere("twoletters-ottilie"));
    Ask("twoletters-giver");
    CHECK(Accept("twoletters-giver", "letters")->impactedUserData->newPrivateDroppings.size() == 2);
    CHECK(Ask("twoletters-ottilie") == "ottiliereads");
    // One of two visits is made, so the reward is still refused.
    CHECK_FALSE(Choose("twoletters-giver", 0)->IsSuccess());
    std::string visited = Talking("twoletters-pim");
    // The pickup names the field differently; 10 is the length of the name being replaced. The
    // request is otherwise that of a talk, so the refusal concerns the pickup.
    visited.replace(visited.find("droppingId"), 10, "droppingItemId");
    CHECK_FALSE(ann.Try(api::pickupPrivateDropping, visited)->IsSuccess());
    CHECK(Ask("twoletters-pim") == "pimreads");
    CHECK(Choose("twoletters-giver", 0)->IsSuccess());
}

TEST_CASE_FIXTURE(MissionCity, "the day's case stays the same that day, and another comes with the next") {
    CHECK_FALSE(ann.Try(api::queryNpcMissionDetail, Talking("dailycase-giver"))->IsSuccess());
    ann.Get("xp", 1000);
    const Text first = Ask("dailycase-giver");
    CHECK(first.str().starts_with("case"));
    // The case was drawn at the first question and must not be drawn again.
    CHECK(Ask("dailycase-giver") == first);
    Choose("dailycase-giver", 2);
    ann.LogIn();
    CHECK_FALSE(IsThere("dailycase-giver"));
    now += 24h;
    ann.LogIn();
    CHECK(Ask("dailycase-giver").str().starts_with("case"));
}

TEST_CASE("hints keep their promises once, and an envelope comes only to an empty purse") {
    TestCity city;
    Visitor ann(city, "ann");
    const auto mark = [&](const char* hint) {
        return ann.Try(api::markHintAsFinished, std::string("{'hintType':") + hint + '}')->IsSuccess();
    };
    // What the first envelope brings; the second is expected to bring 150,000.
    int64_t promised = 200'000;
    for (const char* envelope : {"1024", "16384"}) {
        // Exactly 50,000 is still too much; one less opens the envelope. Marking it twice succeeds
        // but pays once: 49,999 and 200,000 make 249,999.
        ann.Get("cash", 50'000 - ann.Cash());
        CHECK_FALSE(mark(envelope));
        ann.Get("cash", -1);
        for (int time = 0; time < 2; ++time) CHECK(mark(envelope));
        CHECK(ann.Cash() == 49'999 + promised);
        promised = 150'000;
    }
    for (int time = 0; time < 2; ++time) CHECK(mark("2048"));
    CHECK(ann.Count("bike") == 1);
    // The bike is not only owned, once, but also set as the player's vehicle.
    city.As(ann.userId, [](Player& player) { CHECK(player.user.vehicleItemDesignId == "bike"); });
}
