#include "api/social/leader_board_service.h"

#include "base/record_table.h"
#include "model/others/shared_user.h"

namespace game {

DEFINE_RECORD(QueryLeaderBoardBase)
DEFINE_RECORD(QueryConglomerateLeaderBoardRequest)
DEFINE_RECORD(QueryConglomerateLeaderBoardResponse)
DEFINE_RECORD(QueryLeaderBoardRequest)
DEFINE_RECORD(QueryLeaderBoardResponse)

}  // namespace game
