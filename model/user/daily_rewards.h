// The calendar that has something for the player on each day of the month. Its days are UTC days.
#pragma once

#include "model/user/user_audits.h"

namespace game {

struct CostRewardObject;
struct ZVDefaultConfig;

// What the calendar has for that day, in whichever year; null for a day without a reward.
Ref<ZVDailyReward> DailyRewardOf(const ZVDefaultConfig& config, UtcTime date);
// All that the current player would get for it now: on the day itself, members get something more.
Ref<CostRewardObject> DailyRewardFor(const RuleContext& context, UtcTime date);

// The record is of one month; null counts as nothing.
bool HasCollected(const ZVUserCollectedDailyReward* collected, UtcTime date);
void AddCollected(ZVUserCollectedDailyReward& collected, UtcTime date);

}  // namespace game
