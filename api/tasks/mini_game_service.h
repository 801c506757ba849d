/*
 * Holds the messages and paths for taxi rides, Uber jobs, vehicles, tree and truck rewards and
 * board games. A call takes one request struct and yields one response struct, joined by the
 * Operation constants at the end. Several structs are empty, and there the call itself is the
 * whole message. Starting and finishing a job, or getting on and off a taxi, are separate calls
 * with no shared id in their fields.
 */
#pragma once

#include "api/envelope.h"

namespace game {

struct AskForNewUberJobTypeRequest : ApiRequestBase {
    FIELDS(AskForNewUberJobTypeRequest, ApiRequestBase)
};

struct AskForNewUberJobTypeResponse : ApiResponseBase {
    FIELDS(AskForNewUberJobTypeResponse, ApiResponseBase)
};

struct EquipVehicleRequest : ApiRequestBase {
    FIELDS(EquipVehicleRequest, ApiRequestBase,
        (Text, userItemId)
    )

    bool IsValid(const RuleContext& context, std::string& error) override;
};

struct EquipVehicleResponse : ApiResponseBase {
    FIELDS(EquipVehicleResponse, ApiResponseBase)
};

// Says only whether the job succeeded. Which job it was is not sent; the response names it in
// finishedUberJobDesignId.
struct FinishUberJobRequest : ApiRequestBase {
    FIELDS(FinishUberJobRequest, ApiRequestBase,
        (bool, isSuccess)
    )
};

// Besides the finished job it brings a list of the user's jobs, so a caller can take the list from
// here without another query.
struct FinishUberJobResponse : ApiResponseBase {
    FIELDS(FinishUberJobResponse, ApiResponseBase,
        (Text,                finishedUberJobDesignId)
        (List<ZVUserUberJob>, userUberJobs)
    )
};

// Sends the client's own dropping along with the random key; the response has a dropping in a
// field of its own, so the two can be told apart.
struct GenerateTapTreeDroppingRequest : ApiRequestBase {
    FIELDS(GenerateTapTreeDroppingRequest, ApiRequestBase,
        (Ref<ZVDropping>, clientDropping)
        (int32_t,         datetimeRandomKey)
    )
};

struct GenerateTapTreeDroppingResponse : ApiResponseBase {
    FIELDS(GenerateTapTreeDroppingResponse, ApiResponseBase,
        (Ref<ZVDropping>, dropping)
    )
};

// Has the same layout as GetRobTruckRewardRequest, a design id and an int32_t key, but names the
// id spiritDesignId instead of itemDesignId.
struct GetCutTreeRewardRequest : ApiRequestBase {
    FIELDS(GetCutTreeRewardRequest, ApiRequestBase,
        (Text,    spiritDesignId)
        (int32_t, datetimeRandomKey)
    )
};

struct GetCutTreeRewardResponse : ApiResponseBase {
    FIELDS(GetCutTreeRewardResponse, ApiResponseBase)
};

// The duration is the one the client measured, in whole seconds; GetOnTaxiRequest carries no start
// time to go with it.
struct GetOffTaxiRequest : ApiRequestBase {
    FIELDS(GetOffTaxiRequest, ApiRequestBase,
        (int64_t, clientDurationInSeconds)
    )
};

struct GetOffTaxiResponse : ApiResponseBase {
    FIELDS(GetOffTaxiResponse, ApiResponseBase)
};

struct GetOnTaxiRequest : ApiRequestBase {
    FIELDS(GetOnTaxiRequest, ApiRequestBase)
};

struct GetOnTaxiResponse : ApiResponseBase {
    FIELDS(GetOnTaxiResponse, ApiResponseBase)
};

struct GetRobTruckRewardRequest : ApiRequestBase {
    FIELDS(GetRobTruckRewardRequest, ApiRequestBase,
        (Text,    itemDesignId)
        (int32_t, datetimeRandomKey)
    )
};

struct GetRobTruckRewardResponse : ApiResponseBase {
    FIELDS(GetRobTruckRewardResponse, ApiResponseBase)
};

// Sends no opponent and no settings; both players and the seed come with the response.
struct PlayBoardGameRequest : ApiRequestBase {
    FIELDS(PlayBoardGameRequest, ApiRequestBase)
};

// Describes a match between two players. Each side has a user, a tenant and its divisions, and
// both share one gameRandomSeed. The order of firstDivisions and secondDivisions carries meaning,
// which is why MindsListOrder is overridden to return true.
struct PlayBoardGameResponse : ApiResponseBase {
    FIELDS(PlayBoardGameResponse, ApiResponseBase,
        (int32_t,           gameRandomSeed)
        (Ref<ZVUser>,       firstUser)
        (Ref<ZVUserTenant>, firstUserTenant)
        (List<ZVDivision>,  firstDivisions)
        (Ref<ZVUser>,       secondUser)
        (Ref<ZVUserTenant>, secondUserTenant)
        (List<ZVDivision>,  secondDivisions)
        (int32_t,           updatedPlayedPvpGameCount)
    )
    bool MindsListOrder() const override { return true; }  // the board counts the rooms: no match with a hole
};

// The design id chosen here has its counterpart, startedUberJobDesignId, in the response.
struct StartUberJobRequest : ApiRequestBase {
    FIELDS(StartUberJobRequest, ApiRequestBase,
        (Text, uberJobDesignId)
    )
};

struct StartUberJobResponse : ApiResponseBase {
    FIELDS(StartUberJobResponse, ApiResponseBase,
        (Text, startedUberJobDesignId)
    )
};

}  // namespace game

namespace api {

inline constexpr Operation<AskForNewUberJobTypeRequest, AskForNewUberJobTypeResponse> askForNewUberJobType{
    "/v1/MiniGameService/AskForNewUberJobType"};
inline constexpr Operation<EquipVehicleRequest, EquipVehicleResponse> equipVehicle{"/v1/MiniGameService/EquipVehicle"};
inline constexpr Operation<FinishUberJobRequest, FinishUberJobResponse> finishUberJob{
    "/v1/MiniGameService/FinishUberJob"};
inline constexpr Operation<GenerateTapTreeDroppingRequest, GenerateTapTreeDroppingResponse> generateTapTreeDropping{
    "/v1/MiniGameService/GenerateTapTreeDropping"};
inline constexpr Operation<GetCutTreeRewardRequest, GetCutTreeRewardResponse> getCutTreeReward{
    "/v1/MiniGameService/GetCutTreeReward"};
inline constexpr Operation<GetOffTaxiRequest, GetOffTaxiResponse> getOffTaxi{"/v1/MiniGameService/GetOffTaxi"};
inline constexpr Operation<GetOnTaxiRequest, GetOnTaxiResponse> getOnTaxi{"/v1/MiniGameService/GetOnTaxi"};
inline constexpr Operation<GetRobTruckRewardRequest, GetRobTruckRewardResponse> getRobTruckReward{
    "/v1/MiniGameService/GetRobTruckReward"};
// The constant and the path say SearchBoardGame while the types say PlayBoardGame. It is also the
// one call in this group that passes GET; the others leave that argument at its default.
inline constexpr Operation<PlayBoardGameRequest, PlayBoardGameResponse> searchBoardGame{
    "/v1/MiniGameService/SearchBoardGame", "GET"};
inline constexpr Operation<StartUberJobRequest, StartUberJobResponse> startUberJob{"/v1/MiniGameService/StartUberJob"};

}  // namespace api
