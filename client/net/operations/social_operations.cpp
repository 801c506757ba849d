// Conglomerates, leaderboards, friends and chats.
#include "api/social/chat_service.h"
#include "api/social/conglomerate_service.h"
#include "api/social/friendship_service.h"
#include "api/social/leader_board_service.h"
#include "client/net/answer_handling.h"
#include "client/net/channels/message_manager.h"
#include "client/net/channels/pusher_manager.h"
#include "model/others/social.h"
#include "model/user/user.h"

namespace client {

using namespace game;
using namespace answer_handling;

namespace {

constexpr int32_t kConglomerateBoardLength = 50;

constexpr auto kTakeFriendship = [](const auto& answer) { Data().NewDataReceived(answer.friendShip); };

// A chat's caller gets a failed answer whole, as JSON.
template <class Step> auto ChatStep(PlainHandler handler, Step succeeded) {
    return [=](const auto& answer, ApiState state) {
        if (state == ApiState::Success) succeeded(answer, state);
        else Tell(handler, ToJson(answer), false, -1);
    };
}

}  // namespace

void APIController::CreateConglomerate(const std::string& name, const std::string& iconAssetDesignId,
                                       FlagHandler handler) {
    CreateConglomerateRequest request;
    request.conglomerateName = name;
    request.iconAssetDesignId = iconAssetDesignId;
    const auto take = [](const CreateConglomerateResponse& answer) {
        if (answer.conglomerate)
            ChangeUser([&](ZVUser& user) { user.conglomerateId = answer.conglomerate->conglomerateId; });
    };
    PrivateApiRoutine(api::createConglomerate, request, Reporting(handler, take));
}

void APIController::SearchConglomerate(const std::string& text, ListHandler<ZVConglomerate> handler) {
    SearchConglomerateRequest request;
    request.searchString = text;
    PrivateApiRoutine(api::searchConglomerate, request, Handing(handler, &SearchConglomerateResponse::conglomerates));
}

void APIController::QueryConglomerate(const std::string& conglomerateId, RecordHandler<ZVConglomerate> handler) {
    QueryConglomerateDetailRequest request;
    request.conglomerateId = conglomerateId;
    PrivateApiRoutine(api::queryConglomerateDetail, request,
                      Handing(handler, &QueryConglomerateDetailResponse::conglomerate));
}

void APIController::QueryLeaderboard(LeaderBoardType type, ListHandler<ZVLeaderBoardUserData> handler) {
    QueryLeaderBoardRequest request;
    request.leaderBoardType = type;
    PrivateApiRoutine(api::queryLeaderBoard, request, Handing(handler, &QueryLeaderBoardResponse::topN));
}

void APIController::QueryConglomerateLeaderboard(ListHandler<ZVLeaderBoardConglomerateData> handler) {
    QueryConglomerateLeaderBoardRequest request;
    request.count = kConglomerateBoardLength;
    PrivateApiRoutine(api::queryConglomerateLeaderBoard, request,
                      Handing(handler, &QueryConglomerateLeaderBoardResponse::topN));
}

void APIController::FollowUser(const std::string& userId, PlainHandler handler) {
    FollowFriendRequest request;
    request.userId = userId;
    PrivateApiRoutine(api::follow, request, AlwaysTaking(handler, kTakeFriendship));
}

void APIController::UnFollowUser(const std::string& userId, PlainHandler handler) {
    UnFollowFriendRequest request;
    request.userId = userId;
    PrivateApiRoutine(api::unFollow, request, AlwaysTaking(handler, kTakeFriendship));
}

void APIController::SearchForUser(const std::string& text, ListHandler<ZVUser> handler) {
    SearchUserByNameRequest request;
    request.searchString = text;
    PrivateApiRoutine(api::searchUserByName, request, Handing(handler, &SearchUserByNameResponse::users));
}

void APIController::SendMessageToPlayer(const std::string& receiverUserId, const std::string& message,
                                        RecordHandler<ChatToPlayerMessage> handler) {
    SendMessageToPlayerRequest request;
    request.receiverUserId = receiverUserId;
    request.message = message;
    const auto take = [receiverUserId](const SendMessageToPlayerResponse& answer) {
        if (answer.friendMessage)
            MessageManager::Instance()->NewFriendChatMessageReceived(receiverUserId, answer.friendMessage);
        return answer.friendMessage;
    };
    PrivateApiRoutine(api::sendMessageToPlayer, request, ChatStep(handler, Handing(handler, take)));
}

void APIController::SendGroupMessage(const std::string& message, const std::string& channelName,
                                     RecordHandler<ChatToChannelMessage> handler) {
    SendMessageToGroupRequest request;
    request.channelName = channelName;
    request.message = message;
    const auto take = [](const SendMessageToGroupResponse& answer) {
        if (answer.chatToChannelMessage)
            MessageManager::Instance()->ChatToChannelMessageAnalise(answer.chatToChannelMessage);
        return answer.chatToChannelMessage;
    };
    PrivateApiRoutine(api::sendMessageToGroup, request, ChatStep(handler, Handing(handler, take)));
}

void APIController::QueryChannelList(PlainHandler handler) {
    const auto take = [](const auto& answer) {
        MessageManager::Instance()->NewChatChannelsReceived(answer.channelList);
    };
    PrivateApiRoutine(api::queryChannelList, {}, ChatStep(handler, Reporting(handler, take)));
}

void APIController::ChangeChannelManually(Ref<ChatChannel> channel, PlainHandler handler) {
    ChangeChannelRequest request;
    request.newChannelName = channel->channelKey;
    const auto take = [channel](const auto&) {
        if (Data().answers.IsNews("chat", "channel")) MessageManager::Instance()->SwitchGroupChatChannel(channel, true);
    };
    PrivateApiRoutine(api::changeChannelManually, request, ChatStep(handler, Reporting(handler, take)));
}

}  // namespace client
