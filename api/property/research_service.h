#pragma once

#include "api/envelope.h"

namespace game {

struct DoResearchRequest : ApiRequestBase {
    FIELDS(DoResearchRequest, ApiRequestBase,
        (Text, researchDesignId)
    )
};

struct DoResearchResponse : ApiResponseBase {
    FIELDS(DoResearchResponse, ApiResponseBase,
        (Ref<ZVUserResearch>, userResearch)
    )
};

struct FinishedResearchRequest : ApiRequestBase {
    FIELDS(FinishedResearchRequest, ApiRequestBase,
        (Text, researchDesignId)
    )
};

struct FinishedResearchResponse : ApiResponseBase {
    FIELDS(FinishedResearchResponse, ApiResponseBase,
        (Ref<ZVUserResearch>, userResearch)
    )
};

struct RushResearchRequest : ApiRequestBase {
    FIELDS(RushResearchRequest, ApiRequestBase,
        (Text, researchDesignId)
    )
};

struct RushResearchResponse : ApiResponseBase {
    FIELDS(RushResearchResponse, ApiResponseBase,
        (Ref<ZVUserResearch>, userResearch)
    )
};

}  // namespace game

namespace api {

inline constexpr Operation<DoResearchRequest, DoResearchResponse> doResearch{"/v1/ResearchService/DoResearch"};
inline constexpr Operation<FinishedResearchRequest, FinishedResearchResponse> finishResearch{
    "/v1/ResearchService/FinishResearch"};
inline constexpr Operation<RushResearchRequest, RushResearchResponse> rushResearch{"/v1/ResearchService/RushResearch"};

}  // namespace api
