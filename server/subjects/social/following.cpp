// Other players: finding them, looking at them, and who follows whom.
#include "api/messages.h"
#include "api/social/friendship_service.h"
#include "base/texts.h"
#include "design/config/feature_settings.h"
#include "design/names/storage_names.h"
#include "model/others/social.h"
#include "server/city/people.h"
#include "server/subjects.h"

namespace server {
namespace {

constexpr size_t kMostFound = 50;

// Of residents only what players do with them is stored, so these are counted each time.
void CountFriendships(const Player& asker, ZVUser& resident) {
    for (const char* side : {"user1Id", "user2Id"})
        for (const auto& friendship : asker.call.store.FindAll<ZVFriendship>(side, resident.userId)) {
            resident.followingCount += friendship->IsUserFollowing(resident.userId);
            resident.followerCount += friendship->IsUserFollowed(resident.userId);
        }
}

void FetchPortalData(Player& player, const FetchUserPortalDataRequest& request, FetchUserPortalDataResponse& answer) {
    answer.user = RequirePerson(player, request.userId);
    if (FindResident(request.userId)) CountFriendships(player, *answer.user);
    if (request.userId != player.user.userId) return;
    answer.user->appliedConglomerateId = player.user.appliedConglomerateId;
    answer.user->userItems = player.user.userItems;
}

void FetchRooms(Player& player, const FetchDivisionListByUserIdRequest& request,
                FetchDivisionListByUserIdResponse& answer) {
    RequirePerson(player, request.userId);
    answer.divisions.Edit() = RoomsOfPerson(player, request.userId);
}

// By the start of a name, in any case.
void Search(Player& player, const SearchUserByNameRequest& request, SearchUserByNameResponse& answer) {
    Require(!request.searchString.empty(), "Whom are you looking for?");
    const std::string start = Lowered(request.searchString);
    std::vector<Text> ids;
    for (const auto& claim : player.call.store.All<ZVUniqueCheck>())
        if (claim->uniqueId.str().starts_with("name:" + start) && claim->userId != player.user.userId)
            ids.push_back(claim->userId);
    for (const Resident& resident : AllResidents())
        if (Lowered(resident.userName).starts_with(start)) ids.push_back(resident.userId);
    ids.resize(std::min(ids.size(), kMostFound));
    answer.users = Empty;
    for (const Text& id : ids)
        if (const auto person = FindPerson(player, id)) answer.users.Edit().push_back(person);
}

// ---- Following

Ref<ZVFriendship> NewFriendship(const Player& player, const ZVUser& other) {
    auto friendship = std::make_shared<ZVFriendship>();
    friendship->friendshipId = FriendshipId(player.user.userId, other.userId);
    friendship->friendType = FriendType::InGameFriend;
    friendship->user1Id = player.user.userId;
    friendship->user1Name = player.OwnerName();
    friendship->user2Id = other.userId;
    friendship->user2Name = other.userName;
    friendship->user1FriendStatus = friendship->user2FriendStatus = FriendshipStatus::NotFollowingTheOther;
    friendship->createDate = player.UtcNow();
    return friendship;
}

FriendshipStatus& StatusOf(ZVFriendship& friendship, const Text& userId) {
    return friendship.user1Id == userId ? friendship.user1FriendStatus : friendship.user2FriendStatus;
}

void CountFollower(Player& player, const Text& otherId, int change) {
    player.user.followingCount += change;
    if (FindResident(otherId)) return;
    Player other(player.call, otherId);
    other.user.followerCount += change;
    other.Reached(ObjectiveFlag::FollowerCount, other.user.followerCount);
    other.Save();
}

// Residents do, and stay with it.
void FollowBack(Player& player, ZVFriendship& friendship) {
    FriendshipStatus& status = StatusOf(friendship, friendship.TheOtherUserId(player.user.userId));
    player.user.followerCount += status != FriendshipStatus::FollowingTheOther;
    status = FriendshipStatus::FollowingTheOther;
    player.Reached(ObjectiveFlag::FollowerCount, player.user.followerCount);
}

void Follow(Player& player, const FollowFriendRequest& request, FollowFriendResponse& answer) {
    Require(request.userId != player.user.userId, "You cannot follow yourself.");
    const auto other = RequirePerson(player, request.userId);
    auto& friendship = answer.friendShip = FindFriendship(player.call.store, player.user.userId, other->userId);
    if (!friendship) friendship = NewFriendship(player, *other);
    FriendshipStatus& status = StatusOf(*friendship, player.user.userId);
    if (status == FriendshipStatus::FollowingTheOther) return;
    status = FriendshipStatus::FollowingTheOther;
    CountFollower(player, other->userId, 1);
    if (FindResident(other->userId)) FollowBack(player, *friendship);
    player.call.store.Put(*friendship);
    if (friendship->IsFollowEachOther())
        for (const Text& userId : {player.user.userId, other->userId}) IntroduceAgain(player.call, userId);
    FollowedByOthersMessage message;
    message.friendship = friendship;
    player.call.Announce(PusherHelper::PrivateUserChannelName(other->userId), MessageType::FollowedByOthers, message);
}

void UnFollow(Player& player, const UnFollowFriendRequest& request, UnFollowFriendResponse& answer) {
    answer.friendShip = Required(FindFriendship(player.call.store, player.user.userId, request.userId),
                                 "You do not follow this player.");
    FriendshipStatus& status = StatusOf(*answer.friendShip, player.user.userId);
    if (status == FriendshipStatus::NotFollowingTheOther) return;
    status = FriendshipStatus::NotFollowingTheOther;
    CountFollower(player, request.userId, -1);
    player.call.store.Put(*answer.friendShip);
}

}  // namespace

Ref<ZVUser> RequirePerson(const Player& asker, const Text& userId) {
    return Required(FindPerson(asker, userId), "There is no such player.");
}

std::string FriendshipId(const Text& one, const Text& other) {
    return std::min(one.str(), other.str()) + '+' + std::max(one.str(), other.str());
}

Ref<ZVFriendship> FindFriendship(Store& store, const Text& userId, const Text& otherId) {
    return store.Find<ZVFriendship>(FriendshipId(userId, otherId));
}

std::vector<Ref<ZVFriendship>> FriendshipsOf(const Player& player) {
    auto friendships = player.call.store.FindAll<ZVFriendship>("user1Id", player.user.userId);
    for (auto& friendship : player.call.store.FindAll<ZVFriendship>("user2Id", player.user.userId))
        friendships.push_back(std::move(friendship));
    return friendships;
}

bool AreFriends(Store& store, const Text& userId, const Text& otherId) {
    const auto friendship = FindFriendship(store, userId, otherId);
    return friendship && friendship->IsFollowEachOther();
}

void AddFollowingOperations(Operations& operations) {
    operations.Add(api::fetchUserPortalData, FetchPortalData);
    operations.Add(api::fetchDivisionListByUserId, FetchRooms);
    operations.Add(api::searchUserByName, Search);
    operations.Add(api::follow, Follow);
    operations.Add(api::unFollow, UnFollow);
}

}  // namespace server
