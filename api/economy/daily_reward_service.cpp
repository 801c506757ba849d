#include "api/economy/daily_reward_service.h"

#include "base/record_table.h"
#include "model/user/user_audits.h"

namespace game {

DEFINE_RECORD(CollectDailyRewardRequest)
DEFINE_RECORD(CollectDailyRewardResponse)

}  // namespace game
