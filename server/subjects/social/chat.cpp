// Public chat in three channels, and private chat between two players.
#include "api/messages.h"
#include "api/social/chat_service.h"
#include "api/social/friendship_service.h"
#include "base/record_table.h"
#include "design/names/storage_names.h"
#include "model/others/shared_user.h"
#include "server/city/people.h"
#include "server/secrets.h"
#include "server/subjects.h"

namespace server {

// clang-format off
struct PublicChat : Record {
    // One record for each channel, stored under the full channel name. Messages run from oldest to
    // newest.
    FIELDS(PublicChat, Record,
        (Text,                       channelKey)
        (List<ChatToChannelMessage>, messages, Empty)
    )

    std::string_view ModelId() const override { return channelKey; }
};

struct PrivateChat : Record {
    // One record for a pair of people, stored under the id that ChatWith makes from both user ids.
    FIELDS(PrivateChat, Record,
        (Text,                      friendshipId)  // the two need not be friends
        (List<ChatToPlayerMessage>, messages, Empty)
    )

    std::string_view ModelId() const override { return friendshipId; }
};
// clang-format on
DEFINE_RECORD(PublicChat)
DEFINE_RECORD(PrivateChat)

namespace {

constexpr size_t kPublicHistory = 50, kPrivateHistory = 100;

// Appends, then drops the oldest from the front: with a limit of 50, the 51st message pushes out
// the first. Nothing is saved here, so the caller has to put the chat into the store.
template <class Message> void Keep(List<Message>& messages, const Ref<Message>& newest, size_t most) {
    auto& all = messages.Edit();
    all.push_back(newest);
    if (all.size() > most) all.erase(all.begin(), all.end() - ptrdiff_t(most));
}

// Fills in what public and private messages share. The sender comes from the acting player, not
// from the request. Callers add the channel or the receiver themselves, before the message is
// stored and announced.
void Sign(const Player& player, ChatMessageBase& message, const Text& text) {
    message.messageId = NewSecret();
    message.senderUserId = player.user.userId;
    message.senderUserName = player.OwnerName();
    message.userLevel = player.user.Level();
    message.message = text;
    message.sendingDateString = player.UtcNow();
}

// ---- Public

// Whatever the hub would not take as a channel's name becomes "=D0=90".
std::string Encoded(std::string_view name) {
    constexpr char kDigits[] = "0123456789ABCDEF";
    std::string encoded;
    for (const char c : name) {
        // A plain char may be negative, which std::isalnum does not accept and which would give a
        // wrong index into the digits.
        const auto byte = static_cast<unsigned char>(c);
        // The equals sign is not among the accepted characters and becomes "=3D", so two different
        // names cannot end up encoded alike. A space becomes "=20".
        if (std::isalnum(byte) || std::string_view("_-,.").find(c) != std::string_view::npos) encoded += c;
        else encoded += {'=', kDigits[byte >> 4], kDigits[byte & 15]};
    }
    return encoded;
}

// Of the player's language, country and city.
std::array<Text, 3> ChannelsOf(const Player& player) {
    // The index is appended after encoding, and it is 1 for all, so there is one channel for each
    // language, country and city.
    const auto first = [](const std::string& name) { return ChatHelper::ChatChannelAppendIndex(Encoded(name), 1); };
    const ZVUser& user = player.user;
    // ListChannels and CurrentChatChannel rely on this order. The language is English for
    // everybody.
    return {first(ChatHelper::LanguageChannelName(LanguageType::en)),
            first(ChatHelper::CountryChannelName(user.country)),
            first(ChatHelper::CityChannelName(user.country, user.city))};
}

// Compares with the player's three channels as they are now, so after a move the channels of the
// old city are refused.
void RequireChannel(const Player& player, const Text& channel) {
    Require(std::ranges::count(ChannelsOf(player), channel) > 0, "There is no such channel.");
}

// Somebody has been here before. These three never speak again.
Ref<PublicChat> NewChat(const Player& player, const Text& channel) {
    constexpr const char* kGreetings[] = {"Good morning, landlords!", "Whose piano is that on the third landing?",
                                          "Welcome! Ask anything. Somebody may even know."};
    auto chat = std::make_shared<PublicChat>();
    chat->channelKey = channel;
    for (int i = 0; i < 3; ++i) {
        // Takes the residents at 5, 11 and 17, so there must be at least 18 of them.
        const Resident& resident = AllResidents()[5 + 6 * i];
        const auto& message = chat->messages.Edit().emplace_back(std::make_shared<ChatToChannelMessage>());
        // Built from the channel name, so the ids stay the same however often the greetings are
        // made anew.
        message->messageId = channel.str() + "-greeting" + std::to_string(i);
        message->channelName = channel;
        message->senderUserId = resident.userId;
        message->senderUserName = resident.userName;
        message->userLevel = LevelOf(resident);
        message->message = kGreetings[i];
        // 90, 55 and 20 minutes ago, which keeps the list in order of time.
        message->sendingDateString = player.UtcNow() - std::chrono::minutes(90 - 35 * i);
    }
    return chat;
}

// A chat that nobody has written in is made up on each call and not stored. SendToGroup stores it
// with the first real message, and from then on the greetings keep their times and count towards
// the history.
Ref<PublicChat> ChatIn(const Player& player, const Text& channel) {
    RequireChannel(player, channel);
    if (auto chat = player.call.store.Find<PublicChat>(channel)) return chat;
    return NewChat(player, channel);
}

void RecentMessages(Player& player, const GetRecentMessagesRequest& request, GetRecentMessagesResponse& answer) {
    answer.messages = ChatIn(player, request.channelName)->messages;
}

void SendToGroup(Player& player, const SendMessageToGroupRequest& request, SendMessageToGroupResponse& answer) {
    const auto chat = ChatIn(player, request.channelName);
    // The answer and the chat share this one object. It has to be complete before Put and
    // Announce.
    const auto message = answer.chatToChannelMessage = std::make_shared<ChatToChannelMessage>();
    Sign(player, *message, request.message);
    message->channelName = request.channelName;
    Keep(chat->messages, message, kPublicHistory);
    player.call.store.Put(*chat);
    player.call.Announce(request.channelName.str(), MessageType::ChatMessageToGroup, *message);
}

void ListChannels(Player& player, const QueryChatChannelListRequest&, QueryChatChannelListResponse& answer) {
    const auto channels = ChannelsOf(player);
    auto& counts = answer.channelList.Edit();
    // Each channel starts with all residents, then every player present is added. With 20
    // residents and 5 players, 2 of them compatriots and 1 of those from the same city, the counts
    // are 25, 22 and 21.
    for (const Text& channel : channels) counts[channel.str()] = static_cast<int32_t>(AllResidents().size());
    for (const auto& other : player.call.store.All<Presence>()) {
        const AddressData& home = *other->shared->nameAddressData;
        const bool isCompatriot = home.country == player.user.country;
        ++counts[channels[0].str()];
        counts[channels[1].str()] += isCompatriot;
        // The country is compared too, since cities in different countries may share a name.
        counts[channels[2].str()] += isCompatriot && home.city == player.user.city;
    }
}

void ChangeChannel(Player& player, const ChangeChannelRequest& request, ChangeChannelResponse& answer) {
    RequireChannel(player, request.newChannelName);
    answer.newChannelName = player.saved->chatChannel = request.newChannelName;
}

// ---- Private

Ref<PrivateChat> ChatWith(const Player& player, const Text& otherId) {
    const std::string id = FriendshipId(player.user.userId, otherId);
    if (auto chat = player.call.store.Find<PrivateChat>(id)) return chat;
    auto chat = std::make_shared<PrivateChat>();
    chat->friendshipId = id;
    return chat;
}

void PrivateMessages(Player& player, const QueryFriendshipMessagesRequest& request,
                     QueryFriendshipMessagesResponse& answer) {
    answer.friendMessages = ChatWith(player, request.friendUserId)->messages;
}

void SendToPlayer(Player& player, const SendMessageToPlayerRequest& request, SendMessageToPlayerResponse& answer) {
    // Made only to run the checks of public messages on the private text. The channel name fills a
    // field that private messages do not have.
    SendMessageToGroupRequest rules;  // the same for all messages
    rules.channelName = "private";
    rules.message = request.message;
    RequireValid(player, rules);
    Require(request.receiverUserId != player.user.userId, "You cannot write to yourself.");
    RequirePerson(player, request.receiverUserId);
    const auto receiver = player.call.store.Find<SavedPlayer>(request.receiverUserId);
    // Applies only to those with a saved record. Anyone whom RequirePerson accepts without one,
    // such as a resident, passes.
    Require(!receiver || !receiver->user->userName.empty(), "This player has no name yet.");
    const auto chat = ChatWith(player, request.receiverUserId);
    const auto message = answer.friendMessage = std::make_shared<ChatToPlayerMessage>();
    Sign(player, *message, request.message);
    message->receiverUserId = request.receiverUserId;
    Keep(chat->messages, message, kPrivateHistory);
    player.call.store.Put(*chat);
    // Goes to the receiver's channel only, as the sender already has the message in the answer.
    player.call.Announce(ChatHelper::ToPlayerChannelName(request.receiverUserId), MessageType::ChatMessageToPlayer,
                         *message);
}

}  // namespace

// Falls back to the language channel when nothing was chosen or the choice no longer fits. The
// saved choice is left as it is, so it counts again if the player moves back.
Text CurrentChatChannel(const Player& player) {
    const auto channels = ChannelsOf(player);
    const bool isChosen = std::ranges::count(channels, player.saved->chatChannel) > 0;  // not after a move
    return isChosen ? player.saved->chatChannel : channels.front();
}

void AddChatOperations(Operations& operations) {
    operations.Add(api::getChannelRecentMessages, RecentMessages);
    operations.Add(api::sendMessageToGroup, SendToGroup);
    operations.Add(api::queryChannelList, ListChannels);
    operations.Add(api::changeChannelManually, ChangeChannel);
    operations.Add(api::queryFriendshipMessages, PrivateMessages);
    operations.Add(api::sendMessageToPlayer, SendToPlayer);
}

}  // namespace server
