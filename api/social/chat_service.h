#pragma once

#include "api/envelope.h"

namespace game {

struct ChangeChannelRequest : ApiRequestBase {
    FIELDS(ChangeChannelRequest, ApiRequestBase,
        (Text, newChannelName)
    )
};

struct ChangeChannelResponse : ApiResponseBase {
    FIELDS(ChangeChannelResponse, ApiResponseBase,
        (Text, newChannelName)
    )
};

struct GetRecentMessagesRequest : ApiRequestBase {
    FIELDS(GetRecentMessagesRequest, ApiRequestBase,
        (Text, channelName)
    )
};

struct GetRecentMessagesResponse : ApiResponseBase {
    FIELDS(GetRecentMessagesResponse, ApiResponseBase,
        (List<ChatToChannelMessage>, messages)
    )
};

struct QueryChatChannelListRequest : ApiRequestBase {
    FIELDS(QueryChatChannelListRequest, ApiRequestBase)
};

struct QueryChatChannelListResponse : ApiResponseBase {
    FIELDS(QueryChatChannelListResponse, ApiResponseBase,
        (Dict<int32_t>, channelList)
    )
};

struct SendMessageToGroupRequest : ApiRequestBase {
    FIELDS(SendMessageToGroupRequest, ApiRequestBase,
        (Text, channelName)
        (Text, message)
    )

    bool IsValid(const RuleContext& context, std::string& error) override;
};

struct SendMessageToGroupResponse : ApiResponseBase {
    FIELDS(SendMessageToGroupResponse, ApiResponseBase,
        (Ref<ChatToChannelMessage>, chatToChannelMessage)
    )
};

}  // namespace game

namespace api {

inline constexpr Operation<ChangeChannelRequest, ChangeChannelResponse> changeChannelManually{
    "/v1/ChatService/ChangeChannelManually"};
inline constexpr Operation<GetRecentMessagesRequest, GetRecentMessagesResponse> getChannelRecentMessages{
    "/v1/ChatService/GetChannelRecentMessages"};
inline constexpr Operation<QueryChatChannelListRequest, QueryChatChannelListResponse> queryChannelList{
    "/v1/ChatService/QueryChannelList", "GET"};
inline constexpr Operation<SendMessageToGroupRequest, SendMessageToGroupResponse> sendMessageToGroup{
    "/v1/ChatService/SendMessageToGroup"};

}  // namespace api
