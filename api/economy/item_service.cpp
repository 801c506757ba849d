#include "api/economy/item_service.h"

#include "api/checks.h"
#include "base/record_table.h"
#include "model/map/playable_location.h"

namespace game {

DEFINE_RECORD(BuyItemFromMapStoreRequest)
DEFINE_RECORD(BuyItemFromMapStoreResponse)
DEFINE_RECORD(CombineItemsRequest)
DEFINE_RECORD(CombineItemsResponse)
DEFINE_RECORD(OpenGiftBoxRequest)
DEFINE_RECORD(OpenGiftBoxResponse)
DEFINE_RECORD(UseItemDefendRequest)
DEFINE_RECORD(UseItemDefendResponse)
DEFINE_RECORD(UseItemHitRequest)
DEFINE_RECORD(UseItemHitResponse)
DEFINE_RECORD(UseItemOnPlayerRequest)
DEFINE_RECORD(UseItemOnResponse)

bool CombineItemsRequest::IsValid(const RuleContext&, std::string& error) {
    return AreMet({{!targetDesignId.empty() && !formula.empty(), "Target design id and formula must be provided"},
                   {targetItemCount > 0, "Target item count should be great than 0"}},
                  error);
}

}  // namespace game
