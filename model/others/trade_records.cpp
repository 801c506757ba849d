/*
 * Applies DEFINE_RECORD to the records of trade, of shared users and leader boards, and of
 * tenants, one block for each group and alphabetical within it. A new entry needs the header that
 * declares its type among the includes.
 */
#include "base/record_table.h"
#include "model/division/tenants.h"
#include "model/others/market.h"
#include "model/others/shared_user.h"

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
