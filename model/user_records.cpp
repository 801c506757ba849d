#include "base/record_table.h"
#include "model/impacted_user_data.h"
#include "model/location.h"
#include "model/market.h"
#include "model/shared_user.h"
#include "model/social.h"
#include "model/tenants.h"
#include "model/user.h"
#include "model/user_audits.h"
#include "model/user_items.h"
#include "model/user_look.h"
#include "model/user_side_tables.h"
#include "model/user_tasks.h"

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
