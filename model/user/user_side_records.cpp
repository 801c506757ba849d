/*
 * Holds one DEFINE_RECORD entry for each record that user_side_tables.h declares with FIELDS, then
 * those for tasks, missions and achievements. The includes of tenants.h and location.h complete
 * ZVSingleUserTenant and ZVLocation, which that header holds in fields but merely
 * forward-declares.
 */
#include "base/record_table.h"
#include "model/division/tenants.h"
#include "model/map/location.h"
#include "model/user/user_side_tables.h"
#include "model/user/user_tasks.h"

namespace game {

DEFINE_RECORD(ZVAccount)
DEFINE_RECORD(ZVSpiritOnUser)
DEFINE_RECORD(ZVUnderResearch)
DEFINE_RECORD(ZVUserDrone)
DEFINE_RECORD(ZVUserFcmNotification)
DEFINE_RECORD(ZVUserIapInfo)
DEFINE_RECORD(ZVUserPositionHistory)
DEFINE_RECORD(ZVUserResearch)
DEFINE_RECORD(ZVUserTenant)
DEFINE_RECORD(ZVUserUberJob)
DEFINE_RECORD(ZVUserUberJobPool)
DEFINE_RECORD(ZVUserUnlock)

DEFINE_RECORD(ZVAchievement)
DEFINE_RECORD(ZVObjectProgress)
DEFINE_RECORD(ZVUserAchievement)
DEFINE_RECORD(ZVUserMissionStatus)
DEFINE_RECORD(ZVUserStoryline)
DEFINE_RECORD(ZVUserTask)
DEFINE_RECORD(ZVVisitNpcObjective)
DEFINE_RECORD(ZVVisitNpcProgress)
DEFINE_RECORD(ZVVisitPlayableLocationObjective)
DEFINE_RECORD(ZVVisitPlayableLocationProgress)

}  // namespace game
