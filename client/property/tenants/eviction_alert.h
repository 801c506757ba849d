#pragma once

#include <functional>
#include <string>

#include "design/costs/cost_reward.h"

namespace client {

game::Ref<game::CostRewardObject> EvictionCost();  // empty where it is free

// Asks whether a tenant shall be put out at that cost. `answer` is called once, however the alert goes: who cannot pay
// does not agree. `income` is the cash that comes in before the cost is due.
void ShowEvictionAlert(const std::string& question, std::function<void(bool agrees)> answer, int64_t income = 0);

}  // namespace client
