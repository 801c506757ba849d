/*
 * Measures a truck's arrival time against the context's clock, as whole seconds left or as a plain
 * yes or no.
 */
#include "model/map/delivery_truck.h"

#include "base/game_time.h"
#include "model/rule_context.h"

namespace game {

int64_t ZVDeliveryTruck::RemainingTime(const RuleContext& context) const {
    return DateTimeHelper::ToEpoch(arrivalTime.Time()) - DateTimeHelper::ToEpoch(context.UtcNow());
}

// Strictly less: at the very moment of arrival this is still false.
bool ZVDeliveryTruck::HasArrived(const RuleContext& context) const { return arrivalTime.Time() < context.UtcNow(); }

}  // namespace game
