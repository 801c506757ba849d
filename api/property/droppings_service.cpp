#include "api/property/droppings_service.h"

#include "base/record_table.h"
#include "model/user/user_side_tables.h"

namespace game {

DEFINE_RECORD(PickupRequest)
DEFINE_RECORD(PickupResponse)

}  // namespace game
