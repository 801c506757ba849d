#include "api/property/research_service.h"

#include "base/record_table.h"
#include "model/user/user_side_tables.h"

namespace game {

DEFINE_RECORD(DoResearchRequest)
DEFINE_RECORD(DoResearchResponse)
DEFINE_RECORD(FinishedResearchRequest)
DEFINE_RECORD(FinishedResearchResponse)
DEFINE_RECORD(RushResearchRequest)
DEFINE_RECORD(RushResearchResponse)

}  // namespace game
