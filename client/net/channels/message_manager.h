// Takes in what the server announces on the channels, and keeps the chats and the player's inbox.
#pragma once

#include <map>
#include <set>

#include "api/messages.h"
#include "base/json.h"
#include "client/frame/game_scene_controller.h"
#include "client/net/handlers.h"
#include "client/net/record_list.h"
#include "engine/signal.h"
#include "model/user/user_items.h"

namespace client {

// A public chat. The client's own: it never travels.
struct ChatChannel {
    std::string channelKey;
    int32_t channelUserCount = 0;
};

// What a message says; all fields are absent when it cannot be read.
template <class Body> game::Ref<Body> BodyOf(const game::PusherMessage& message) {
    try {
        if (auto body = game::FromJson<Body>(message.pusherMessageData)) return body;
    } catch (const game::JsonError&) {
    }
    return std::make_shared<Body>();
}

class MessageManager : public SingletonBehaviour<MessageManager> {
public:
    template <class T> using Ref = game::Ref<T>;
    template <class T> using List = game::List<T>;
    using ChatChannels_t = std::map<std::string, Ref<ChatChannel>>;

    // By the time they are raised, the player's record has changed as the message says.
    engine::Event<const game::PusherMessage&> newMessageReceivedDelegate;  // all but the login of another device
    engine::Event<Ref<game::ChatToChannelMessage>> chatMessageReceivedDelegate;
    engine::Signal groupChannelSwitched;
    engine::Event<std::string, Ref<game::ChatToPlayerMessage>> friendChatMessageReceivedDelegate;  // friend's user id
    engine::Event<const game::AuctionUpdateMessage&> auctionMessageReceivedDelegate;
    engine::Event<Ref<game::ZVMarketPlaceItem>> itemMarketMessageReceivedDelegate;
    engine::Event<const game::ConvenienceStoreItemCountUpdateMessage&> convenienceStoreMessageReceivedDelegate;
    engine::Event<Ref<game::ZVUserInBoxMessage>> OnNewLevelUpMessageReceived;

    void PushMessageReceived(const game::PusherMessage& message);
    void MessageAnalise(const game::PusherMessage& message);

    // ---- Public chat

    const Ref<ChatChannel>& CurrentGroupChatChannel() const { return _groupChatChannel; }  // null before login
    const RecordList<game::ChatToChannelMessage>& AllGroupMessages() const { return _allGroupMessages; }
    const ChatChannels_t& ChatChannels() const { return _chatChannels; }

    void ChatToChannelMessageAnalise(const Ref<game::ChatToChannelMessage>& message);
    void NewGroupChatMessageReceived(const Ref<game::ChatToChannelMessage>& message);  // raises no event
    // `connect`: hear the new channel in place of the old one.
    void SwitchGroupChatChannel(Ref<ChatChannel> channel, bool connect);
    void ListenToGroupChat();
    void NewChatChannelsReceived(const game::Dict<int32_t>& userCounts);
    void ListHistoryChatMessages(FlagHandler handler);

    // ---- Chats with friends, by the friend's user id; the oldest message first

    std::vector<Ref<game::ChatToPlayerMessage>> GetFriendMessages(const std::string& friendUserId) const;
    void NewFriendChatMessageReceived(const std::string& friendUserId, const Ref<game::ChatToPlayerMessage>& message);
    void ListFriendChatMessages(const std::string& friendUserId, FlagHandler handler);
    bool HasFriendHistory(const std::string& friendUserId) const { return _friendHistories.contains(friendUserId); }

    // ---- Inbox

    const RecordList<game::ZVUserInBoxMessage>& JournalMessages() const { return _journalMessages; }
    std::vector<Ref<game::ZVUserInBoxMessage>> InboxMessageFilterProcess(game::InBoxMessageType type,
                                                                         bool unreadOnly) const;
    void NewUJournalMessageReceieve(const List<game::ZVUserInBoxMessage>& messages);
    void RemoveJournalMessage(const game::ZVUserInBoxMessage& message);
    void ArchiveMessage(game::ZVUserInBoxMessage& message);

    void ClearUserData();  // all but the current channel

    void OnStart() override;

private:
    using Thread = std::vector<Ref<game::ChatToPlayerMessage>>;

    void ForgetChats();
    void AskWhatOthersDid();
    void Dispatch(const game::PusherMessage& message, int depth);
    void AnotherDeviceLoggedIn(const game::OtherDeviceLoginToAccountMessage& message);

    RecordList<game::ChatToChannelMessage> _allGroupMessages;
    std::map<std::string, Thread> _allFriendMessages;
    std::set<std::string> _friendHistories;  // those that are loaded; of others only what came since is known
    RecordList<game::ZVUserInBoxMessage> _journalMessages;
    ChatChannels_t _chatChannels;
    Ref<ChatChannel> _groupChatChannel;
    std::shared_ptr<void> heardGroupChat_;
};

}  // namespace client
