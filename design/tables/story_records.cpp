#include "base/record_table.h"
#include "design/config/default_config.h"
#include "design/config/feature_settings.h"
#include "design/config/player_defaults.h"
#include "design/costs/cost_reward.h"
#include "design/design_summary.h"
#include "design/formulas/tiers.h"
#include "design/tables/calendar_news.h"
#include "design/tables/npc_design.h"
#include "design/tables/sales.h"
#include "design/tables/task_design.h"
#include "design/tables/tenant_design.h"
#include "model/division/tenants.h"
#include "model/map/location.h"
#include "model/user/user_ability.h"
#include "model/user/user_audits.h"
#include "model/user/user_tasks.h"

namespace game {

DEFINE_RECORD(CombineDetail)
DEFINE_RECORD(CostRewardItem)
DEFINE_RECORD(CostRewardObject)
DEFINE_RECORD(ZVAchievementDesign)
DEFINE_RECORD(ZVChoiceToMissionEventDesignMap)
DEFINE_RECORD(ZVDefaultConfig)
DEFINE_RECORD(ZVMissionDesign)
DEFINE_RECORD(ZVMissionEventDesign)
DEFINE_RECORD(ZVNpcDesign)
DEFINE_RECORD(ZVObjectObjective)
DEFINE_RECORD(ZVTaskDesign)
DEFINE_RECORD(ZVTaskPoolDesign)
DEFINE_RECORD(ZVTenantAdditionReward)
DEFINE_RECORD(ZVTenantDesign)
DEFINE_RECORD(ZVTenantDivisionEventDesign)
DEFINE_RECORD(ZVTenantEventDesign)
DEFINE_RECORD(ZVTenantSetting)
DEFINE_RECORD(ZVVisitNpcObjectiveDesign)

}  // namespace game
