/*
 * Expands DEFINE_RECORD for four types in one place, after the headers for the room, its tenants,
 * trucks and users.
 */
#include "base/record_table.h"
#include "design/costs/cost_reward.h"
#include "model/division/division.h"
#include "model/division/tenants.h"
#include "model/map/delivery_truck.h"
#include "model/user/user_ability.h"
#include "model/user/user_items.h"

namespace game {

DEFINE_RECORD(DailyReport)
DEFINE_RECORD(DivisionRentalDetail)
DEFINE_RECORD(ZVDeliveryTruck)
DEFINE_RECORD(ZVDivision)

}  // namespace game
