/*
 * Defines the tutorial records: an item to collect and the phase update's request and response.
 */
#include "api/tutorial_service.h"

#include "base/record_table.h"
#include "design/cost_reward.h"
#include "model/division.h"
#include "model/user_ability.h"

namespace game {

DEFINE_RECORD(TutorialCollectItem)
DEFINE_RECORD(UpdateTutorialPhaseRequest)
DEFINE_RECORD(UpdateTutorialPhaseResponse)

}  // namespace game
