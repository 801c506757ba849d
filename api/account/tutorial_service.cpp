#include "api/account/tutorial_service.h"

#include "base/record_table.h"
#include "design/costs/cost_reward.h"
#include "model/division/division.h"
#include "model/user/user_ability.h"

namespace game {

DEFINE_RECORD(TutorialCollectItem)
DEFINE_RECORD(UpdateTutorialPhaseRequest)
DEFINE_RECORD(UpdateTutorialPhaseResponse)

}  // namespace game
