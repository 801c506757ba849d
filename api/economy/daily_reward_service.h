#pragma once

#include "api/envelope.h"

namespace game {

struct CollectDailyRewardRequest : ApiRequestBase {
    FIELDS(CollectDailyRewardRequest, ApiRequestBase,
        (int32_t, dayInMonth)
    )
};

struct CollectDailyRewardResponse : ApiResponseBase {
    FIELDS(CollectDailyRewardResponse, ApiResponseBase,
        (Ref<ZVUserCollectedDailyReward>, userCollectedDailyReward)
    )
};

}  // namespace game

namespace api {

inline constexpr Operation<CollectDailyRewardRequest, CollectDailyRewardResponse> collectDailyReward{
    "/v1/DailyRewardService/CollectDailyReward"};

}  // namespace api
