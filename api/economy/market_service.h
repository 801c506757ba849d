#pragma once

#include "api/envelope.h"

namespace game {

struct BuyItemFroMarketPlaceRequest : ApiRequestBase {
    FIELDS(BuyItemFroMarketPlaceRequest, ApiRequestBase,
        (Text, marketSaleId)
    )
};

struct BuyItemFroMarketPlaceResponse : ApiResponseBase {
    FIELDS(BuyItemFroMarketPlaceResponse, ApiResponseBase)
};

struct CancelItemOnSaleRequest : ApiRequestBase {
    FIELDS(CancelItemOnSaleRequest, ApiRequestBase,
        (Text, marketSaleId)
    )
};

struct CancelItemOnSaleResponse : ApiResponseBase {
    FIELDS(CancelItemOnSaleResponse, ApiResponseBase)
};

struct PutItemOnSaleRequest : ApiRequestBase {
    FIELDS(PutItemOnSaleRequest, ApiRequestBase,
        (Text,         userItemId)
        (int32_t,      quantity)
        (int32_t,      expiredInHours)
        (CurrencyType, currencyType)
        (int64_t,      totalPrice)
    )
};

struct PutItemOnSaleResponse : ApiResponseBase {
    FIELDS(PutItemOnSaleResponse, ApiResponseBase,
        (Ref<ZVMarketPlaceItem>, marketPlaceItem)
    )
};

struct SearchMarketPlaceItemRequest : ApiRequestBase {
    FIELDS(SearchMarketPlaceItemRequest, ApiRequestBase,
        (game::CurrencyType, CurrencyType)
        (int64_t,            MinPrice)
        (int64_t,            MaxPrice)
        (Text,               ItemDesignId)
        (Date,               LastQueryMinExpiredDate)  // where the page before ended; absent at the first
        (int32_t,            FetchCount)
    )

    bool IsValid(const RuleContext& context, std::string& error) override;

    static constexpr int32_t MaxSearchCount = 100;
};

struct SearchMarketPlaceItemResponse : ApiResponseBase {
    FIELDS(SearchMarketPlaceItemResponse, ApiResponseBase,
        (List<ZVMarketPlaceItem>, marketPlaceItems)
    )
};

}  // namespace game

namespace api {

inline constexpr Operation<BuyItemFroMarketPlaceRequest, BuyItemFroMarketPlaceResponse> buyItemFromMarketPlace{
    "/v1/MarketService/BuyItemFromMarketPlace"};
inline constexpr Operation<CancelItemOnSaleRequest, CancelItemOnSaleResponse> cancelItemOnSale{
    "/v1/MarketService/CancelItemOnSale"};
inline constexpr Operation<PutItemOnSaleRequest, PutItemOnSaleResponse> putItemOnSale{
    "/v1/MarketService/PutItemOnSale"};
inline constexpr Operation<SearchMarketPlaceItemRequest, SearchMarketPlaceItemResponse> searchMarketPlaceItem{
    "/v1/MarketService/SearchMarketPlaceItem", "GET"};

}  // namespace api
