/*
 * Defines the two records with which a task's reward is collected.
 */
#include "api/tasks/task_service.h"

#include "base/record_table.h"

namespace game {

DEFINE_RECORD(CollectTaskRewardRequest)
DEFINE_RECORD(CollectTaskRewardResponse)

}  // namespace game
