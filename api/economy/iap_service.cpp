#include "api/economy/iap_service.h"

#include "base/record_table.h"

namespace game {

DEFINE_RECORD(SalePurchaseRequest)
DEFINE_RECORD(SalePurchaseResponse)

}  // namespace game
