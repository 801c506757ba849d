/*
 * Gathers the record definitions of the story side of the design: achievements, missions, tasks,
 * tenants, visits to NPCs, and the costs and rewards that go with them. There is no logic here;
 * the types get their fields and behaviour in the included headers.
 */
#include "base/record_table.h"
#include "design/calendar_news.h"
#include "design/cost_reward.h"
#include "design/default_config.h"
#include "design/design_summary.h"
#include "design/feature_settings.h"
#include "design/formulas/tiers.h"
#include "design/npc_design.h"
#include "design/player_defaults.h"
#include "design/sales.h"
#include "design/task_design.h"
#include "design/tenant_design.h"
#include "model/location.h"
#include "model/tenants.h"
#include "model/user_ability.h"
#include "model/user_audits.h"
#include "model/user_tasks.h"

namespace game {

// The names are in alphabetical order, so a type that was left out is easy to spot.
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
