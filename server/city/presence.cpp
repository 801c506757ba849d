// Who is where. Others learn of a player only while that player shares the location with everybody, or with friends.
#include "design/names/place_helper.h"
#include "design/names/storage_names.h"
#include "model/others/shared_user.h"
#include "model/others/social.h"
#include "server/subjects.h"

namespace server {
namespace {

bool IsPresent(const Call& call, const Presence& presence) {
    const std::chrono::seconds lasts(call.designs.config->onlineUserDataCachePeriodInSeconds);
    return presence.seenDate.Time() >= call.now - lasts;
}

bool IsShown(const Call& call, const Presence& presence) {
    return IsPresent(call, presence) && presence.shared->currentLocation &&
           presence.shared->locationSharingType != LocationSharingType::NoSharing;
}

bool IsShownTo(const Player& player, const Presence& other) {
    return IsShown(player.call, other) && (other.shared->locationSharingType == LocationSharingType::SharedWithWorld ||
                                           AreFriends(player.call.store, player.user.userId, other.userId));
}

// Whether those who hear of it may not know the player yet, or not like this.
bool IsNews(const Call& call, const Ref<Presence>& before, const Presence& now) {
    return !before || !IsShown(call, *before) || before->region != now.region ||
           before->shared->userName != now.shared->userName ||
           before->shared->userLookString != now.shared->userLookString;
}

// Each friend by the own channel: nobody can go on listening who is no friend any more, and new friends hear at once.
std::vector<std::string> ChannelsOfOnlookers(const Player& player, const Presence& now) {
    if (now.shared->locationSharingType == LocationSharingType::SharedWithWorld)
        return {PusherHelper::RegionChannelName(player.PlayerRegionCellId())};
    std::vector<std::string> channels;
    for (const auto& friendship : FriendshipsOf(player)) {
        if (!friendship->IsFollowEachOther()) continue;
        const auto other = player.call.store.Find<Presence>(friendship->TheOtherUserId(now.userId));
        if (other && IsPresent(player.call, *other))
            channels.push_back(PusherHelper::PrivateUserChannelName(other->userId));
    }
    return channels;
}

// A move also for who stands still: maps show a player from the first move on, and forget one who makes none. News are
// told twice, since a game that was just loading had asked who is there, but did not listen yet.
void TellOthers(Player& player, const Ref<Presence>& before, const Presence& now) {
    UserJumpInMessage jump;
    jump.jumpedInUser = now.shared;
    UserMovingMessage move;
    move.userid = now.userId;
    move.location = now.shared->currentLocation;
    for (const std::string& channel : ChannelsOfOnlookers(player, now)) {
        if (now.isNews || (before && before->isNews)) player.call.Announce(channel, MessageType::UserJumpIn, jump);
        player.call.Announce(channel, MessageType::UserMoving, move);
    }
}

}  // namespace

// A client that does not know where it is says (0, 0).
void MoveTo(Player& player, const Ref<ZVLocation>& location) {
    if (IsOnEarth(location) && (location->lat != 0 || location->lng != 0)) player.saved->location = location;
}

void SeenAt(Player& player, const Ref<ZVLocation>& location) {
    MoveTo(player, location);
    Presence presence;
    presence.userId = player.user.userId;
    presence.region = std::to_string(player.PlayerRegionCellId());
    presence.seenDate = player.UtcNow();
    presence.shared = std::make_shared<ZVSharedUserData>(player.user);
    presence.shared->userName = player.OwnerName();
    presence.shared->currentLocation = player.saved->location;
    if (IsShown(player.call, presence)) {
        const auto before = player.call.store.Find<Presence>(presence.userId);
        presence.isNews = IsNews(player.call, before, presence);
        TellOthers(player, before, presence);
    }
    player.call.store.Put(presence);
}

void IntroduceAgain(Call& call, const Text& userId) {
    const auto presence = call.store.Find<Presence>(userId);
    if (!presence) return;
    presence->isNews = true;
    call.store.Put(*presence);
}

bool Sees(const Player& player, std::string_view userId) {
    const auto presence = player.call.store.Find<Presence>(userId);
    return presence && IsShownTo(player, *presence);
}

std::vector<Ref<ZVSharedUserData>> OthersIn(const Player& player, uint64_t regionCellId) {
    std::vector<Ref<ZVSharedUserData>> others;
    for (const auto& other : player.call.store.FindAll<Presence>("region", std::to_string(regionCellId)))
        if (other->userId != player.user.userId && IsShownTo(player, *other)) others.push_back(other->shared);
    return others;
}

}  // namespace server
