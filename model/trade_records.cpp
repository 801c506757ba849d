/*
 * Applies DEFINE_RECORD to the records of the market, of shared player and conglomerate data, and
 * of tenants. The macro gets a bare name, so the type has to be declared by one of the headers
 * included here.
 */
#include "base/record_table.h"
#include "model/market.h"
#include "model/shared_user.h"
#include "model/tenants.h"

namespace game {

DEFINE_RECORD(ZVAuctionHistory)
DEFINE_RECORD(ZVBuyDivisionAudit)
DEFINE_RECORD(ZVItemPriceHistory)
DEFINE_RECORD(ZVMarketPlaceItem)
DEFINE_RECORD(ZVOneDataSoldData)
DEFINE_RECORD(ZVPropertyAuction)

DEFINE_RECORD(ZVLeaderBoardConglomerateData)
DEFINE_RECORD(ZVLeaderBoardUserData)
DEFINE_RECORD(ZVPlatformUserInfo)
DEFINE_RECORD(ZVSharedConglomerateData)
DEFINE_RECORD(ZVSharedUserData)

DEFINE_RECORD(TenantHappinessReward)
DEFINE_RECORD(ZVFinishedTenantEvent)
DEFINE_RECORD(ZVSingleUserTenant)
DEFINE_RECORD(ZVTenantHappiness)
DEFINE_RECORD(ZVTenantMissionStatus)
DEFINE_RECORD(ZVUserDivisionApplicants)

}  // namespace game
