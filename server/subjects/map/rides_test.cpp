#include "api/tasks/mini_game_service.h"
#include "design/config/default_config.h"
#include "design/tables/uber_job_design.h"
#include "server/testing/test_city.h"

using namespace server;

TEST_CASE("a taxi ride is paid once, with no more than there is") {
    TestCity city;
    Visitor ann(city, "ann");
    ann.Get("cash", 1000 - ann.Cash());
    const std::string minute = "{'clientDurationInSeconds':20}";
    ann.Do(api::getOnTaxi);
    for (int time = 0; time < 2; ++time) {  // the first answer was lost
        ann.Do(api::getOffTaxi, minute);
        CHECK(ann.Cash() == 1000 - 20 * 25);
    }
    ann.Do(api::getOnTaxi);
    ann.LogIn();  // forgets the ride
    ann.Do(api::getOffTaxi, minute);
    CHECK(ann.Cash() == 500);
    ann.Do(api::getOnTaxi);
    ann.Do(api::getOffTaxi, "{'clientDurationInSeconds':9223372036854775807}");
    CHECK(ann.Cash() == 0);
}

TEST_CASE("a ride job pays once; one that has failed stays open") {
    TestCity city;
    Visitor ann(city, "ann");
    const auto asked = ann.Do(api::askForNewUberJobType)->impactedUserData->userUberJobPool;
    REQUIRE(asked->uberJobs.size() == 3);
    CHECK(ann.Do(api::askForNewUberJobType)->impactedUserData->userUberJobPool->uberJobs.size() == 3);

    const auto& job = asked->uberJobs.Get()[0];
    int64_t shown = 0;
    city.As(ann.userId, [&](Player& player) { shown = job->UberJobDesign(player)->Reward(player)->Cash(); });
    ann.Get("cash", 200'000);
    ann.Buy(2);  // whose rent raises rewards, but only once a login has told the client

    const std::string start = "{'uberJobDesignId':'" + job->uberJobDesignId.str() + "'}";
    const int64_t cash = ann.Cash();
    ann.Do(api::startUberJob, start);
    ann.Do(api::finishUberJob, "{'isSuccess':false}");
    CHECK(ann.Cash() == cash);
    ann.Do(api::startUberJob, start);
    const auto finished = ann.Do(api::finishUberJob, "{'isSuccess':true}");
    CHECK(finished->finishedUberJobDesignId == job->uberJobDesignId);
    CHECK(ann.Cash() == cash + shown);
    CHECK_FALSE(ann.Try(api::startUberJob, start)->IsSuccess());
    CHECK(ann.LogIn()->userUberJobPool->uberJobs.Get()[0]->isFinished);

    // Another vehicle has jobs of its own, and new ones come when the old ones have expired.
    ann.Get("bike", 1);
    ann.Do(api::equipVehicle, "{'userItemId':'" + ann.StackOf("bike") + "'}");
    CHECK(ann.Do(api::askForNewUberJobType)->impactedUserData->userUberJobPool->uberJobs.size() == 6);
    city.now += 25h;
    const auto later = ann.Do(api::askForNewUberJobType)->impactedUserData->userUberJobPool;
    REQUIRE(later->uberJobs.size() == 3);

    // One that expires on the way is paid.
    const int64_t before = ann.Cash();
    ann.Do(api::startUberJob, "{'uberJobDesignId':'" + later->uberJobs.Get()[0]->uberJobDesignId.str() + "'}");
    city.now += 25h;
    ann.Do(api::finishUberJob, "{'isSuccess':true}");
    CHECK(ann.Cash() > before);
}
