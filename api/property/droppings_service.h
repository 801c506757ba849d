#pragma once

#include "api/envelope.h"

namespace game {

struct PickupRequest : ApiRequestBase {
    FIELDS(PickupRequest, ApiRequestBase,
        (Text,     droppingItemId)
        (bool,     isUsingDrone)
        (uint64_t, regionId)
        (bool,     isSuccess)
    )
};

struct PickupResponse : ApiResponseBase {
    FIELDS(PickupResponse, ApiResponseBase,
        (Ref<ZVUserDrone>, userDrone)
    )
};

}  // namespace game

namespace api {

inline constexpr Operation<PickupRequest, PickupResponse> pickupDropping{"/v1/DroppingsService/PickupDropping"};
inline constexpr Operation<PickupRequest, PickupResponse> pickupPrivateDropping{
    "/v1/DroppingsService/PickupPrivateDropping"};

}  // namespace api
