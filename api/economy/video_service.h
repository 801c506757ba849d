// What the seller of advertising videos tells the game server. On this machine the game stands in for the seller.
#pragma once

#include "api/envelope.h"

namespace game {

struct VideoWatchedRequest : ApiRequestBase {
    FIELDS(VideoWatchedRequest, ApiRequestBase,
        (Text, purpose)  // what the video earns: "ChargeDrone", "RentalBoost", "InstantPigReward" or "LoginDoubleReward"
        (Text, videoId)  // the same when told again
    )
};

// The player hears of the reward by an AdRewardMessage.
struct VideoWatchedResponse : ApiResponseBase {
    FIELDS(VideoWatchedResponse, ApiResponseBase,
        (Date, nextDate)  // when the next one for this purpose earns something; absent: at once
    )
};

}  // namespace game

namespace api {

inline constexpr Operation<VideoWatchedRequest, VideoWatchedResponse> videoWatched{"/v1/PracticeService/VideoWatched"};

}  // namespace api
