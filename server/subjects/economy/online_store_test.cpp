#include "api/economy/daily_reward_service.h"
#include "api/economy/iap_service.h"
#include "model/user/user_audits.h"
#include "server/testing/test_city.h"

using namespace server;

namespace {

struct Shoppers {
    TestCity city;
    Visitor ann{city, "ann"};

    static std::string Offer(const char* bundle, int session, const std::string& receipt = "{}") {
        return "{'sessionIndex':" + std::to_string(session) + ",'bundleId':'" + bundle + "','receipt':'" + receipt +
               "'}";
    }
    static std::string Day(int day) { return "{'dayInMonth':" + std::to_string(day) + '}'; }
    const ZVUser& Ann() { return *(found_ = city.store.Find<SavedPlayer>(ann.userId))->user; }
    int64_t Spirits() { return std::ssize(Ann().spirits); }

private:
    Ref<SavedPlayer> found_;
};

}  // namespace

TEST_CASE_FIXTURE(Shoppers, "a receipt brings its goods once, however often it is sent") {
    for (int time = 0; time < 2; ++time) ann.Do(api::purchase, Offer("stones80", 1, PracticeReceipt("gems80", "r1")));
    CHECK(ann.Count("gem") == 80);
    ann.Do(api::purchase, Offer("stones80", 1, PracticeReceipt("gems80", "r2")));
    CHECK(ann.Count("gem") == 160);

    ann.Do(api::purchase, Offer("walletfill", 0));
    ann.Do(api::purchase, Offer("walletfill", 0));  // the player wants two
    CHECK(ann.Count("gem") == 120);
    city.now += 24h;
    CHECK(ann.Try(api::purchase, Offer("dealoftheday", 0))->status->info == "This offer has expired.");
    city.now += std::chrono::days(1'000);
    ann.Do(api::purchase, Offer("stones80", 1, PracticeReceipt("gems80", "r3")));  // it was paid for in time
    CHECK(ann.Count("gem") == 200);
}

TEST_CASE_FIXTURE(Shoppers, "what is to be had once is given once, and the client hears that it is gone") {
    for (int time = 0; time < 2; ++time) {
        const auto answer = ann.Do(api::purchase, Offer("welcomegift", 0));
        CHECK(answer->impactedUserData->newlyBoughtPromotions.Get() == std::vector<Text>{"welcomegift"});
    }
    CHECK(ann.Count("gem") == 10);
    CHECK(ann.Count("ribbonbox") == 1);
    CHECK(ann.LogIn()->iapInfo->purchasedOnceOnlyIaps.size() == 1);

    for (int time = 0; time < 2; ++time)
        ann.Do(api::purchase, Offer("starterkit", 0, PracticeReceipt("starterkit", "r1")));
    CHECK(ann.Count("sofa") == 1);
    const auto again = ann.Try(api::purchase, Offer("starterkit", 0, PracticeReceipt("starterkit", "r2")));
    CHECK(again->status->info == "You have had this offer already.");
}

TEST_CASE_FIXTURE(Shoppers, "memberships add up, and bring a spirit each day that there is room for one") {
    const auto join = [&](const char* id) {
        return ann.Do(api::purchase, Offer("member30", 2, PracticeReceipt("member30", id)))->updatedVipExpiredDate;
    };
    const UtcTime begin = city.now;
    CHECK(join("r1").Time() == begin + std::chrono::days(30));
    CHECK(Spirits() == 1);
    city.now += 24h;
    CHECK(join("r2").Time() == begin + std::chrono::days(60));
    CHECK(join("r2").Time() == begin + std::chrono::days(60));

    city.now += 24h;
    city.As(ann.userId, [](Player& player) { player.user.userAbility->spiritCapacity = 0; });
    ann.LogIn();
    CHECK(Spirits() == 0);
    city.As(ann.userId, [](Player& player) { player.user.userAbility->spiritCapacity = 3; });
    ann.LogIn();
    const auto spirit = Ann().spirits.Get().front()->expiredDate;
    ann.LogIn();
    CHECK(Ann().spirits.Get().front()->expiredDate == spirit);
    city.now += std::chrono::days(60);
    ann.LogIn();
    CHECK(Spirits() == 0);
}

TEST_CASE_FIXTURE(Shoppers, "the calendar gives each day once: today for nothing, others for gems") {
    ann.Get("gem", 10);
    for (int time = 0; time < 2; ++time) ann.Do(api::collectDailyReward, Day(10));  // researchpoint=5 and planks
    const int64_t points = ann.Count("researchpoint");
    CHECK(points == 5 + 5);
    CHECK(ann.Count("gem") == 10);
    for (int time = 0; time < 2; ++time)
        CHECK(ann.Do(api::collectDailyReward, Day(3))->userCollectedDailyReward->collectedDays.size() == 2);
    CHECK(ann.Count("researchpoint") == points + 5);
    CHECK(ann.Count("gem") == 8);

    city.As(ann.userId, [](Player& player) {
        player.user.collectedDailyReward->month = 4;  // as if that had been last month
        player.user.vipExpiredDate = player.UtcNow() + 1h;
    });
    const auto collected = ann.Do(api::collectDailyReward, Day(10))->userCollectedDailyReward;
    CHECK(collected->month == 5);
    CHECK(collected->collectedDays.size() == 1);
    CHECK(ann.Count("gem") == 8 + 5);  // for members
    CHECK(ann.Count("ribbonbox") == 1);
}
