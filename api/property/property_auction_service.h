#pragma once

#include "api/envelope.h"

namespace game {

struct BidForPropertyAuctionRequest : ApiRequestBase {
    FIELDS(BidForPropertyAuctionRequest, ApiRequestBase,
        (Text,    propertyAuctionId)
        (int64_t, price)
    )
};

struct BidForPropertyAuctionResponse : ApiResponseBase {
    FIELDS(BidForPropertyAuctionResponse, ApiResponseBase,
        (Ref<ZVPropertyAuction>, propertyAuction)
    )
};

struct PropertyAuctionExpiredRequest : ApiRequestBase {
    FIELDS(PropertyAuctionExpiredRequest, ApiRequestBase,
        (Text, propertyAuctionId)
    )
};

struct PropertyAuctionExpiredResponse : ApiResponseBase {
    FIELDS(PropertyAuctionExpiredResponse, ApiResponseBase,
        (Ref<ZVDivision>, updatedDivision)
    )
};

struct PutPropertyOnAuctionRequest : ApiRequestBase {
    FIELDS(PutPropertyOnAuctionRequest, ApiRequestBase,
        (Text,         divisionId)
        (int32_t,      expiredInHours)
        (CurrencyType, currencyType)
        (int64_t,      basePrice)
        (Text,         auctionTitle)
        (bool,         forceEvictTenant)
    )
};

struct PutPropertyOnAuctionResponse : ApiResponseBase {
    FIELDS(PutPropertyOnAuctionResponse, ApiResponseBase,
        (Ref<ZVPropertyAuction>, propertyAuction)
        (Ref<ZVDivision>,        updatedDivision)
    )
};

struct SearchAuctionRequest : ApiRequestBase {
    FIELDS(SearchAuctionRequest, ApiRequestBase,
        (Text,    Country)
        (Text,    City)
        (int32_t, MinArea)
        (int32_t, MaxArea)
        (Text,    BuildingDesignId)
        (Date,    LastQueryMinExpiredDate)
        (int32_t, FetchCount)
    )

    bool IsValid(const RuleContext& context, std::string& error) override;

    static constexpr int32_t MaxSearchCount = 100;
};

struct SearchAuctionResponse : ApiResponseBase {
    FIELDS(SearchAuctionResponse, ApiResponseBase,
        (List<ZVPropertyAuction>, propertyAuctions)
    )
};

struct SellDivisionBackToSystemRequest : ApiRequestBase {
    FIELDS(SellDivisionBackToSystemRequest, ApiRequestBase,
        (Text, divisionId)
        (bool, forceEvictTenant)
    )
};

struct SellDivisionBackToSystemResponse : ApiResponseBase {
    FIELDS(SellDivisionBackToSystemResponse, ApiResponseBase,
        (List<DivisionBoostedModifierUpdate>, boostedModifierUpdates)
        (Ref<ZVDivision>,                     division)
    )
};

}  // namespace game

namespace api {

inline constexpr Operation<BidForPropertyAuctionRequest, BidForPropertyAuctionResponse> bidForPropertyAuction{
    "/v1/PropertyAuctionService/BidForPropertyAuction"};
inline constexpr Operation<PropertyAuctionExpiredRequest, PropertyAuctionExpiredResponse> propertyAuctionExpired{
    "/v1/PropertyAuctionService/PropertyAuctionExpired"};
inline constexpr Operation<PutPropertyOnAuctionRequest, PutPropertyOnAuctionResponse> putPropertyOnAuction{
    "/v1/PropertyAuctionService/PutPropertyOnAuction"};
inline constexpr Operation<SearchAuctionRequest, SearchAuctionResponse> searchAuction{
    "/v1/PropertyAuctionService/SearchAuction", "GET"};
inline constexpr Operation<SellDivisionBackToSystemRequest, SellDivisionBackToSystemResponse> sellDivisionBackToSystem{
    "/v1/PropertyAuctionService/SellDivisionBackToSystem"};

}  // namespace api
