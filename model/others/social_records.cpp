/*
 * Applies DEFINE_RECORD to ImpactedUserData and to the seven ZV records of chat, conglomerates and
 * friendship, with no logic of its own. Each type must be declared by a header above before its
 * line here.
 */
#include "base/record_table.h"
#include "model/division/tenants.h"
#include "model/map/droppings.h"
#include "model/others/social.h"
#include "model/user/impacted_user_data.h"
#include "model/user/reservations.h"
#include "model/user/user_ability.h"
#include "model/user/user_audits.h"
#include "model/user/user_items.h"
#include "model/user/user_side_tables.h"
#include "model/user/user_tasks.h"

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
