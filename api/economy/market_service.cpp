#include "api/economy/market_service.h"

#include "api/checks.h"
#include "base/record_table.h"
#include "model/others/market.h"

namespace game {

DEFINE_RECORD(BuyItemFroMarketPlaceRequest)
DEFINE_RECORD(BuyItemFroMarketPlaceResponse)
DEFINE_RECORD(CancelItemOnSaleRequest)
DEFINE_RECORD(CancelItemOnSaleResponse)
DEFINE_RECORD(PutItemOnSaleRequest)
DEFINE_RECORD(PutItemOnSaleResponse)
DEFINE_RECORD(SearchMarketPlaceItemRequest)
DEFINE_RECORD(SearchMarketPlaceItemResponse)

bool SearchMarketPlaceItemRequest::IsValid(const RuleContext&, std::string& error) {
    if (FetchCount <= 0) FetchCount = 20;
    return AreMet({{MinPrice <= MaxPrice, "minPrice cannot be greater than maxPrice"},
                   {FetchCount <= MaxSearchCount, "fetchCount is too big"}},
                  error);
}

}  // namespace game
