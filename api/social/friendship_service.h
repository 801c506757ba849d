#pragma once

#include "api/envelope.h"

namespace game {

struct FollowFriendRequest : ApiRequestBase {
    FIELDS(FollowFriendRequest, ApiRequestBase,
        (Text, userId)
    )
};

struct FollowFriendResponse : ApiResponseBase {
    FIELDS(FollowFriendResponse, ApiResponseBase,
        (Ref<ZVFriendship>, friendShip)
    )
};

struct QueryFriendshipMessagesRequest : ApiRequestBase {
    FIELDS(QueryFriendshipMessagesRequest, ApiRequestBase,
        (Text, friendUserId)
    )
};

struct QueryFriendshipMessagesResponse : ApiResponseBase {
    FIELDS(QueryFriendshipMessagesResponse, ApiResponseBase,
        (List<ChatToPlayerMessage>, friendMessages)
    )
};

struct SearchUserByNameRequest : ApiRequestBase {
    FIELDS(SearchUserByNameRequest, ApiRequestBase,
        (Text, searchString)
    )
};

struct SearchUserByNameResponse : ApiResponseBase {
    FIELDS(SearchUserByNameResponse, ApiResponseBase,
        (List<ZVUser>, users)
    )
};

struct SendMessageToPlayerRequest : ApiRequestBase {
    FIELDS(SendMessageToPlayerRequest, ApiRequestBase,
        (Text, receiverUserId)
        (Text, message)
    )
};

struct SendMessageToPlayerResponse : ApiResponseBase {
    FIELDS(SendMessageToPlayerResponse, ApiResponseBase,
        (Ref<ChatToPlayerMessage>, friendMessage)
    )
};

struct UnFollowFriendRequest : ApiRequestBase {
    FIELDS(UnFollowFriendRequest, ApiRequestBase,
        (Text, userId)
    )
};

struct UnFollowFriendResponse : ApiResponseBase {
    FIELDS(UnFollowFriendResponse, ApiResponseBase,
        (Ref<ZVFriendship>, friendShip)
    )
};

}  // namespace game

namespace api {

inline constexpr Operation<FollowFriendRequest, FollowFriendResponse> follow{"/v1/FriendshipService/Follow"};
inline constexpr Operation<QueryFriendshipMessagesRequest, QueryFriendshipMessagesResponse> queryFriendshipMessages{
    "/v1/FriendshipService/QueryFriendshipMessages"};
inline constexpr Operation<SearchUserByNameRequest, SearchUserByNameResponse> searchUserByName{
    "/v1/FriendshipService/SearchUserByName", "GET"};
inline constexpr Operation<SendMessageToPlayerRequest, SendMessageToPlayerResponse> sendMessageToPlayer{
    "/v1/FriendshipService/SendMessageToPlayer"};
inline constexpr Operation<UnFollowFriendRequest, UnFollowFriendResponse> unFollow{"/v1/FriendshipService/UnFollow"};

}  // namespace api
