#pragma once

#include "api/envelope.h"

namespace game {

// Goes inside the update of the tutorial's phase, in place of the pick-up of a drop.
struct TutorialCollectItem : ApiRequestBase {
    FIELDS(TutorialCollectItem, ApiRequestBase,
        (Text, itemDesignId)
    )
};

struct UpdateTutorialPhaseRequest : ApiRequestBase {
    FIELDS(UpdateTutorialPhaseRequest, ApiRequestBase,
        (TutorialPhase, updatedTutorialPhase)
        (Text,          subRequestJson)  // what the player did to get there, as the request it stands for
    )
};

struct UpdateTutorialPhaseResponse : ApiResponseBase {
    FIELDS(UpdateTutorialPhaseResponse, ApiResponseBase,
        (TutorialPhase,         updatedTutorialPhase)
        (Ref<ZVDivision>,       division)
        (Ref<ZVUserAbility>,    userAbility)
        (Ref<CostRewardObject>, rewardObject)
    )
};

}  // namespace game

namespace api {

inline constexpr Operation<UpdateTutorialPhaseRequest, UpdateTutorialPhaseResponse> updateTutorialPhase{
    "/v1/TutorialService/UpdateTutorialPhase"};

}  // namespace api
