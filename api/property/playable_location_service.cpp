#include "api/property/playable_location_service.h"

#include "base/record_table.h"
#include "model/map/playable_location.h"
#include "model/user/user_look.h"

namespace game {

DEFINE_RECORD(BankOperationRequest)
DEFINE_RECORD(BankOperationResponse)
DEFINE_RECORD(BuyCosmeticAndSaveUserLookingRequest)
DEFINE_RECORD(BuyCosmeticAndSaveUserLookingResponse)
DEFINE_RECORD(QueryStoreDetailRequest)
DEFINE_RECORD(QueryStoreDetailResponse)
DEFINE_RECORD(SetUserLookingRequest)
DEFINE_RECORD(SetUserLookingResponse)

}  // namespace game
