#include "api/economy/video_service.h"
#include "server/testing/test_city.h"

using namespace server;

namespace {
std::string For(const std::string& purpose) { return "{'purpose':'" + purpose + "'}"; }
}  // namespace

TEST_CASE("five videos a day earn cash, a boost or a full battery each; the sixth is refused") {
    TestCity city;
    Visitor ann(city, "ann");
    const int64_t cash = ann.Cash();
    for (int i = 0; i < 10; ++i) {  // told twice of each
        const std::string video = "{'videoId':'" + std::to_string(i / 2) + "','purpose':'InstantPigReward'}";
        CHECK(ann.Do(api::videoWatched, video)->nextDate.empty() == (i / 2 < 4));
        CHECK(std::ranges::count(city.Announced(), "1100 private-" + ann.userId.str()) == (i % 2 == 0));
    }
    CHECK(ann.Cash() > cash);
    const int64_t after = ann.Cash();
    CHECK(ann.Try(api::videoWatched, For("InstantPigReward"))->status->info.str().find("tomorrow") !=
          std::string::npos);
    CHECK(ann.Try(api::videoWatched, For("Gems"))->status->info == "No video earns this.");
    CHECK(ann.Cash() == after);

    city.As(ann.userId, [](Player& player) {
        player.user.userDrone->lastUsageRemainingBattery = 0;
        player.user.userAbility->spiritCapacity = 0;  // the boost needs no place
    });
    ann.Do(api::videoWatched, For("ChargeDrone"));
    ann.Do(api::videoWatched, For("RentalBoost"));
    city.As(ann.userId, [](Player& player) {
        CHECK(player.user.RemainingDroneBattery(player) == player.user.userAbility->droneBatteryCapacity);
        CHECK(player.user.GetAdBoostSpirit(player) != nullptr);
    });
    city.now += 24h;
    ann.Do(api::videoWatched, For("InstantPigReward"));
}

TEST_CASE("a video doubles rent and interest, once a login") {
    const auto gain = [](auto collect) {
        TestCity city;
        Visitor ann(city, "ann");
        ann.Get("savings", 1'000'000);
        ann.Buy(1);
        ann.Let(1, "student");
        city.now += 12h;
        const int64_t cash = ann.Cash();
        collect(ann);
        return std::vector{ann.Cash() - cash, ann.Count("savings") - 1'000'000};
    };
    const auto single = gain([](Visitor& ann) { ann.Do(api::collectAllRewardAfterLogin); });
    const auto doubled = gain([](Visitor& ann) {
        ann.Do(api::videoWatched, For("LoginDoubleReward"));
        CHECK_FALSE(ann.Try(api::videoWatched, For("LoginDoubleReward"))->IsSuccess());
    });
    CHECK(single[0] > 0);
    CHECK(single[1] > 0);
    CHECK(doubled == std::vector{2 * single[0], 2 * single[1]});
    const auto late = gain([](Visitor& ann) {  // who collects before the server has heard of the video
        ann.Do(api::collectAllRewardAfterLogin);
        ann.Do(api::videoWatched, For("LoginDoubleReward"));
    });
    CHECK(late == doubled);
}
