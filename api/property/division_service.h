#pragma once

#include "api/envelope.h"

namespace game {

enum class CollectionType : int32_t {
    ForOne = 1,       // the room with `divisionId`
    ForAll = 2,       // `divisionId` is then an empty text
    ForBuilding = 3,  // the player's rooms in the building `googlePlaceId`
};

// The boost of a room changes when rooms around it are bought, sold or rebuilt.
struct DivisionBoostedModifierUpdate : Record {
    FIELDS(DivisionBoostedModifierUpdate, Record,
        (Text,   divisionId)
        (double, updatedBoostedModifier)
    )
};

struct DivisionBuildingDesignUpdate : Record {
    FIELDS(DivisionBuildingDesignUpdate, Record,
        (Text, divisionId)
        (Text, updatedBuildingDesignId)
    )
};

struct AssignTenantRequest : ApiRequestBase {
    FIELDS(AssignTenantRequest, ApiRequestBase,
        (Text, divisionId)
        (Text, tenantDesignId)
        (Text, friendUserId)
    )
};

struct AssignTenantResponse : ApiResponseBase {
    FIELDS(AssignTenantResponse, ApiResponseBase,
        (Ref<ZVSingleUserTenant>, firedSingleUserTenant)
        (Ref<ZVSingleUserTenant>, assignedSingleUserTenant)
        (Ref<ZVDivision>,         division)
    )
};

struct BuyPlaceRequest : ApiRequestBase {
    FIELDS(BuyPlaceRequest, ApiRequestBase,
        (Text,    googlePlaceId)
        (int32_t, floor)
        (int32_t, roomNumber)
    )
};

struct BuyPlaceResponse : ApiResponseBase {
    FIELDS(BuyPlaceResponse, ApiResponseBase,
        (Ref<ZVDivision>,                     newDivision)
        (Ref<ZVPlace>,                        place)
        (List<DivisionBoostedModifierUpdate>, boostedModifierUpdates)
    )
};

struct ChangeDivisionBuildingDesignRequest : ApiRequestBase {
    FIELDS(ChangeDivisionBuildingDesignRequest, ApiRequestBase,
        (Text, divisionId)
        (Text, buildingDesignId)
        (bool, forceEvictTenant)
    )

    bool IsValid(const RuleContext& context, std::string& error) override;
};

struct ChangeDivisionBuildingDesignResponse : ApiResponseBase {
    FIELDS(ChangeDivisionBuildingDesignResponse, ApiResponseBase,
        (Ref<ZVDivision>,                     updatedDivision)
        (Ref<ZVPlace>,                        place)
        (List<DivisionBoostedModifierUpdate>, boostedModifierUpdates)
        (List<DivisionBuildingDesignUpdate>,  divisionBuildingDesignUpdates)
    )
};

struct CollectDeliveryTruckRequest : ApiRequestBase {
    FIELDS(CollectDeliveryTruckRequest, ApiRequestBase,
        (Text, truckId)
    )
};

struct CollectDeliveryTruckResponse : ApiResponseBase {
    FIELDS(CollectDeliveryTruckResponse, ApiResponseBase,
        (Text,             truckId)
        (Ref<ZVDivision>,  division)
        (List<ZVUserItem>, impactedUserItems)
    )
};

struct CollectDivisionGiftRequest : ApiRequestBase {
    FIELDS(CollectDivisionGiftRequest, ApiRequestBase,
        (Text, divisionId)
    )
};

struct CollectDivisionGiftResponse : ApiResponseBase {
    FIELDS(CollectDivisionGiftResponse, ApiResponseBase,
        (bool, isCollected)
    )
};

struct CollectRentalRequest : ApiRequestBase {
    FIELDS(CollectRentalRequest, ApiRequestBase,
        (CollectionType, collectionType)
        (Text,           divisionId)
        (Text,           googlePlaceId)
    )
};

struct CollectRentalResponse : ApiResponseBase {
    FIELDS(CollectRentalResponse, ApiResponseBase,
        (List<DivisionRentalDetail>, divisionRentalDetails)
    )
};

struct CompleteTenantEventRequest : ApiRequestBase {
    FIELDS(CompleteTenantEventRequest, ApiRequestBase,
        (Text, divisionId)
        (Text, eventDesignid)
    )
};

struct CompleteTenantEventResponse : ApiResponseBase {
    FIELDS(CompleteTenantEventResponse, ApiResponseBase)
};

struct EvictTenantRequest : ApiRequestBase {
    FIELDS(EvictTenantRequest, ApiRequestBase,
        (Text, divisionId)
    )
};

struct EvictTenantResponse : ApiResponseBase {
    FIELDS(EvictTenantResponse, ApiResponseBase,
        (Ref<ZVSingleUserTenant>, firedSingleUserTenant)
        (Ref<ZVDivision>,         division)
    )
};

struct IncreaseBuildingSubLevelRequest : ApiRequestBase {
    FIELDS(IncreaseBuildingSubLevelRequest, ApiRequestBase,
        (Text,    divisionId)
        (int32_t, increaseCount)
    )
};

struct IncreaseBuildingSubLevelResponse : ApiResponseBase {
    FIELDS(IncreaseBuildingSubLevelResponse, ApiResponseBase,
        (int32_t, currentSubLevel)
    )
};

struct MakeImprovementRequest : ApiRequestBase {
    FIELDS(MakeImprovementRequest, ApiRequestBase,
        (Text, divisionId)
        (Text, improvementDesignId)
    )

    bool IsValid(const RuleContext& context, std::string& error) override;
};

struct MakeImprovementResponse : ApiResponseBase {
    FIELDS(MakeImprovementResponse, ApiResponseBase,
        (Ref<ZVDivision>, division)
    )
};

struct RefreshDivisionApplicantsRequest : ApiRequestBase {
    FIELDS(RefreshDivisionApplicantsRequest, ApiRequestBase)
};

struct RefreshDivisionApplicantsResponse : ApiResponseBase {
    FIELDS(RefreshDivisionApplicantsResponse, ApiResponseBase,
        (int32_t, updatedTenantSeed)
    )
};

struct RushDeliveryTruckRequest : ApiRequestBase {
    FIELDS(RushDeliveryTruckRequest, ApiRequestBase,
        (Text, truckId)
    )
};

struct RushDeliveryTruckResponse : ApiResponseBase {
    FIELDS(RushDeliveryTruckResponse, ApiResponseBase,
        (Text,            truckId)
        (Ref<ZVDivision>, division)
    )
};

struct TryGetTenantEventRequest : ApiRequestBase {
    FIELDS(TryGetTenantEventRequest, ApiRequestBase,
        (Text, divisionId)
    )
};

struct TryGetTenantEventResponse : ApiResponseBase {
    FIELDS(TryGetTenantEventResponse, ApiResponseBase,
        (TenantEventType,         tenantEventType)
        (bool,                    isFinished)
        (Ref<ZVSingleUserTenant>, singleUserTenant)
        (Text,                    eventDetail)  // the event's design row as JSON
        (Text,                    tenantEventDesignId)
    )

    Ref<ZVMissionEventDesign> MissionDetail() const;
    Ref<ZVTenantDivisionEventDesign> DivisionEventDetail() const;
};

}  // namespace game

namespace api {

inline constexpr Operation<AssignTenantRequest, AssignTenantResponse> assignTenantToDivision{
    "/v1/DivisionService/AssignTenantToDivision"};
inline constexpr Operation<BuyPlaceRequest, BuyPlaceResponse> buyPlaceById{"/v1/DivisionService/BuyPlaceById"};
inline constexpr Operation<ChangeDivisionBuildingDesignRequest, ChangeDivisionBuildingDesignResponse>
    changeDivisionBuildingDesign{"/v1/DivisionService/ChangeDivisionBuildingDesign"};
inline constexpr Operation<CollectDeliveryTruckRequest, CollectDeliveryTruckResponse> collectDeliveryTruck{
    "/v1/DivisionService/CollectDeliveryTruck"};
inline constexpr Operation<CollectDivisionGiftRequest, CollectDivisionGiftResponse> collectDivisionGift{
    "/v1/DivisionService/CollectDivisionGift"};
inline constexpr Operation<CollectRentalRequest, CollectRentalResponse> collectRental{
    "/v1/DivisionService/CollectRental"};
inline constexpr Operation<CompleteTenantEventRequest, CompleteTenantEventResponse> completeTenantEvent{
    "/v1/DivisionService/CompleteTenantEvent"};
inline constexpr Operation<EvictTenantRequest, EvictTenantResponse> evictTenant{"/v1/DivisionService/EvictTenant"};
inline constexpr Operation<IncreaseBuildingSubLevelRequest, IncreaseBuildingSubLevelResponse> increaseBuildingSubLevel{
    "/v1/DivisionService/IncreaseBuildingSubLevel"};
inline constexpr Operation<MakeImprovementRequest, MakeImprovementResponse> makeImprovement{
    "/v1/DivisionService/MakeImprovement"};
inline constexpr Operation<RefreshDivisionApplicantsRequest, RefreshDivisionApplicantsResponse>
    refreshDivisionApplicants{"/v1/DivisionService/RefreshDivisionApplicants"};
inline constexpr Operation<RushDeliveryTruckRequest, RushDeliveryTruckResponse> rushDeliveryTruck{
    "/v1/DivisionService/RushDeliveryTruck"};
inline constexpr Operation<TryGetTenantEventRequest, TryGetTenantEventResponse> tryGetTenantEvent{
    "/v1/DivisionService/TryGetTenantEvent"};

}  // namespace api
