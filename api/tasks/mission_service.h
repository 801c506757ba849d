/*
 * Holds three calls about a mission offered by an NPC: look at it, accept it, or make a choice in
 * it. Their requests share a base that says where the NPC is, and their responses share a base
 * that describes the mission. Because the answers have the same fields, one piece of code can show
 * the mission after any of the three calls.
 */
#pragma once

#include "api/envelope.h"

namespace game {

// Both fields locate the dropping: a region id of 64 unsigned bits and the dropping's own id as
// text.
struct NpcMissionDetailRequestBase : ApiRequestBase {
    FIELDS(NpcMissionDetailRequestBase, ApiRequestBase,
        (uint64_t, regionId)
        (Text,     droppingId)
    )
};

struct AcceptMissionTaskRequest : NpcMissionDetailRequestBase {
    FIELDS(AcceptMissionTaskRequest, NpcMissionDetailRequestBase,
        (Text, missionEventDesignId)
    )
};

struct NpcMissionDetailResponseBase : ApiResponseBase {
    FIELDS(NpcMissionDetailResponseBase, ApiResponseBase,
        (Ref<ZVMissionEventDesign>, missionEventDesign)
        (Text,                      triedDailyMissionDesignId)
        (Ref<ZVTaskDesign>,         taskDesign)
    )
};

struct AcceptMissionTaskResponse : NpcMissionDetailResponseBase {
    FIELDS(AcceptMissionTaskResponse, NpcMissionDetailResponseBase)
};

// The choice is sent as an index and not as an id, so it only has meaning against the order of
// choices the player was shown.
struct MakeMissionChoiceRequest : NpcMissionDetailRequestBase {
    FIELDS(MakeMissionChoiceRequest, NpcMissionDetailRequestBase,
        (int32_t, selectedChoiceIndex)
    )
};

struct MakeMissionChoiceResponse : NpcMissionDetailResponseBase {
    FIELDS(MakeMissionChoiceResponse, NpcMissionDetailResponseBase)
};

struct QueryNpcMissionDetailRequest : NpcMissionDetailRequestBase {
    FIELDS(QueryNpcMissionDetailRequest, NpcMissionDetailRequestBase)
};

struct QueryNpcMissionDetailResponse : NpcMissionDetailResponseBase {
    FIELDS(QueryNpcMissionDetailResponse, NpcMissionDetailResponseBase)
};

}  // namespace game

namespace api {

inline constexpr Operation<AcceptMissionTaskRequest, AcceptMissionTaskResponse> acceptMissionTask{
    "/v1/MissionService/AcceptMissionTask"};
// The types say Choice but the constant and the path say Decision; renaming the path to match
// would change the address that is called.
inline constexpr Operation<MakeMissionChoiceRequest, MakeMissionChoiceResponse> makeMissionDecision{
    "/v1/MissionService/MakeMissionDecision"};
inline constexpr Operation<QueryNpcMissionDetailRequest, QueryNpcMissionDetailResponse> queryNpcMissionDetail{
    "/v1/MissionService/QueryNpcMissionDetail"};

}  // namespace api
