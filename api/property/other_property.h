// What the server offers to other programs than this client: rooms, items and rewards.
#pragma once

#include "api/envelope.h"

namespace game {

struct CollectBankInterestRequest : ApiRequestBase {
    FIELDS(CollectBankInterestRequest, ApiRequestBase,
        (uint64_t, s2CellId)
        (Text,     googlePlaceId)
    )
};

struct CollectBankInterestResponse : ApiResponseBase {
    FIELDS(CollectBankInterestResponse, ApiResponseBase)
};

struct FetchDivisionByIdRequest : ApiRequestBase {
    FIELDS(FetchDivisionByIdRequest, ApiRequestBase,
        (Text, divisionId)
    )
};

struct FetchDivisionByIdResponse : ApiResponseBase {
    FIELDS(FetchDivisionByIdResponse, ApiResponseBase,
        (Ref<ZVDivision>, division)
        (bool,            isLike)
    )
};

struct FetchPropertyAuctionByIdRequest : ApiRequestBase {
    FIELDS(FetchPropertyAuctionByIdRequest, ApiRequestBase,
        (Text, propertyAuctionId)
    )
};

struct FetchPropertyAuctionByIdResponse : ApiResponseBase {
    FIELDS(FetchPropertyAuctionByIdResponse, ApiResponseBase,
        (Ref<ZVPropertyAuction>, propertyAuction)
    )
};

struct FixDesignIssueForDivisionRequest : ApiRequestBase {
    FIELDS(FixDesignIssueForDivisionRequest, ApiRequestBase,
        (Text, divisionId)
    )
};

struct FixDesignIssueForDivisionResponse : ApiResponseBase {
    FIELDS(FixDesignIssueForDivisionResponse, ApiResponseBase,
        (Ref<ZVDivision>, division)
    )
};

struct FixDesignIssueForPlaceRequest : ApiRequestBase {
    FIELDS(FixDesignIssueForPlaceRequest, ApiRequestBase,
        (Text, googlePlaceId)
    )
};

struct FixDesignIssueForPlaceResponse : ApiResponseBase {
    FIELDS(FixDesignIssueForPlaceResponse, ApiResponseBase,
        (Ref<ZVPlace>, place)
    )
};

struct LikeDivisionRequest : ApiRequestBase {
    FIELDS(LikeDivisionRequest, ApiRequestBase,
        (Text, divisionId)
    )

    bool IsValid(const RuleContext& context, std::string& error) override;
};

struct LikeDivisionResponse : ApiResponseBase {
    FIELDS(LikeDivisionResponse, ApiResponseBase,
        (Ref<ZVDivision>, division)
    )
};

struct MakeTenantMissionChoiceRequest : ApiRequestBase {
    FIELDS(MakeTenantMissionChoiceRequest, ApiRequestBase,
        (Text,    divisionId)
        (Text,    eventDesignId)
        (int32_t, selectedChoiceIndex)
    )
};

struct MakeTenantMissionChoiceResponse : ApiResponseBase {
    FIELDS(MakeTenantMissionChoiceResponse, ApiResponseBase,
        (Ref<ZVMissionEventDesign>, missionEventDesign)
        (Ref<ZVSingleUserTenant>,   updatedSingleUserTenant)
    )
};

struct MergeRoomRequest : ApiRequestBase {
    FIELDS(MergeRoomRequest, ApiRequestBase,
        (Text,       googlePlaceId)
        (Text,       mainDivisionId)
        (List<Text>, otherDivisionIds)
    )

    bool IsValid(const RuleContext& context, std::string& error) override;
};

struct MergeRoomResponse : ApiResponseBase {
    FIELDS(MergeRoomResponse, ApiResponseBase,
        (Ref<ZVDivision>, mainDivision)
        (List<Text>,      otherDivisionIds)
        (int32_t,         updatedOwnedDivisionCount)
    )
};

struct CollectTapTreeRewardRequest : ApiRequestBase {
    FIELDS(CollectTapTreeRewardRequest, ApiRequestBase,
        (int32_t, datetimeRandomKey)
        (Text,    rewardItemDesignId)
    )
};

struct CollectTapTreeRewardResponse : ApiResponseBase {
    FIELDS(CollectTapTreeRewardResponse, ApiResponseBase,
        (List<Text>, updatedTapTreeDroppingQueue)
        (int32_t,    dailyTapTreeRewardCount)
    )
};

struct UnequipVehicleRequest : ApiRequestBase {
    FIELDS(UnequipVehicleRequest, ApiRequestBase,
        (UberJobType, forUberJobType)
    )

    bool IsValid(const RuleContext& context, std::string& error) override;
};

struct UnequipVehicleResponse : ApiResponseBase {
    FIELDS(UnequipVehicleResponse, ApiResponseBase)
};

struct QueryDivisionApplicantsRequest : ApiRequestBase {
    FIELDS(QueryDivisionApplicantsRequest, ApiRequestBase,
        (Text, divisionId)
    )
};

struct QueryDivisionApplicantsResponse : ApiResponseBase {
    FIELDS(QueryDivisionApplicantsResponse, ApiResponseBase,
        (List<Text>, tenantDesignIds)
    )
};

struct RefreshDroppingAtS2CellRequest : ApiRequestBase {
    FIELDS(RefreshDroppingAtS2CellRequest, ApiRequestBase,
        (Ref<ZVLocation>, location)
    )
};

struct RefreshDroppingAtS2CellResponse : ApiResponseBase {
    FIELDS(RefreshDroppingAtS2CellResponse, ApiResponseBase,
        (List<ZVDropping>, droppingItems)
    )
};

struct ReportTenantLeavingRequest : ApiRequestBase {
    FIELDS(ReportTenantLeavingRequest, ApiRequestBase,
        (Text, divisionId)
    )
};

struct ReportTenantLeavingResponse : ApiResponseBase {
    FIELDS(ReportTenantLeavingResponse, ApiResponseBase,
        (Ref<DivisionRentalDetail>, divisionRentalDetail)
        (Ref<ZVDivision>,           division)
    )
};

struct SellUserItemToMapStoreRequest : ApiRequestBase {
    FIELDS(SellUserItemToMapStoreRequest, ApiRequestBase,
        (Text,    storePlaceId)
        (Text,    userItemId)
        (int64_t, count)
    )
};

struct SellUserItemToMapStoreResponse : ApiResponseBase {
    FIELDS(SellUserItemToMapStoreResponse, ApiResponseBase,
        (int64_t, cash)
        (int64_t, leftCount)
        (Text,    userItemId)
    )
};

struct UseItemOnDivisionRequest : ApiRequestBase {
    FIELDS(UseItemOnDivisionRequest, ApiRequestBase,
        (Text, targetDivisionId)
        (Text, userItemId)
    )

    bool IsValid(const RuleContext& context, std::string& error) override;
};

struct UseItemOnDivisionResponse : ApiResponseBase {
    FIELDS(UseItemOnDivisionResponse, ApiResponseBase,
        (Ref<ZVDivision>, updatedDivision)
    )
};

struct UseItemOnPlaceRequest : ApiRequestBase {
    FIELDS(UseItemOnPlaceRequest, ApiRequestBase,
        (Text, targetPlaceId)
        (Text, userItemId)
    )
};

}  // namespace game
