// What each day brings: the calendar's rewards, and a spirit for members.
#include "api/economy/daily_reward_service.h"
#include "design/tables/sales.h"
#include "model/user/daily_rewards.h"
#include "server/subjects.h"

namespace server {
namespace {

using namespace std::chrono;

// Today's reward is free, also for a client to which it is still the day before.
void PayForPastDay(Player& player, sys_days day) {
    if (day < floor<days>(player.UtcNow() - kClockTolerance))
        player.Pay(*player.Config().CollectPastDailyRewardCostRewardObject(player));
}

void CollectDailyReward(Player& player, const CollectDailyRewardRequest& request, CollectDailyRewardResponse& answer) {
    const sys_days today = floor<days>(player.UtcNow());
    const int32_t number = int32_t(unsigned(year_month_day(today).day()));
    Require(request.dayInMonth >= 1 && request.dayInMonth <= number, "This day has not come yet.");
    const sys_days day = today - days(number - request.dayInMonth);
    const auto reward = Required(DailyRewardFor(player, day), "There is no reward on this day.");

    auto& collected = player.user.collectedDailyReward;
    if (!collected) collected = std::make_shared<ZVUserCollectedDailyReward>();
    if (!HasCollected(collected.get(), day)) {
        Require(player.user.EnoughInventorySpaceFor(player, reward),
                "You don't have enough inventory space for this reward.", ApiStatusCode::NoEnoughInventorySpace);
        PayForPastDay(player, day);
        player.Give(*reward);
        AddCollected(*collected, day);
    }
    answer.userCollectedDailyReward = collected;
}

}  // namespace

void GiveDailySpirit(Player& player) try {
    const sys_days today = floor<days>(player.UtcNow());
    if (!player.user.IsMember(player) || player.saved->memberSpiritDate.Time() >= today) return;
    player.GiveSpirit(player.Config().inAppSale->vipDailySpiritDesignId);
    player.saved->memberSpiritDate = UtcTime(today);
} catch (const Refusal&) {  // there is no room for it; a later login of the day tries again
}

void AddCalendarOperations(Operations& operations) { operations.Add(api::collectDailyReward, CollectDailyReward); }

}  // namespace server
