/*
 * Answers questions about a friendship from one player's side, and about what a guild member may
 * do. A friendship stores each fact twice, for its first and its second user, and the methods
 * compare the given id with user1Id to choose the side. Most treat an id that is not the first's
 * as the second's; IsFollowing and IsFollower check both ids. The current player's id comes from
 * the rule context.
 */
#include "model/others/social.h"

#include "model/rule_context.h"
#include "model/user/user.h"

namespace game {
namespace {

bool Follows(FriendshipStatus status) { return status == FriendshipStatus::FollowingTheOther; }

bool Is(const Text& id, std::string_view other) { return std::string_view(id) == other; }

// The id is empty when there is no current user, so callers need no null check.
std::string_view CurrentUserId(const RuleContext& context) {
    return context.CurrentUser() ? context.CurrentUser()->UserId(context) : "";
}

}  // namespace

std::string_view ZVFriendship::FriendUserId(const RuleContext& context) const {
    return TheOtherUserId(CurrentUserId(context));
}

std::string_view ZVFriendship::FriendUsername(const RuleContext& context) const {
    return TheOtherUserName(CurrentUserId(context));
}

// With ann first and bob second, ann gets bob and bob gets ann.
const Text& ZVFriendship::TheOtherUserId(std::string_view myUserId) const {
    return Is(user1Id, myUserId) ? user2Id : user1Id;
}

const Text& ZVFriendship::TheOtherUserName(std::string_view myUserId) const {
    return Is(user1Id, myUserId) ? user2Name : user1Name;
}

// Takes the side of the player who asks, unlike the two methods above, which take the opposite
// one.
int32_t ZVFriendship::UnreadMessageCount(std::string_view myUserId) const {
    return Is(user1Id, myUserId) ? user1UnreadMessageCount : user2UnreadMessageCount;
}

const Text& ZVFriendship::LastReceivedMessage(std::string_view myUserId) const {
    return Is(user1Id, myUserId) ? user1ReceivedLastMessage : user2ReceivedLastMessage;
}

bool ZVFriendship::IsUserFollowing(std::string_view userId) const {
    return Follows(Is(user1Id, userId) ? user1FriendStatus : user2FriendStatus);
}

// The mirror of IsUserFollowing: it reads the status of the other side, because each status says
// what its own user does.
bool ZVFriendship::IsUserFollowed(std::string_view userId) const {
    return Follows(Is(user1Id, userId) ? user2FriendStatus : user1FriendStatus);
}

bool ZVFriendship::IsFollowing(std::string_view myUserId) const {
    // Each half demands a matching id, so a stranger matches neither.
    return (Is(user1Id, myUserId) && Follows(user1FriendStatus)) ||
           (Is(user2Id, myUserId) && Follows(user2FriendStatus));
}

bool ZVFriendship::IsFollower(std::string_view myUserId) const {
    // For the first user the first half is ruled out, which leaves whether the second follows. A
    // stranger passes both id checks, so one follow from either side is enough.
    return (!Is(user1Id, myUserId) && Follows(user1FriendStatus)) ||
           (!Is(user2Id, myUserId) && Follows(user2FriendStatus));
}

bool ZVFriendship::IsFollowEachOther() const { return Follows(user1FriendStatus) && Follows(user2FriendStatus); }

bool ZVFriendship::AreFriends() const { return IsFollowEachOther() || friendType == FriendType::FacebookFriend; }

// Ends one direction only; the other player's follow stays. The id must be one of the two, since
// any other would change the second user's status.
void ZVFriendship::UnFollow(std::string_view theOneWhoWantToUnFollowUserId) {
    (Is(user1Id, theOneWhoWantToUnFollowUserId) ? user1FriendStatus : user2FriendStatus) =
        FriendshipStatus::NotFollowingTheOther;
}

bool ZVConglomerateMember::CanChangeAnnouncement() const {
    // Relies on the order of the enum: a role placed between Manager and President gains this
    // right as well.
    return conglomerateMemberRole >= ConglomerateMemberRole::Manager &&
           conglomerateMemberRole <= ConglomerateMemberRole::President;
}

bool ZVConglomerateMember::CanChangeMemberRoleTo(ConglomerateMemberRole memberCurrentRole,
                                                 ConglomerateMemberRole memberNewRole) const {
    // Both comparisons are strict, so nobody can change a member of equal rank or raise one to
    // their own. A manager, for example, cannot appoint another manager.
    return memberCurrentRole < conglomerateMemberRole && memberNewRole < conglomerateMemberRole;
}

}  // namespace game
