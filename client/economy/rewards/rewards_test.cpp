#include "api/account/user_service.h"
#include "api/economy/daily_reward_service.h"
#include "base/repeatable_run.h"
#include "base/testing/temp_folder.h"
#include "client/cells/items/sample_items.h"
#include "client/economy/rewards/daily_reward_panel.h"
#include "client/economy/rewards/login_summary_panel.h"
#include "client/frame/open_panel.h"
#include "client/testing/session_stage.h"
#include "model/user/daily_rewards.h"

using namespace engine;
using namespace client;
using namespace std::chrono;

namespace {

// In the month for which the designs have been dated.
struct FixedDay : TempFolder {
    base::RepeatableRun run{1, path / "clock"};
};

struct Calendar : FixedDay, SessionStage {
    const sys_days today = floor<days>(data.UtcNow());

    DailyRewardMenuPanel& Open() {
        auto& panel = *OpenPanel<DailyRewardMenuPanel>("DailyRewardPanel");
        Frames(30);
        return panel;
    }
    void SetGems(int64_t count) { Player().GetUserItemByItemDesignId("gem")->storedCount = count; }
    static DailyRewardDateGridCell& CellOf(DailyRewardMenuPanel& panel, sys_days day) {
        return **std::ranges::find(panel.allDateGridCells, day, [](auto* cell) { return floor<days>(cell->myDate); });
    }
};

}  // namespace

TEST_CASE_FIXTURE(Calendar, "a day shows what it has, what it costs and whether it was taken") {
    auto& cell = *templates.Create("DailyRewardDay", screen.Root())->Find<DailyRewardDateGridCell>();
    auto& collected = Player().collectedDailyReward = std::make_shared<game::ZVUserCollectedDailyReward>();
    game::AddCollected(*collected, sys_days(2030y / April / 9));  // counts for that month only
    const auto seen = [&](sys_days day) {
        cell.GetObject().SetActive(true);
        cell.UpdateCellDate(day, today);
        std::string parts;
        for (const char* name : {"freeLabel", "costLabel", "strikeImage"})
            if (cell.GetObject().FindByName(name)->IsActiveInTree()) parts += std::string(name) + ' ';
        return !cell.GetObject().IsActive()                             ? "gone"
               : cell.GetObject().FindByName("canvasGroup")->alpha == 0 ? "clear"
                                                                        : parts;
    };
    CHECK(seen(today) == "freeLabel ");
    CHECK(seen(today - days(1)) == "costLabel ");
    CHECK(seen(today + days(1)) == "");
    CHECK(seen(2030y / April / 30) == "clear");
    CHECK(seen(2030y / June / 1) == "gone");
    game::AddCollected(*collected, today);
    CHECK(seen(today) == "strikeImage ");
    CHECK_FALSE(cell.purchaseCostRewardObject);
}

TEST_CASE_FIXTURE(Calendar, "the first stands under its weekday, and a taken or future day does nothing") {
    DailyRewardMenuPanel& panel = Open();
    REQUIRE(panel.allDateGridCells.size() == 42);
    CHECK(weekday(floor<days>(panel.allDateGridCells.front()->myDate)) == Sunday);
    REQUIRE(unsigned(year_month_day(today).day()) > 1);

    game::AddCollected(*(Player().collectedDailyReward = std::make_shared<game::ZVUserCollectedDailyReward>()),
                       today - days(1));
    SetGems(0);
    panel.DailyRewardClicked(CellOf(panel, today - days(1)));
    panel.DailyRewardClicked(CellOf(panel, today + days(1)));
    CHECK(AlertsShown(*this).empty());
    CHECK(server.Count(api::collectDailyReward) == 0);
}

TEST_CASE_FIXTURE(Calendar, "a past day is sold after a question, and a refusal leaves it for sale") {
    server.Refuse(api::collectDailyReward, "No.");
    DailyRewardMenuPanel& panel = Open();
    DailyRewardDateGridCell& yesterday = CellOf(panel, today - days(1));
    SetGems(0);
    panel.DailyRewardClicked(yesterday);
    CHECK(Contains(AlertsShown(*this).back(), "Go to Bank"));
    AlertController::Instance().HideAllAlerts();
    Frames(40);
    SetGems(5);
    const int32_t capacity = std::exchange(Player().userAbility->inventoryCapacity, 0);
    panel.DailyRewardClicked(yesterday);
    CHECK(Contains(AlertsShown(*this).back(), "Not enough space"));
    AlertController::Instance().HideAllAlerts();
    Frames(40);
    Player().userAbility->inventoryCapacity = capacity;
    panel.DailyRewardClicked(yesterday);
    CHECK(Contains(AlertsShown(*this).back(), "Buy this reward?"));
    panel.PurchaseConfirmed(yesterday);
    CHECK_FALSE(yesterday.GetObject().FindByName("canvasGroup")->GetRect()->interactable);
    Frames(5);
    CHECK(yesterday.GetObject().FindByName("canvasGroup")->GetRect()->interactable);
    CHECK(yesterday.purchaseCostRewardObject);
}

TEST_CASE_FIXTURE(Calendar, "what came in while the player was away is collected, or doubled, or tried again") {
    Player().userAbility->bankInterestRatePerDay = 0.01;
    SampleItem("savings", 1'000'000);
    Player().lastInterestCollectDate = data.UtcNow() - 12h;
    auto& panel = *OpenPanel<DailyRewardSummaryMenuPanel>("DailyRentalSummaryPanel");
    Frames(30);
    const auto interest = [&] { return Find("interestInfoBar").FindByName("amountText")->Find<Label>()->Text(); };
    CHECK(interest() == "5k");
    CHECK_FALSE(Find("rentInfoBar").IsActive());

    server.Refuse(api::collectAllRewardAfterLogin, "No.");
    panel.CollectButtonOnClick();
    CHECK(Get<Label>("collectBtText").Text() == "Collecting...");
    Frames(5);
    CHECK(Get<Label>("collectBtText").Text() == "Collect");
    CHECK(Get<Button>("collectButton").GetRect().interactable);

    // A tenant who has stayed on has paid for that time, too.
    const auto rent = [&] { return Find("rentInfoBar").FindByName("amountText")->Find<Label>()->Text(); };
    server.Accept(api::collectAllRewardAfterLogin, R"({"reward":{"allItems":[{"itemDesignId":"cash","count":4000}]}})");
    panel.CollectButtonOnClick();
    Frames(90);
    CHECK(rent() == "4k");

    panel.DoubleRewardsCollected({});
    CHECK(Find("collectButton").IsActive());
    SampleItem("cash")->storedCount += 8'000;
    panel.DoubleRewardsCollected({SampleItem("cash")});
    Frames(90);
    CHECK(rent() == "8k");
    CHECK(interest() == "10k");
    CHECK_FALSE(Find("collectButton").IsActive());
    CHECK(Find("textDoubleIncome").IsActive());
}
