#include "api/property/property_auction_service.h"

#include "api/checks.h"
#include "api/property/division_service.h"
#include "base/record_table.h"
#include "model/division/division.h"
#include "model/others/market.h"

namespace game {

DEFINE_RECORD(BidForPropertyAuctionRequest)
DEFINE_RECORD(BidForPropertyAuctionResponse)
DEFINE_RECORD(PropertyAuctionExpiredRequest)
DEFINE_RECORD(PropertyAuctionExpiredResponse)
DEFINE_RECORD(PutPropertyOnAuctionRequest)
DEFINE_RECORD(PutPropertyOnAuctionResponse)
DEFINE_RECORD(SearchAuctionRequest)
DEFINE_RECORD(SearchAuctionResponse)
DEFINE_RECORD(SellDivisionBackToSystemRequest)
DEFINE_RECORD(SellDivisionBackToSystemResponse)

bool SearchAuctionRequest::IsValid(const RuleContext&, std::string& error) {
    const bool hasFilter = !Country.empty() || !City.empty() || !BuildingDesignId.empty() || MinArea > 0 || MaxArea > 0;
    if (FetchCount <= 0) FetchCount = 20;
    return AreMet({{hasFilter, "All filters are empty. Please make sure at least one filter is used"},
                   {MinArea <= MaxArea, "minArea cannot be greater than maxArea"},
                   {FetchCount <= MaxSearchCount, "fetchCount is too big"}},
                  error);
}

}  // namespace game
