#pragma once

#include "design/costs/cost_reward.h"
#include "model/division/division.h"

namespace game {

// What a room is worth to whoever buys it: the rent to come, or its price where no rent comes. Null: not known.
Ref<CostRewardObject> RoomValue(const RuleContext& context, const ZVDivision& room);

}  // namespace game
