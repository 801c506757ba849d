// What the spirits that a player holds do to rents and prices.
#pragma once

#include "base/values.h"
#include "model/enums.h"

namespace game {

class RuleContext;
struct CostRewardObject;
struct ZVSpiritOnUser;
struct ZVUser;
struct ZVUserDrone;

namespace SpiritHelper {

// All unexpired spirits of the type multiplied; 1 without any, and when the design of one is missing.
double GetRate(const RuleContext& context, const List<ZVSpiritOnUser>& spirits, SpiritType type);

// Changes the object itself.
void IncreaseRental(const RuleContext& context, const List<ZVSpiritOnUser>& spirits, CostRewardObject& rental);
int64_t IncreaseRental(const RuleContext& context, const List<ZVSpiritOnUser>& spirits, int64_t rental);
int64_t ReducePurchase(const RuleContext& context, const List<ZVSpiritOnUser>& spirits, int64_t price);

// The drone as it is after a flight that costs nothing; null when flights cost. An expired spirit still counts.
Ref<ZVUserDrone> TryInfinityDroneBattery(const ZVUser& player);

}  // namespace SpiritHelper

}  // namespace game
