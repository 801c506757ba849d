/*
 * Applies DEFINE_RECORD to ImpactedUserData and seven ZV records, from chat reports to
 * friendships. The includes come first because the macro names types that those headers have to
 * declare.
 */
#include "base/record_table.h"
#include "model/droppings.h"
#include "model/impacted_user_data.h"
#include "model/reservations.h"
#include "model/social.h"
#include "model/tenants.h"
#include "model/user_ability.h"
#include "model/user_audits.h"
#include "model/user_items.h"
#include "model/user_side_tables.h"
#include "model/user_tasks.h"

namespace game {

DEFINE_RECORD(ImpactedUserData)

DEFINE_RECORD(ZVChatReport)
DEFINE_RECORD(ZVConglomerate)
DEFINE_RECORD(ZVConglomerateInventory)
DEFINE_RECORD(ZVConglomerateItem)
DEFINE_RECORD(ZVConglomerateMember)
DEFINE_RECORD(ZVConglomerateMemberList)
DEFINE_RECORD(ZVFriendship)

}  // namespace game
