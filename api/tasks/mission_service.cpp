/*
 * Defines the mission records, including the two shared bases, and brings in the NPC and task
 * design tables for the design types that the responses refer to.
 */
#include "api/tasks/mission_service.h"

#include "base/record_table.h"
#include "design/tables/npc_design.h"
#include "design/tables/task_design.h"

namespace game {

DEFINE_RECORD(NpcMissionDetailRequestBase)
DEFINE_RECORD(AcceptMissionTaskRequest)
DEFINE_RECORD(NpcMissionDetailResponseBase)
DEFINE_RECORD(AcceptMissionTaskResponse)
DEFINE_RECORD(MakeMissionChoiceRequest)
DEFINE_RECORD(MakeMissionChoiceResponse)
DEFINE_RECORD(QueryNpcMissionDetailRequest)
DEFINE_RECORD(QueryNpcMissionDetailResponse)

}  // namespace game
