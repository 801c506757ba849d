/*
 * Holds the call that collects the reward of one task, named by its design id.
 */
#pragma once

#include "api/envelope.h"

namespace game {

struct CollectTaskRewardRequest : ApiRequestBase {
    FIELDS(CollectTaskRewardRequest, ApiRequestBase,
        (Text, taskDesignId)
    )
};

// Repeats the id, so an answer can be matched to its task without the request.
struct CollectTaskRewardResponse : ApiResponseBase {
    FIELDS(CollectTaskRewardResponse, ApiResponseBase,
        (Text, taskDesignId)
    )
};

}  // namespace game

namespace api {

inline constexpr Operation<CollectTaskRewardRequest, CollectTaskRewardResponse> collectTaskReward{
    "/v1/TaskService/CollectTaskReward"};

}  // namespace api
