// What the server offers to other programs than this client: friends, chat and conglomerates.
#pragma once

#include "api/account/quorbit_account_service.h"

namespace game {

// Extends the account request, so it also carries that request's fields. FIELDS repeats the base
// as its second argument; change both places together.
struct AddPlatformFriendsRequest : CreateQuorIdAndBindFirebaseAuthTokenRequest {
    FIELDS(AddPlatformFriendsRequest, CreateQuorIdAndBindFirebaseAuthTokenRequest,
        (Text, signInProvider)
    )

    bool IsValid(const RuleContext& context, std::string& error) override;
};

// Adds no field; what a caller can read here is what the account response already holds.
struct AddPlatformFriendsResponse : CreateQuorIdAndBindFirebaseAuthTokenResponse {
    FIELDS(AddPlatformFriendsResponse, CreateQuorIdAndBindFirebaseAuthTokenResponse)
};

struct ApproveFriendshipRequest : ApiRequestBase {
    FIELDS(ApproveFriendshipRequest, ApiRequestBase,
        (Text, friendshipId)
    )
};

// The request names the friendship by id, and the answer brings a whole friendship record.
struct ApproveFriendshipResponse : ApiResponseBase {
    FIELDS(ApproveFriendshipResponse, ApiResponseBase,
        (Ref<ZVFriendship>, friendShip)
    )
};

struct BlockMessageFromPlayerRequest : ApiRequestBase {
    FIELDS(BlockMessageFromPlayerRequest, ApiRequestBase,
        (Text, blockedUserId)
    )
};

struct BlockMessageFromPlayerResponse : ApiResponseBase {
    FIELDS(BlockMessageFromPlayerResponse, ApiResponseBase)
};

// The id is called unblockedUserId here but blockedUserId in the blocking request, so the two
// bodies are not interchangeable although their shape is the same.
struct UnBlockMessageFromPlayerRequest : ApiRequestBase {
    FIELDS(UnBlockMessageFromPlayerRequest, ApiRequestBase,
        (Text, unblockedUserId)
    )
};

struct UnBlockMessageFromPlayerResponse : ApiResponseBase {
    FIELDS(UnBlockMessageFromPlayerResponse, ApiResponseBase)
};

// Carries the item's id alone: neither the conglomerate nor a price or an amount is part of the
// request.
struct BuyItemFromConglomerateRequest : ApiRequestBase {
    FIELDS(BuyItemFromConglomerateRequest, ApiRequestBase,
        (Text, conglomerateItemId)
    )

    bool IsValid(const RuleContext& context, std::string& error) override;
};

// Holds an inventory, not just the item bought. QueryConglomerateInventoryResponse has the same
// type under the name inventory, so code that reads fields by name must tell them apart.
struct BuyItemFromConglomerateResponse : ApiResponseBase {
    FIELDS(BuyItemFromConglomerateResponse, ApiResponseBase,
        (Ref<ZVConglomerateInventory>, conglomerateInventory)
    )
};

struct ChangeConglomerateIconRequest : ApiRequestBase {
    FIELDS(ChangeConglomerateIconRequest, ApiRequestBase,
        (Text, conglomerateId)
        (Text, iconAssetDesignId)
    )
};

// Returns nothing about the icon; a caller that wants to show the new one has to keep
// iconAssetDesignId from its request.
struct ChangeConglomerateIconResponse : ApiResponseBase {
    FIELDS(ChangeConglomerateIconResponse, ApiResponseBase)
};

// All three fields are checked by IsValid: both ids must be non-empty, and PendingApproval and
// President are refused as the new role.
struct ChangeMemberRoleRequest : ApiRequestBase {
    FIELDS(ChangeMemberRoleRequest, ApiRequestBase,
        (Text,                   conglomerateId)
        (Text,                   memberUserId)
        (ConglomerateMemberRole, updatedMemberRole)
    )

    bool IsValid(const RuleContext& context, std::string& error) override;
};

struct ChangeMemberRoleResponse : ApiResponseBase {
    FIELDS(ChangeMemberRoleResponse, ApiResponseBase,
        (Ref<ZVConglomerateMember>, updatedMember)
    )
};

// Identifies a friend and no message, so a single message cannot be singled out as read.
struct MarkChatMessageAsReadRequest : ApiRequestBase {
    FIELDS(MarkChatMessageAsReadRequest, ApiRequestBase,
        (Text, friendUserId)
    )

    bool IsValid(const RuleContext& context, std::string& error) override;
};

// The field is spelled updateFriendship, without a d, unlike updatedMember in the role response;
// the name matters to whoever reads it.
struct MarkChatMessageAsReadResponse : ApiResponseBase {
    FIELDS(MarkChatMessageAsReadResponse, ApiResponseBase,
        (Ref<ZVFriendship>, updateFriendship)
    )
};

struct SearchBoardGamePlayerRequest : ApiRequestBase {
    FIELDS(SearchBoardGamePlayerRequest, ApiRequestBase,
        (Text, playerUserId)
    )
};

// The user, the tenant record and the divisions are separate fields, the same three that
// PlayBoardGameResponse holds for each of its two players.
struct SearchBoardGamePlayerResponse : ApiResponseBase {
    FIELDS(SearchBoardGamePlayerResponse, ApiResponseBase,
        (Ref<ZVUser>,       user)
        (Ref<ZVUserTenant>, userTenant)
        (List<ZVDivision>,  divisions)
    )
};

// Moves items both ways in one request: the first list goes from the user to the conglomerate, the
// second comes back. IsValid asks for at least one of them to be present.
struct PutItemIntoConglomerateRequest : ApiRequestBase {
    FIELDS(PutItemIntoConglomerateRequest, ApiRequestBase,
        (List<Text>, userItemIdsToConglomerate)
        (List<Text>, conglomerateItemIdsToUser)
    )

    bool IsValid(const RuleContext& context, std::string& error) override;
};

struct PutItemIntoConglomerateResponse : ApiResponseBase {
    FIELDS(PutItemIntoConglomerateResponse, ApiResponseBase,
        (Ref<ZVConglomerateInventory>, conglomerateInventory)
    )
};

struct QueryConglomerateInventoryRequest : ApiRequestBase {
    FIELDS(QueryConglomerateInventoryRequest, ApiRequestBase,
        (Text, conglomerateId)
    )
};

struct QueryConglomerateInventoryResponse : ApiResponseBase {
    FIELDS(QueryConglomerateInventoryResponse, ApiResponseBase,
        (Ref<ZVConglomerateInventory>, inventory)
    )
};

struct QueryConglomerateMemberListRequest : ApiRequestBase {
    FIELDS(QueryConglomerateMemberListRequest, ApiRequestBase,
        (Text, conglomerateId)
    )
};

// The rank stands beside the member list and is not part of it. It is 64 bits wide, as are the
// ranks in the leaderboard responses.
struct QueryConglomerateMemberListResponse : ApiResponseBase {
    FIELDS(QueryConglomerateMemberListResponse, ApiResponseBase,
        (Ref<ZVConglomerateMemberList>, memberList)
        (int64_t,                       rank)
    )
};

// Only the message id is sent; there is no field for a reason or for the user reported.
struct ReportChatMessageRequest : ApiRequestBase {
    FIELDS(ReportChatMessageRequest, ApiRequestBase,
        (Text, messageId)
    )
};

struct ReportChatMessageResponse : ApiResponseBase {
    FIELDS(ReportChatMessageResponse, ApiResponseBase)
};

struct SetAnnouncementRequest : ApiRequestBase {
    FIELDS(SetAnnouncementRequest, ApiRequestBase,
        (Text, conglomerateId)
        (Text, announcement)
    )
};

// Gives the text back but not the conglomerateId, so a caller handling several conglomerates must
// remember which request this answers.
struct SetAnnouncementResponse : ApiResponseBase {
    FIELDS(SetAnnouncementResponse, ApiResponseBase,
        (Text, announcement)
    )
};

}  // namespace game
