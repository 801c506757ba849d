#include "base/record_table.h"
#include "model/division/tenants.h"
#include "model/map/location.h"
#include "model/others/market.h"
#include "model/others/shared_user.h"
#include "model/others/social.h"
#include "model/user/impacted_user_data.h"
#include "model/user/user.h"
#include "model/user/user_audits.h"
#include "model/user/user_items.h"
#include "model/user/user_look.h"
#include "model/user/user_side_tables.h"
#include "model/user/user_tasks.h"

namespace game {

DEFINE_RECORD(UserLookConfig)
DEFINE_RECORD(UserRank)
DEFINE_RECORD(ZVUser)
DEFINE_RECORD(ZVUserAbility)

DEFINE_RECORD(MovingItemWithCount)
DEFINE_RECORD(ZVUserInBoxMessage)
DEFINE_RECORD(ZVUserInventory)
DEFINE_RECORD(ZVUserItem)
DEFINE_RECORD(ZVUserItemsOnSale)

DEFINE_RECORD(ZVReservedCash)
DEFINE_RECORD(ZVReservedGem)
DEFINE_RECORD(ZVReservedResource)

DEFINE_RECORD(ZVAdsRewardAudit)
DEFINE_RECORD(ZVDailyResetData)
DEFINE_RECORD(ZVDailyReward)
DEFINE_RECORD(ZVUseItemEvent)
DEFINE_RECORD(ZVUserAudit)
DEFINE_RECORD(ZVUserChatReport)
DEFINE_RECORD(ZVUserCollectedDailyReward)

}  // namespace game
