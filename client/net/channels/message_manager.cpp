/*
 * Takes in pushed messages and the answers to chat and inbox requests, keeps them in stores and
 * raises delegates for whoever shows them. A pushed message passes PushMessageReceived, which
 * merges its changes to the player, and then Dispatch, which sorts by type and unpacks batches.
 * History from the server goes into the same stores as live messages, so the two may arrive in
 * either order and are sorted by sending time afterwards. After a reconnect the chats are dropped,
 * and the player's membership and rooms are asked for again.
 */
#include "client/net/channels/message_manager.h"

#include <algorithm>

#include "api/social/chat_service.h"
#include "api/social/friendship_service.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/component_extensions.h"
#include "client/net/answer_handling.h"
#include "client/net/api_controller.h"
#include "client/net/channels/pusher_manager.h"
#include "client/net/data_controller.h"
#include "model/lists.h"
#include "model/user/user.h"

using namespace game;

namespace client {

namespace {

// Batches at depths 0 to 3 are opened; one at depth 4 is dropped with all it holds.
constexpr int kDeepestBatch = 4;                 // batches in batches
constexpr std::size_t kMostGroupMessages = 500;  // a busy channel would fill the memory within days

// A date that cannot be read gives the default time, so one odd message does not stop the sorting
// of a whole chat.
UtcTime SentAt(const ChatMessageBase& message) try {
    return message.sendingDateString.Time();
} catch (const std::invalid_argument&) {
    return {};
}

// Nulls go first because the sort looks into each message. Being stable, it leaves messages of the
// same time in the order they had.
template <class Message> std::vector<Ref<Message>> OldestFirst(std::vector<Ref<Message>> messages) {
    std::erase(messages, nullptr);
    std::ranges::stable_sort(messages, {}, [](const auto& message) { return SentAt(*message); });
    return messages;
}

// Public channels carry changes, too. Of all records in them only inbox messages name their player.
bool IsForAnother(const ImpactedUserData& changes, const ZVUser& player) {
    // One inbox message that names somebody else is enough to refuse all the changes. Messages
    // without a user id do not count, and changes without inbox messages pass.
    return std::ranges::any_of(changes.impactedInBoxMessages, [&](const auto& message) {
        return message && !message->userId.empty() && message->userId != player.userId;
    });
}

// Here, since the player may be away from the map when the news comes.
void ChangePlayer(const PusherMessage& message) {
    using answer_handling::ChangeUser;
    // Only types that change the player's own record act here; the rest fall through to `default`
    // and leave it alone.
    switch (message.messageType) {
        case MessageType::AccountEmailVerified: return ChangeUser([](ZVUser& user) { user.isEmailVerified = true; });
        case MessageType::UserKickedOffFromConglomerate:
            return ChangeUser([](ZVUser& user) { user.conglomerateId = user.conglomerateName = ""; });
        case MessageType::JoinConglomerateRequestApproved:
            // An approval without a conglomerate changes nothing, since there would be nothing to
            // record.
            if (const auto approved = BodyOf<JoinRequestApprovedMessage>(message); approved->conglomerate)
                ChangeUser([&](ZVUser& user) { user.RecordConglomerateInfo(*approved->conglomerate); });
            return;
        case MessageType::JoinConglomerateRequestRejected:
            return ChangeUser([](ZVUser& user) { user.appliedConglomerateId = Text(); });
        default: return;
    }
}

}  // namespace

void MessageManager::OnStart() {
    const auto pusher = PusherManager::Instance();
    if (!pusher) return;
    pusher->eventReceivedDelegate.Connect(*this,
                                          [this](const PusherMessage& message) { PushMessageReceived(message); });
    pusher->Reconnected.Connect(*this, [this] {
        ForgetChats();  // they lack what was said meanwhile
        AskWhatOthersDid();
    });
}

// To the player, while nothing could be heard. Money and bids come with the next sign of life.
void MessageManager::AskWhatOthersDid() {
    const ZVUser* player = DataController::Instance()->CurrentUser();
    if (!player) return;
    const std::string id = player->userId.str();
    // Copies the membership as it is when the question is sent. If the player was in A, joins B
    // meanwhile and the answer still says A, the comparison fails and B is kept.
    const auto isAsBefore = [guild = player->conglomerateId, applied = player->appliedConglomerateId] {
        const ZVUser* now = DataController::Instance()->CurrentUser();
        return now && now->conglomerateId == guild && now->appliedConglomerateId == applied;
    };
    const auto takeMembership = [isAsBefore](const Ref<ZVUser>& told, const auto&, bool success, int) {
        if (!success || !told || !isAsBefore()) return;  // the player has joined or left one since
        answer_handling::ChangeUser([&](ZVUser& user) {
            user.conglomerateId = told->conglomerateId;
            user.conglomerateName = told->conglomerateName;
            user.appliedConglomerateId = told->appliedConglomerateId;
        });
    };
    const auto takeRooms = [](const List<ZVDivision>& rooms, const auto&, bool success, int) {
        if (success) DataController::Instance()->NewDataReceived(rooms);  // one may have been won
    };
    // The two questions do not depend on each other; either may fail or come back first.
    APIController::Instance()->FetchUserPortalData(id, {*this, takeMembership});
    APIController::Instance()->FetchDivisionListByUserId(id, {*this, takeRooms});
}

// Whoever shows them asks for them again.
void MessageManager::ForgetChats() {
    // Messages and _friendHistories have to go together: the set notes whose history was fetched,
    // and would otherwise vouch for a thread that is now empty. The group channel itself stays.
    _allGroupMessages.Clear();
    _allFriendMessages.clear();
    _friendHistories.clear();
}

void MessageManager::ClearUserData() {
    ForgetChats();
    _journalMessages.Clear();
    _chatChannels.clear();
}

// ---- What comes in

void MessageManager::PushMessageReceived(const PusherMessage& message) {
    const auto data = DataController::Instance();
    if (!data || !data->CurrentUser()) return;  // meant for a session that has ended
    const auto changes = BodyOf<PusherMessageBase>(message)->impactedUserData;
    // Changes meant for another player are skipped, but the message is still dispatched below.
    if (changes && !IsForAnother(*changes, *data->CurrentUser())) {
        // Merged before the dispatch, so that listeners of the delegates already find the new
        // data.
        data->UserImpactComesIn(changes.get());
        // The answer to a purchase that is on its way may tell of the purse as it was before.
        if (!changes->impactedUserItems.empty() && APIController::Instance()->RunningAPIs() > 0)
            data->answers.isPurseDoubtful = true;
    }
    MessageAnalise(message);
}

// Starts at depth 0 and merges no changes to the player; that is done in PushMessageReceived.
void MessageManager::MessageAnalise(const PusherMessage& message) { Dispatch(message, 0); }

// Cases that `break` also reach the general delegate at the end, even if their body was
// incomplete. Those that `return` do not: a batch nested too deep and the login from another
// device. A batch is announced after its inner messages.
void MessageManager::Dispatch(const PusherMessage& message, int depth) {
    switch (message.messageType) {
        case MessageType::ListOfMessages:
            if (depth == kDeepestBatch) return;
            // `batch` is held by the loop, so the body outlives the walk through its messages.
            // Each inner message is dispatched in a TryInvoke of its own.
            for (const auto batch = BodyOf<RegionChannelPeriodicallyMessage>(message);
                 const auto& inner : batch->pusherMessages)
                if (inner) TryInvoke([&] { Dispatch(*inner, depth + 1); });
            break;
        case MessageType::ChatMessageToGroup: ChatToChannelMessageAnalise(BodyOf<ChatToChannelMessage>(message)); break;
        case MessageType::ChatMessageToPlayer:
            // The sender's id is the key of the thread, so a chat without one cannot be filed. It
            // is stored before the delegate is raised, and a listener that asks for the thread
            // finds it there.
            if (const auto chat = BodyOf<ChatToPlayerMessage>(message); !chat->senderUserId.empty()) {
                NewFriendChatMessageReceived(chat->senderUserId.str(), chat);
                friendChatMessageReceivedDelegate.Raise(chat->senderUserId.str(), chat);
            }
            break;
        case MessageType::NewMarketPlaceItem:
            if (const auto listing = BodyOf<NewMarketPlaceItemMessage>(message)->marketPlaceItem)
                itemMarketMessageReceivedDelegate.Raise(listing);
            break;
        case MessageType::AuctionUpdate:
            if (const auto update = BodyOf<AuctionUpdateMessage>(message); update->propertyAuction)
                auctionMessageReceivedDelegate.Raise(*update);
            break;
        case MessageType::ConvenienceStoreItemCountUpdate:
            if (const auto update = BodyOf<ConvenienceStoreItemCountUpdateMessage>(message);
                !update->googlePlaceId.empty())
                convenienceStoreMessageReceivedDelegate.Raise(*update);
            break;
        case MessageType::OtherDeviceLoginToAccount:
            return AnotherDeviceLoggedIn(*BodyOf<OtherDeviceLoginToAccountMessage>(message));
        // Types without a delegate of their own come here, and whether or not they change the
        // player, the general delegate follows.
        default: ChangePlayer(message);
    }
    newMessageReceivedDelegate.Raise(message);
}

void MessageManager::AnotherDeviceLoggedIn(const OtherDeviceLoginToAccountMessage& message) {
    // Only the session that was replaced reacts. If "s1" gives way to "s2", the message names
    // "s1", and the device that now holds "s2" ignores it.
    if (message.oldSessionId.empty() || message.oldSessionId.str() != DataController::Instance()->SessionId) return;
    // As a failure, so that the requests which the ended session now gets refused add no alerts of their own.
    const std::string text = Translate("You have login from another device");
    APIController::Instance()->failureAlerts.Show({Translate("Account"), text, "", text}, AfterFailure::Reload);
}

// ---- Public chat

void MessageManager::ChatToChannelMessageAnalise(const Ref<ChatToChannelMessage>& message) {
    if (!message || message->messageId.empty()) return;
    // What Merge does not accept is not announced.
    if (!_allGroupMessages.Merge(message)) return;
    // Checked after each live message, so the 501st pushes out the one at the front.
    if (_allGroupMessages.size() > kMostGroupMessages)
        _allGroupMessages.Remove(_allGroupMessages.All().front()->messageId);
    chatMessageReceivedDelegate.Raise(message);
}

// The way for history: it neither raises the delegate nor trims the store, as the caller puts
// everything in order afterwards.
void MessageManager::NewGroupChatMessageReceived(const Ref<ChatToChannelMessage>& message) {
    if (message) _allGroupMessages.Merge(message);
}

// Each login names the channel again.
void MessageManager::SwitchGroupChatChannel(Ref<ChatChannel> channel, bool connect) {
    // The same key keeps messages and the old channel object. ListHistoryChatMessages compares
    // that object, so an answer on its way stays valid when a login names the channel again.
    if (_groupChatChannel && channel && channel->channelKey == _groupChatChannel->channelKey) return;
    const auto previous = std::exchange(_groupChatChannel, std::move(channel));
    _allGroupMessages.Clear();
    // Subscribes only when one channel replaces another. For the first channel somebody has to
    // call ListenToGroupChat.
    if (previous && connect) ListenToGroupChat();
    groupChannelSwitched.Raise();
}

void MessageManager::ListenToGroupChat() {
    heardGroupChat_ =
        _groupChatChannel ? PusherManager::Instance()->SubscribeToChannel(_groupChatChannel->channelKey) : nullptr;
}

void MessageManager::NewChatChannelsReceived(const Dict<int32_t>& userCounts) {
    for (const auto& [key, count] : userCounts) {
        // A reference into the map, so a new channel is stored by the assignment below. Channels
        // that are not in `userCounts` keep their last count.
        Ref<ChatChannel>& channel = _chatChannels[key];
        if (!channel) channel = std::make_shared<ChatChannel>(key);
        channel->channelUserCount = count;
    }
}

void MessageManager::ListHistoryChatMessages(FlagHandler handler) {
    GetRecentMessagesRequest request;
    if (_groupChatChannel) request.channelName = _groupChatChannel->channelKey;
    const auto answered = [this, handler, asked = _groupChatChannel](const GetRecentMessagesResponse& answer,
                                                                     ApiState state) {
        // An answer for a channel the player has left meanwhile is dropped, yet the handler still
        // hears of success, because the request itself worked.
        if (state == ApiState::Success && asked == _groupChatChannel) {
            for (const auto& message : answer.messages) NewGroupChatMessageReceived(message);
            const auto all = OldestFirst(_allGroupMessages.All());  // newer ones may have been announced meanwhile
            // Merging again in sorted order rebuilds the store: with 12:05 heard live and 12:01
            // and 12:03 from history, it ends as 12:01, 12:03, 12:05. `all` is a list of its own,
            // so clearing does not touch it.
            _allGroupMessages.Clear();
            for (const auto& message : all) _allGroupMessages.Merge(message);
        }
        if (handler) handler->Invoke(state == ApiState::Success);
    };
    APIController::Instance()->PrivateApiRoutine(api::getChannelRecentMessages, request, WhileExists(*this, answered));
}

// ---- Chats with friends

std::vector<Ref<ChatToPlayerMessage>> MessageManager::GetFriendMessages(const std::string& friendUserId) const {
    // Looks up with `find`, so asking for a friend without messages creates no empty thread. The
    // caller gets a copy of the list.
    const auto thread = _allFriendMessages.find(friendUserId);
    return thread == _allFriendMessages.end() ? Thread() : thread->second;
}

void MessageManager::NewFriendChatMessageReceived(const std::string& friendUserId,
                                                  const Ref<ChatToPlayerMessage>& message) {
    if (!message) return;
    Thread& thread = _allFriendMessages[friendUserId];
    const auto isSame = [&](const auto& known) { return known->messageId == message->messageId; };
    // A known id is not added twice, which lets history overlap with live messages; the first copy
    // stays. Messages without an id cannot be compared and are always added.
    if (message->messageId.empty() || std::ranges::none_of(thread, isSame)) thread.push_back(message);
}

void MessageManager::ListFriendChatMessages(const std::string& friendUserId, FlagHandler handler) {
    QueryFriendshipMessagesRequest request;
    request.friendUserId = friendUserId;
    const auto answered = [this, handler, friendUserId](const QueryFriendshipMessagesResponse& answer, ApiState state) {
        if (state == ApiState::Success) {
            // Noted even if the answer holds no messages: an empty history has been fetched, too.
            _friendHistories.insert(friendUserId);
            for (const auto& message : answer.friendMessages) NewFriendChatMessageReceived(friendUserId, message);
            // GetFriendMessages hands out a copy, so the thread can be sorted and then replaced as
            // a whole.
            _allFriendMessages[friendUserId] = OldestFirst(GetFriendMessages(friendUserId));
        }
        if (handler) handler->Invoke(state == ApiState::Success);
    };
    APIController::Instance()->PrivateApiRoutine(api::queryFriendshipMessages, request, WhileExists(*this, answered));
}

// ---- Inbox

std::vector<Ref<ZVUserInBoxMessage>> MessageManager::InboxMessageFilterProcess(InBoxMessageType type,
                                                                               bool unreadOnly) const {
    // With `unreadOnly` false, read messages of the type are included.
    return Select(_journalMessages.All(), [&](const ZVUserInBoxMessage& message) {
        return message.inBoxMessageType == type && !(unreadOnly && message.isRead);
    });
}

void MessageManager::NewUJournalMessageReceieve(const List<ZVUserInBoxMessage>& messages) {
    for (const auto& message : messages) {
        if (!message) continue;
        const auto known = _journalMessages.Find(message->inBoxMessageId);
        if (known && known->isRead) continue;  // an answer on its way may not know that yet
        _journalMessages.Merge(message);
        // Raises the stored record, not the one received, so listeners hold what the store holds.
        // A level-up that arrives again while unread is raised again.
        if (message->inBoxMessageType == InBoxMessageType::LevelUp)
            OnNewLevelUpMessageReceived.Raise(_journalMessages.Find(message->inBoxMessageId));
    }
}

void MessageManager::RemoveJournalMessage(const ZVUserInBoxMessage& message) {
    _journalMessages.Remove(message.ModelId());
}

// Marks the message as read at once, without waiting for the server. If it is the stored record,
// NewUJournalMessageReceieve then ignores older, unread copies of it.
void MessageManager::ArchiveMessage(ZVUserInBoxMessage& message) {
    message.isRead = true;
    ++message.ModelVersion;
    APIController::Instance()->ArchiveInBoxMessage(message.inBoxMessageId.str());
}

}  // namespace client
