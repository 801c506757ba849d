#pragma once

#include "api/envelope.h"

namespace game {

struct BankOperationRequest : ApiRequestBase {
    FIELDS(BankOperationRequest, ApiRequestBase,
        (uint64_t, s2CellId)
        (Text,     googlePlaceId)
        (int64_t,  withdraw)
        (int64_t,  deposit)
    )
};

struct BankOperationResponse : ApiResponseBase {
    FIELDS(BankOperationResponse, ApiResponseBase)
};

struct BuyCosmeticAndSaveUserLookingRequest : ApiRequestBase {
    FIELDS(BuyCosmeticAndSaveUserLookingRequest, ApiRequestBase,
        (uint64_t,            s2CellId)
        (Text,                googlePlaceId)
        (List<Text>,          cosmeticDesignIds)
        (Ref<UserLookConfig>, newUserLook)
    )
};

struct BuyCosmeticAndSaveUserLookingResponse : ApiResponseBase {
    FIELDS(BuyCosmeticAndSaveUserLookingResponse, ApiResponseBase,
        (Ref<UserLookConfig>, newUserLook)
    )
};

struct QueryStoreDetailRequest : ApiRequestBase {
    FIELDS(QueryStoreDetailRequest, ApiRequestBase,
        (uint64_t, s2CellId)
        (Text,     googlePlaceId)
    )
};

struct QueryStoreDetailResponse : ApiResponseBase {
    FIELDS(QueryStoreDetailResponse, ApiResponseBase,
        (Ref<ZVPlayableStore>, playableStore)
    )
};

struct SetUserLookingRequest : ApiRequestBase {
    FIELDS(SetUserLookingRequest, ApiRequestBase,
        (Ref<UserLookConfig>, userLookConfig)
    )
};

struct SetUserLookingResponse : ApiResponseBase {
    FIELDS(SetUserLookingResponse, ApiResponseBase,
        (Ref<UserLookConfig>, userLookConfig)
    )
};

}  // namespace game

namespace api {

inline constexpr Operation<BankOperationRequest, BankOperationResponse> bankOperation{
    "/v1/PlayableLocationService/BankOperation"};
inline constexpr Operation<BuyCosmeticAndSaveUserLookingRequest, BuyCosmeticAndSaveUserLookingResponse>
    buyCosmeticFromDressingStore{"/v1/PlayableLocationService/BuyCosmeticFromDressingStore"};
inline constexpr Operation<QueryStoreDetailRequest, QueryStoreDetailResponse> queryDressingStoreDetail{
    "/v1/PlayableLocationService/QueryDressingStoreDetail", "GET"};
inline constexpr Operation<QueryStoreDetailRequest, QueryStoreDetailResponse> queryStoreDetail{
    "/v1/PlayableLocationService/QueryStoreDetail", "GET"};
inline constexpr Operation<SetUserLookingRequest, SetUserLookingResponse> setUserLookingInDressingStore{
    "/v1/PlayableLocationService/SetUserLooking"};

}  // namespace api
