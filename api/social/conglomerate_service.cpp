#include "api/social/conglomerate_service.h"

#include "base/record_table.h"
#include "model/others/social.h"

namespace game {

DEFINE_RECORD(ApproveJoinConglomerateRequest)
DEFINE_RECORD(ApproveJoinConglomerateResponse)
DEFINE_RECORD(CreateConglomerateRequest)
DEFINE_RECORD(CreateConglomerateResponse)
DEFINE_RECORD(DeleteMemberFromConglomerateRequest)
DEFINE_RECORD(DeleteMemberFromConglomerateResponse)
DEFINE_RECORD(QueryConglomerateDetailRequest)
DEFINE_RECORD(QueryConglomerateDetailResponse)
DEFINE_RECORD(QuitConglomerateRequest)
DEFINE_RECORD(QuitConglomerateResponse)
DEFINE_RECORD(RequestJoinConglomerateRequest)
DEFINE_RECORD(RequestJoinConglomerateResponse)
DEFINE_RECORD(SearchConglomerateRequest)
DEFINE_RECORD(SearchConglomerateResponse)

}  // namespace game
