// Friendships, guilds and chat reports.
#pragma once

#include "base/record.h"
#include "model/interfaces.h"

namespace game {

// Who follows whom among two players, seen from both sides.
struct ZVFriendship : IUserId, Record {
    // Facts about each player come in pairs, user1 and user2. The order of the two says nothing
    // about who is asking, so read them through the methods below, which choose the side.
    FIELDS(ZVFriendship, Record,
        (Text,             friendshipId)
        (FriendType,       friendType)
        (Text,             user1Id)
        (Text,             user1Name)
        (Dict<Text>,       user1PlatformUserInfo, Empty)
        (FriendshipStatus, user1FriendStatus)  // whether the first follows the second
        (Text,             user1ReceivedLastMessage)
        (int32_t,          user1UnreadMessageCount)
        (bool,             isBlockMessageFromUser2)
        (Text,             user2Id)
        (Text,             user2Name)
        (Dict<Text>,       user2PlatformUserInfo, Empty)
        (FriendshipStatus, user2FriendStatus)
        (Text,             user2ReceivedLastMessage)
        (int32_t,          user2UnreadMessageCount)
        (bool,             isBlockMessageFromUser1)
        (Date,             lastMessageDate)
        (Date,             createDate)
    )
    std::string_view ModelId() const override { return friendshipId; }

    // The other one, as the current player sees it.
    std::string_view FriendUserId(const RuleContext& context) const;
    // Depends on the context's current user, so the same record gives another name when another
    // player is current.
    std::string_view FriendUsername(const RuleContext& context) const;
    // Seen as an IUserId, a friendship stands for the friend, never for the current player's own
    // side. Lists of users can thus show friendships directly.
    std::string_view UserId(const RuleContext& context) const override { return FriendUserId(context); }
    std::string_view UserName(const RuleContext& context) const override { return FriendUsername(context); }

    // Of a player who is neither, the first counts as the other one.
    const Text& TheOtherUserId(std::string_view myUserId) const;
    // A reference into the record, so it must not be kept longer than the record.
    const Text& TheOtherUserName(std::string_view myUserId) const;
    // Messages that myUserId has not read yet, not those the friend has left unread.
    int32_t UnreadMessageCount(std::string_view myUserId) const;
    const Text& LastReceivedMessage(std::string_view myUserId) const;
    // A player who is neither is answered as if they were the second.
    bool IsUserFollowing(std::string_view userId) const;
    bool IsUserFollowed(std::string_view userId) const;
    // The same, but strict about players who are neither: nobody follows for them, all follow them.
    bool IsFollowing(std::string_view myUserId) const;
    bool IsFollower(std::string_view myUserId) const;
    // Needs no id, because it asks for both directions at once.
    bool IsFollowEachOther() const;
    // Facebook friends count even if neither follows the other, so unfollowing does not end such a
    // friendship.
    bool AreFriends() const;

    // Locally only.
    void UnFollow(std::string_view theOneWhoWantToUnFollowUserId);
};

// The guild itself. Its members and its items are kept in separate records, so having this one
// does not mean that they are loaded.
struct ZVConglomerate : Record {
    FIELDS(ZVConglomerate, Record,
        (Text,         conglomerateId)
        (Text,         ownerId)
        (Text,         iconAssetDesignId)
        (List<Text>,   unlockedIcons, Empty)  // asset design ids
        (Text,         ownerUserName)
        (Text,         conglomerateName)
        (Text,         nameSearchPrimaryKey)
        (Text,         nameSearchSortKey)
        (int32_t,      level)
        (Text,         country)
        (LanguageType, languageType)
        (Text,         announcement)
        (int32_t,      memberCapacity)
        (Date,         createDate)
    )
    std::string_view ModelId() const override { return conglomerateId; }
};

// A member with a role. The rights below follow from comparing roles, so the order of
// ConglomerateMemberRole is part of the rules.
struct ZVConglomerateMember : Record {
    FIELDS(ZVConglomerateMember, Record,
        (Text,                   userId)
        (Text,                   userName)
        (Date,                   lastLoginDate)
        (int64_t,                score)
        (ConglomerateMemberRole, conglomerateMemberRole)
        (Date,                   joinDate)
    )

    bool CanChangeAnnouncement() const;
    // Asked of the member who makes the change; both arguments are about the other member. It
    // changes nothing itself.
    bool CanChangeMemberRoleTo(ConglomerateMemberRole memberCurrentRole, ConglomerateMemberRole memberNewRole) const;
};

// Members and applicants share one record type, role and join date included. Which of the two
// dictionaries holds an entry is therefore what tells whether someone has been admitted.
struct ZVConglomerateMemberList : Record {
    FIELDS(ZVConglomerateMemberList, Record,
        (Text,                       userIdAdditionalDataType)
        (Dict<ZVConglomerateMember>, members, Empty)
        (Dict<ZVConglomerateMember>, pendingApprovalMembers, Empty)
    )
    std::string_view ModelId() const override { return userIdAdditionalDataType; }
};

// One donated item. There is no quantity, so two of the same design take two records with ids of
// their own.
struct ZVConglomerateItem : Record {
    FIELDS(ZVConglomerateItem, Record,
        (Text, conglomerateItemId)
        (Text, donorUserId)
        (Text, itemDesignId)
    )
};

// What the members have donated. Its id field has the same name as that of
// ZVConglomerateMemberList, so the id's name alone does not tell the two records apart.
struct ZVConglomerateInventory : Record {
    FIELDS(ZVConglomerateInventory, Record,
        (Text,                     userIdAdditionalDataType)
        (Dict<ZVConglomerateItem>, items, Empty)
    )
    std::string_view ModelId() const override { return userIdAdditionalDataType; }
};

// Points to the message by its id and holds no copy of the text. The time is a plain number, not a
// Date as in the records above, so milliseconds must be divided by 1000 first: 5000 is stored as
// 5.
struct ZVChatReport : Record {
    FIELDS(ZVChatReport, Record,
        (Text,    reportId)
        (Text,    messageId)
        (Text,    reporterUserId)
        (int64_t, reportDateEpoch)  // seconds
    )
};

}  // namespace game
