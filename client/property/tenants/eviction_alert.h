#pragma once

#include <functional>
#include <string>

#include "design/costs/cost_reward.h"

namespace client {

game::Ref<game::CostRewardObject> EvictionCost();  // empty where it is free

// Asks whether a tenant shall be put out at that cost. `answer` is called once, however the alert goes: who cannot pay
// does not agree.
void ShowEvictionAlert(const std::string& question, std::function<void(bool agrees)> answer);
// The same where the room is sold at once: its price may pay for it.
void ShowEvictionAlertForSale(const std::string& question, int64_t price, std::function<void(bool agrees)> answer);

}  // namespace client
