/*
 * Finds the calendar's reward for a UTC day, adds the members' extra, and keeps track of the days
 * already collected. HasCollected and AddCollected share one test for the record's month: a record
 * of another month reads as nothing collected, and the next AddCollected starts it afresh.
 */
#include "model/user/daily_rewards.h"

#include "design/config/default_config.h"
#include "design/costs/cost_reward_string.h"
#include "design/tables/sales.h"
#include "model/rule_context.h"
#include "model/user/user.h"

namespace game {
namespace {

using namespace std::chrono;

year_month_day DateOf(UtcTime time) { return floor<days>(time); }

bool IsOfMonth(const ZVUserCollectedDailyReward& collected, year_month_day date) {
    return collected.year == int(date.year()) && collected.month == int(unsigned(date.month()));
}

}  // namespace

Ref<ZVDailyReward> DailyRewardOf(const ZVDefaultConfig& config, UtcTime date) {
    const year_month_day wanted = DateOf(date);
    for (const auto& reward : config.dailyRewards) {
        const year_month_day day = DateOf(reward->rewardDate.Time());
        // The year is left out, so one list serves every year; a reward dated 29 February is found
        // only for a date in a leap year.
        if (day.month() == wanted.month() && day.day() == wanted.day()) return reward;
    }
    return nullptr;
}

Ref<CostRewardObject> DailyRewardFor(const RuleContext& context, UtcTime date) {
    const auto day = DailyRewardOf(context.Config(), date);
    if (!day) return nullptr;
    auto reward = day->CostRewardObject(context);
    // The day is compared first, so the current user is needed only when `date` is today.
    if (DateOf(date) == DateOf(context.UtcNow()) && context.CurrentUser()->IsMember(context) &&
        context.Config().inAppSale)
        reward->Merge(*CostRewardStringHelper::ExtractFromString(
            context, context.Config().inAppSale->vipDailyCalendarRewardString));
    return reward;
}

bool HasCollected(const ZVUserCollectedDailyReward* collected, UtcTime date) {
    const year_month_day day = DateOf(date);
    if (!collected || !IsOfMonth(*collected, day)) return false;
    return std::ranges::count(collected->collectedDays, int32_t(unsigned(day.day()))) > 0;
}

void AddCollected(ZVUserCollectedDailyReward& collected, UtcTime date) {
    const year_month_day day = DateOf(date);
    if (!IsOfMonth(collected, day)) {
        collected.year = int(day.year());
        collected.month = int(unsigned(day.month()));
        // Days are stored as bare numbers, so old ones must go: without this, a 5 collected in
        // March would count as 5 April.
        collected.collectedDays = Empty;
    }
    // Adding a day twice stores it twice; HasCollected only asks for a count above zero, so its
    // answer stays the same.
    collected.collectedDays.Edit().push_back(int32_t(unsigned(day.day())));
}

}  // namespace game
