#pragma once

#include "api/envelope.h"

namespace game {

struct BuyItemFromMapStoreRequest : ApiRequestBase {
    FIELDS(BuyItemFromMapStoreRequest, ApiRequestBase,
        (uint64_t, s2CellId)
        (Text,     googlePlaceId)
        (Text,     itemDesignId)
        (int32_t,  count)
    )
};

struct BuyItemFromMapStoreResponse : ApiResponseBase {
    FIELDS(BuyItemFromMapStoreResponse, ApiResponseBase,
        (Ref<ZVStoreItem>, storeItem)
    )
};

struct CombineItemsRequest : ApiRequestBase {
    FIELDS(CombineItemsRequest, ApiRequestBase,
        (Text,    targetDesignId)
        (Text,    formula)
        (int32_t, targetItemCount)
    )

    bool IsValid(const RuleContext& context, std::string& error) override;
};

struct CombineItemsResponse : ApiResponseBase {
    FIELDS(CombineItemsResponse, ApiResponseBase)
};

struct OpenGiftBoxRequest : ApiRequestBase {
    FIELDS(OpenGiftBoxRequest, ApiRequestBase,
        (Text, userItemId)
    )
};

struct OpenGiftBoxResponse : ApiResponseBase {
    FIELDS(OpenGiftBoxResponse, ApiResponseBase,
        (Text, rewardString)
    )
};

struct UseItemDefendRequest : ApiRequestBase {
    FIELDS(UseItemDefendRequest, ApiRequestBase,
        (Text, eventId)
    )
};

struct UseItemDefendResponse : ApiResponseBase {
    FIELDS(UseItemDefendResponse, ApiResponseBase,
        (Text, eventId)
    )
};

struct UseItemHitRequest : ApiRequestBase {
    FIELDS(UseItemHitRequest, ApiRequestBase,
        (Text, eventId)
    )
};

struct UseItemHitResponse : ApiResponseBase {
    FIELDS(UseItemHitResponse, ApiResponseBase,
        (Text, eventId)
    )
};

struct UseItemOnPlayerRequest : ApiRequestBase {
    FIELDS(UseItemOnPlayerRequest, ApiRequestBase,
        (Text, targetUserId)
        (Text, userItemId)
    )
};

struct UseItemOnResponse : ApiResponseBase {
    FIELDS(UseItemOnResponse, ApiResponseBase,
        (Text, eventId)
        (Text, effectiveDateTimeString)
    )
};

}  // namespace game

namespace api {

inline constexpr Operation<BuyItemFromMapStoreRequest, BuyItemFromMapStoreResponse> buyItemFromMapStore{
    "/v1/ItemService/BuyItemFromMapStore"};
inline constexpr Operation<CombineItemsRequest, CombineItemsResponse> combineItems{"/v1/ItemService/CombineItems"};
inline constexpr Operation<OpenGiftBoxRequest, OpenGiftBoxResponse> openGiftBox{"/v1/ItemService/OpenGiftBox"};
inline constexpr Operation<UseItemDefendRequest, UseItemDefendResponse> useItemDefend{"/v1/ItemService/UseItemDefend"};
inline constexpr Operation<UseItemHitRequest, UseItemHitResponse> useItemHit{"/v1/ItemService/UseItemHit"};
inline constexpr Operation<UseItemOnPlayerRequest, UseItemOnResponse> useItemOnPlayer{
    "/v1/ItemService/UseItemOnPlayer"};

}  // namespace api
