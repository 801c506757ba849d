#include "api/property/other_property.h"

#include "api/checks.h"
#include "base/record_table.h"
#include "design/tables/npc_design.h"
#include "model/division/division.h"
#include "model/division/tenants.h"
#include "model/map/droppings.h"
#include "model/map/location.h"
#include "model/map/place.h"
#include "model/others/market.h"

namespace game {

DEFINE_RECORD(CollectBankInterestRequest)
DEFINE_RECORD(CollectBankInterestResponse)
DEFINE_RECORD(FetchDivisionByIdRequest)
DEFINE_RECORD(FetchDivisionByIdResponse)
DEFINE_RECORD(FetchPropertyAuctionByIdRequest)
DEFINE_RECORD(FetchPropertyAuctionByIdResponse)
DEFINE_RECORD(FixDesignIssueForDivisionRequest)
DEFINE_RECORD(FixDesignIssueForDivisionResponse)
DEFINE_RECORD(FixDesignIssueForPlaceRequest)
DEFINE_RECORD(FixDesignIssueForPlaceResponse)
DEFINE_RECORD(LikeDivisionRequest)
DEFINE_RECORD(LikeDivisionResponse)
DEFINE_RECORD(MakeTenantMissionChoiceRequest)
DEFINE_RECORD(MakeTenantMissionChoiceResponse)
DEFINE_RECORD(MergeRoomRequest)
DEFINE_RECORD(MergeRoomResponse)
DEFINE_RECORD(CollectTapTreeRewardRequest)
DEFINE_RECORD(CollectTapTreeRewardResponse)
DEFINE_RECORD(UnequipVehicleRequest)
DEFINE_RECORD(UnequipVehicleResponse)
DEFINE_RECORD(QueryDivisionApplicantsRequest)
DEFINE_RECORD(QueryDivisionApplicantsResponse)
DEFINE_RECORD(RefreshDroppingAtS2CellRequest)
DEFINE_RECORD(RefreshDroppingAtS2CellResponse)
DEFINE_RECORD(ReportTenantLeavingRequest)
DEFINE_RECORD(ReportTenantLeavingResponse)
DEFINE_RECORD(SellUserItemToMapStoreRequest)
DEFINE_RECORD(SellUserItemToMapStoreResponse)
DEFINE_RECORD(UseItemOnDivisionRequest)
DEFINE_RECORD(UseItemOnDivisionResponse)
DEFINE_RECORD(UseItemOnPlaceRequest)

bool LikeDivisionRequest::IsValid(const RuleContext&, std::string& error) {
    return AreMet({{!divisionId.empty(), "Division id is required"}}, error);
}

bool MergeRoomRequest::IsValid(const RuleContext&, std::string& error) {
    return AreMet({{!googlePlaceId.empty(), "google place id is required"},
                   {!mainDivisionId.empty() && !otherDivisionIds.empty(), "Room information is not correct"}},
                  error);
}

bool UnequipVehicleRequest::IsValid(const RuleContext&, std::string& error) {
    return AreMet({{forUberJobType != UberJobType::Walking, "Walking does not need a vehicle"}}, error);
}

bool UseItemOnDivisionRequest::IsValid(const RuleContext&, std::string& error) {
    return AreMet({{!targetDivisionId.empty(), "Target division id is required"},
                   {!userItemId.empty(), "userItemId is required"}},
                  error);
}

}  // namespace game
