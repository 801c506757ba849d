/*
 * Expands DEFINE_RECORD for four record types in one source file, so that their definitions exist
 * once in the program.
 */
#include "base/record_table.h"
#include "design/cost_reward.h"
#include "model/delivery_truck.h"
#include "model/division.h"
#include "model/tenants.h"
#include "model/user_ability.h"
#include "model/user_items.h"

namespace game {

DEFINE_RECORD(DailyReport)
DEFINE_RECORD(DivisionRentalDetail)
DEFINE_RECORD(ZVDeliveryTruck)
DEFINE_RECORD(ZVDivision)

}  // namespace game
