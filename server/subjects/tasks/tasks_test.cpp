#include "api/tasks/task_service.h"
#include "model/user/user_audits.h"
#include "model/user/user_tasks.h"
#include "server/testing/test_city.h"

using namespace server;

namespace {

int64_t Progress(TestCity& city, Visitor& who, const char* taskId) {
    int64_t progress = -1;
    city.As(who.userId, [&](Player& player) {
        for (const auto& task : player.user.userTasks)
            if (task->taskDesignId == Text(taskId)) progress = task->ProgressAmount();
    });
    return progress;
}

}  // namespace

TEST_CASE("a task pays once a day, and begins anew with the next") {
    TestCity city;
    Visitor ann(city, "ann");
    CHECK(!ann.Try(api::collectTaskReward, "{'taskDesignId':'dailyfinds'}")->IsSuccess());
    city.As(ann.userId, [](Player& player) {
        player.Did(ObjectiveFlag::PickupItem, 4);
        player.Save();
    });
    CHECK(Progress(city, ann, "dailyfinds") == 4);
    CHECK(!ann.Try(api::collectTaskReward, "{'taskDesignId':'dailyfinds'}")->IsSuccess());
    city.As(ann.userId, [](Player& player) {
        player.Did(ObjectiveFlag::PickupItem, 4);
        player.Save();
    });
    CHECK(Progress(city, ann, "dailyfinds") == 5);

    const int64_t before = ann.Cash();
    ann.Do(api::collectTaskReward, "{'taskDesignId':'dailyfinds'}");
    const int64_t after = ann.Cash();
    CHECK(after > before);
    ann.Do(api::collectTaskReward, "{'taskDesignId':'dailyfinds'}");
    CHECK(ann.Cash() == after);

    city.now += std::chrono::hours(24);
    ann.LogIn();
    CHECK(Progress(city, ann, "dailyfinds") == -1);
}

TEST_CASE("the journal tells at the next login which tasks the day has ended unpaid") {
    TestCity city;
    Visitor ann(city, "ann");
    city.As(ann.userId, [](Player& player) {
        player.Did(ObjectiveFlag::PickupItem, 5);
        player.Did(ObjectiveFlag::BuyItem, 1);
        player.Save();
    });
    ann.Do(api::collectTaskReward, "{'taskDesignId':'dailyfinds'}");
    city.now += std::chrono::days(3);
    std::string expired;
    const auto journal = ann.LogIn()->userAudits;
    city.As(ann.userId, [&](Player& player) {
        for (const auto& entry : journal)
            if (entry->auditType == AuditType::ExpiredTask)
                expired += entry->recordDate.str() + ' ' + entry->ToString(player) + '\n';
    });
    CHECK(expired == "2030-05-11T00:00:00.000Z Task Expired: Retail Therapy\n");
}

TEST_CASE("a place counts as visited once a day, for the tasks of its kind") {
    TestCity city;
    Visitor ann(city, "ann");
    const atlas::Venue atm{.id = "a", .usage = "atm"}, shop{.id = "s", .usage = "clothes"};
    city.As(ann.userId, [&](Player& player) {
        for (const auto* venue : {&atm, &atm}) CountVisit(player, *venue);
        player.Save();
    });
    CHECK(Progress(city, ann, "dailywalkbank") == 1);
    CHECK(Progress(city, ann, "dailywalkclothes") == -1);
    city.As(ann.userId, [&](Player& player) {
        CountVisit(player, shop);
        player.Save();
    });
    CHECK(Progress(city, ann, "dailywalkclothes") == 1);
}

TEST_CASE("followers and ranks count at their best") {
    TestCity city;
    Visitor ann(city, "ann");
    const auto progress = [&](const char* id) {
        const auto answer = ann.Do(api::listUserAchievement);
        for (const auto& achievement : answer->achievements)
            if (achievement->achievementDesignId == Text(id)) return achievement->achievementProcessValue;
        return int64_t(-1);
    };
    const auto reach = [&](ObjectiveFlag mark, int64_t value) {
        city.As(ann.userId, [&](Player& player) {
            player.Reached(mark, value);
            player.Save();
        });
    };
    reach(ObjectiveFlag::FollowerCount, 1);
    reach(ObjectiveFlag::FollowerCount, 0);
    CHECK(progress("popular1") == 1);
    CHECK(progress("landmark1") == 0);
    reach(ObjectiveFlag::GlobalLeaderBoard, 18);
    reach(ObjectiveFlag::GlobalLeaderBoard, 50);
    CHECK(progress("landmark1") == 20);
}
