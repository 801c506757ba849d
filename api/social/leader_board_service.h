/*
 * Describes two leaderboard queries, one for conglomerates and one for players: the fields that go
 * out, the fields that come back, and the path that ties them together. Both requests build on
 * QueryLeaderBoardBase, so each asks for part of a board through startFrom and count. The
 * Operation constants at the end pair a request type with its response type, which is where a
 * caller starts.
 */
#pragma once

#include "api/envelope.h"

namespace game {

// Numbering starts at 1, so a zeroed field matches none of the three boards.
enum class LeaderBoardType : int32_t { Global = 1, Country = 2, Suburb = 3 };

struct QueryLeaderBoardBase : ApiRequestBase {
    FIELDS(QueryLeaderBoardBase, ApiRequestBase,
        (int32_t, startFrom)
        (int32_t, count)
    )
};

struct QueryConglomerateLeaderBoardRequest : QueryLeaderBoardBase {
    FIELDS(QueryConglomerateLeaderBoardRequest, QueryLeaderBoardBase)
};

struct QueryConglomerateLeaderBoardResponse : ApiResponseBase {
    FIELDS(QueryConglomerateLeaderBoardResponse, ApiResponseBase,
        (List<ZVLeaderBoardConglomerateData>, topN)
        (Text,                                leaderBoardCountry)
        (int64_t,                             userConglomerateRank)
    )
};

struct QueryLeaderBoardRequest : QueryLeaderBoardBase {
    FIELDS(QueryLeaderBoardRequest, QueryLeaderBoardBase,
        (LeaderBoardType, leaderBoardType)
    )
};

struct QueryLeaderBoardResponse : ApiResponseBase {
    FIELDS(QueryLeaderBoardResponse, ApiResponseBase,
        (Text,                        country)
        (Text,                        city)
        (Text,                        suburb)
        (List<ZVLeaderBoardUserData>, topN)
        (int64_t,                     currentPlayerRank)
        (int64_t,                     totalPlayerCount)
    )
};

}  // namespace game

namespace api {

inline constexpr Operation<QueryConglomerateLeaderBoardRequest, QueryConglomerateLeaderBoardResponse>
    queryConglomerateLeaderBoard{"/v1/LeaderBoardService/QueryConglomerateLeaderBoard"};
// GET is passed explicitly here, while the conglomerate query leaves that argument at its default.
inline constexpr Operation<QueryLeaderBoardRequest, QueryLeaderBoardResponse> queryLeaderBoard{
    "/v1/LeaderBoardService/QueryLeaderBoard", "GET"};

}  // namespace api
