// What the server publishes on the channels.
#pragma once

#include "api/envelope.h"

namespace game {

struct PlayBoardGameResponse;

enum class MessageType : int32_t {
    Unknown = 0,
    RegionEvent = 1,
    ListOfMessages = 2,
    UserDataUpdated = 3,
    NewCalendarNews = 4,
    ChatMessageToGroup = 100,
    ChatMessageToPlayer = 101,
    FollowedByOthers = 102,
    FriendshipApproved = 103,
    ChangeChatChannel = 150,
    ItemReceived = 301,
    AccountEmailVerified = 302,
    InfluenceCodeAddedByPlayer = 320,
    ItemDropping = 400,
    ItemDroppingDeleted = 401,
    UserMoving = 500,
    UserJumpIn = 501,
    PlaceVerification = 600,
    PlaceUpdated = 700,
    DivisionUpdated = 710,
    DivisionBuildingDesignChanged = 711,
    DivisionSubLevelChanged = 712,
    ItemBeingUsedOnPlayer = 800,
    UsingItemOnPlayerHit = 801,
    UsingItemOnPlaceHit = 802,
    UsingItemOnDivisionHit = 803,
    UsingItemDefended = 810,
    UserRequestJoinConglomerate = 900,
    JoinConglomerateRequestApproved = 901,
    UserJoinConglomerate = 902,
    UserQuitConglomerate = 903,
    UserKickedOffFromConglomerate = 904,
    JoinConglomerateRequestRejected = 905,
    MarketPlaceItemSold = 1000,
    NewMarketPlaceItem = 1010,
    NewPropertyOnAuction = 1050,
    AuctionUpdate = 1060,
    AuctionFinished = 1070,
    AuctionExpiredFailed = 1071,
    AdsReward = 1100,
    OtherDeviceLoginToAccount = 1200,
    ConvenienceStoreItemCountUpdate = 1300,
    MiniDravikGameState = 1400,
    Exception = 2000,
};

// The data of a channel event: what kind of message, and the message itself as JSON.
struct PusherMessage : Record {
    FIELDS(PusherMessage, Record,
        (MessageType, messageType)
        (Text,        pusherMessageData, JsonName("data"))
    )
};

struct PusherMessageBase : Record {
    FIELDS(PusherMessageBase, Record,
        (Ref<ImpactedUserData>, impactedUserData)  // what has changed for the player who reads it
    )
};

struct ChatMessageBase : PusherMessageBase {
    FIELDS(ChatMessageBase, PusherMessageBase,
        (Text,    messageId)
        (Text,    senderUserName)
        (Text,    senderUserId)
        (Text,    message)
        (Date,    sendingDateString)
        (int32_t, userLevel)
        (Text,    originalMessage)
    )

    std::string_view ModelId() const override { return messageId; }
};

// What has happened in a region since the last one, at most `MaxDataSize` bytes of messages.
struct RegionChannelPeriodicallyMessage : PusherMessageBase {
    FIELDS(RegionChannelPeriodicallyMessage, PusherMessageBase,
        (List<PusherMessage>, pusherMessages)  // their own `impactedUserData` do not count
    )

    static constexpr size_t MaxDataSize = 7000;
};

struct NewCalendarNewsMessage : PusherMessageBase {
    FIELDS(NewCalendarNewsMessage, PusherMessageBase,
        (Ref<ZVCalendarNews>, calendarNews)
    )
};

struct ChatToChannelMessage : ChatMessageBase {
    FIELDS(ChatToChannelMessage, ChatMessageBase,
        (Text, channelName)
    )
};

struct ChatToPlayerMessage : ChatMessageBase {
    FIELDS(ChatToPlayerMessage, ChatMessageBase,
        (Text, receiverUserId)
    )
};

struct NewDroppingItemMessage : PusherMessageBase {
    FIELDS(NewDroppingItemMessage, PusherMessageBase,
        (List<ZVDropping>, droppingItems)
    )
};

struct ItemDroppingDeletedMessage : PusherMessageBase {
    FIELDS(ItemDroppingDeletedMessage, PusherMessageBase,
        (Text, droppingId)
    )
};

struct UserMovingMessage : PusherMessageBase {
    FIELDS(UserMovingMessage, PusherMessageBase,
        (Text,            userid)
        (Ref<ZVLocation>, location)
    )
};

struct UserJumpInMessage : PusherMessageBase {
    FIELDS(UserJumpInMessage, PusherMessageBase,
        (Ref<ZVSharedUserData>, jumpedInUser)
    )
};

struct PlaceVerifyMessage : PusherMessageBase {
    FIELDS(PlaceVerifyMessage, PusherMessageBase,
        (Text,             googlePlaceId)
        (Ref<ZVPlaceSize>, placeSize)
        (Ref<ZVLocation>,  location)
        (int32_t,          sameIdCount)
        (PlaceUsageType,   placeUsageType)
    )
};

struct PlaceUpdateMessage : PusherMessageBase {
    FIELDS(PlaceUpdateMessage, PusherMessageBase,
        (Ref<ZVPlace>,    place)
        (PlaceUpdateType, placeUpdateType)
    )
};

struct DivisionUpdateMessage : PusherMessageBase {
    FIELDS(DivisionUpdateMessage, PusherMessageBase,
        (Ref<ZVDivision>, division)
    )
};

struct DivisionBuildingDesignChangedMessage : PusherMessageBase {
    FIELDS(DivisionBuildingDesignChangedMessage, PusherMessageBase,
        (Text,            googlePlaceId)
        (Ref<ZVRoomCard>, roomCard)
        (Text,            updatedBuildingDesignId)
    )
};

struct DivisionSubLevelChangedMessage : PusherMessageBase {
    FIELDS(DivisionSubLevelChangedMessage, PusherMessageBase,
        (Text,            googlePlaceId)
        (Ref<ZVRoomCard>, roomCard)
        (int32_t,         updatedSubLevel)
    )
};

struct ItemBeingUsedOnPlayerMessage : PusherMessageBase {
    FIELDS(ItemBeingUsedOnPlayerMessage, PusherMessageBase,
        (Text, eventId)
        (Text, itemDesignId)
        (Text, attackerUserId)
        (Date, effectiveDateTimeString)
    )
};

struct UsingItemOnPlayerTriggeredMessage : PusherMessageBase {
    FIELDS(UsingItemOnPlayerTriggeredMessage, PusherMessageBase,
        (Text,        eventId)
        (Ref<ZVUser>, user)  // the whole record of the player who was hit
    )
};

struct UsingItemDefendedMessage : PusherMessageBase {
    FIELDS(UsingItemDefendedMessage, PusherMessageBase,
        (Text, eventId)
    )
};

struct NewMarketPlaceItemMessage : ChatMessageBase {
    FIELDS(NewMarketPlaceItemMessage, ChatMessageBase,
        (Ref<ZVMarketPlaceItem>, marketPlaceItem)
    )
};

struct AuctionUpdateMessage : PusherMessageBase {
    FIELDS(AuctionUpdateMessage, PusherMessageBase,
        (Ref<ZVPropertyAuction>, propertyAuction)
    )
};

struct AdRewardMessage : PusherMessageBase {
    FIELDS(AdRewardMessage, PusherMessageBase,
        (Text,                  adRewardPurpose)  // such as "ChargeDrone" or "RentalBoost"
        (bool,                  isRentalCollected)
        (Ref<CostRewardObject>, thisTimeReward)
    )
};

struct OtherDeviceLoginToAccountMessage : PusherMessageBase {
    FIELDS(OtherDeviceLoginToAccountMessage, PusherMessageBase,
        (Text, oldSessionId)
    )
};

struct ConvenienceStoreItemCountUpdateMessage : PusherMessageBase {
    FIELDS(ConvenienceStoreItemCountUpdateMessage, PusherMessageBase,
        (Text,    googlePlaceId)
        (Text,    itemDesignId)
        (int32_t, updatedCount)
    )
};

// The client learns what the following tell from `impactedUserData` alone.

struct ApprovalFriendApplicationMessage : PusherMessageBase {
    FIELDS(ApprovalFriendApplicationMessage, PusherMessageBase,
        (Ref<ZVFriendship>, friendship)
    )
};

struct FollowedByOthersMessage : PusherMessageBase {
    FIELDS(FollowedByOthersMessage, PusherMessageBase,
        (Ref<ZVFriendship>, friendship)
    )
};

struct ChangeChatChannelMessage : PusherMessageBase {
    FIELDS(ChangeChatChannelMessage, PusherMessageBase,
        (Text, newChannelName)
    )
};

struct InfluenceCodeAddedByPlayerMessage : PusherMessageBase {
    FIELDS(InfluenceCodeAddedByPlayerMessage, PusherMessageBase,
        (Text,    byUserName)
        (int64_t, updatedInfluence)
    )
};

struct JoinConglomerateMessage : PusherMessageBase {
    FIELDS(JoinConglomerateMessage, PusherMessageBase,
        (Ref<ZVConglomerateMember>, conglomerateMember)
    )
};

struct UserQuitConglomerateMessage : PusherMessageBase {
    FIELDS(UserQuitConglomerateMessage, PusherMessageBase,
        (Ref<ZVConglomerateMember>, conglomerateMember)
    )
};

struct UserKickedOffFromConglomerateMessage : PusherMessageBase {
    FIELDS(UserKickedOffFromConglomerateMessage, PusherMessageBase,
        (Ref<ZVConglomerateMember>, conglomerateMember)
    )
};

struct RequestJoinConglomerateMessage : PusherMessageBase {
    FIELDS(RequestJoinConglomerateMessage, PusherMessageBase,
        (Ref<ZVConglomerateMember>, pendingApprovalMember)
    )
};

struct JoinRequestApprovedMessage : PusherMessageBase {
    FIELDS(JoinRequestApprovedMessage, PusherMessageBase,
        (Ref<ZVConglomerate>, conglomerate)
    )
};

struct JoinRequestRejectedMessage : PusherMessageBase {
    FIELDS(JoinRequestRejectedMessage, PusherMessageBase,
        (Ref<ZVConglomerate>, conglomerate)
    )
};

struct NewInBoxMessage : PusherMessageBase {
    FIELDS(NewInBoxMessage, PusherMessageBase,
        (Ref<ZVUserInBoxMessage>, userInBoxMessage)
    )
};

struct NewPropertyOnAuctionMessage : PusherMessageBase {
    FIELDS(NewPropertyOnAuctionMessage, PusherMessageBase,
        (Ref<ZVPropertyAuction>, propertyAuction)
    )
};

struct MiniDravikGameStateMessage : PusherMessageBase {
    FIELDS(MiniDravikGameStateMessage, PusherMessageBase,
        (Ref<PlayBoardGameResponse>, boardGameResponse)
    )
};

struct PusherErrorMessage : PusherMessageBase {
    FIELDS(PusherErrorMessage, PusherMessageBase,
        (Ref<Status>, status)
    )
};

}  // namespace game
