/*
 * Defines the records declared in the header and the rules that five of the requests set for their
 * own fields. Each IsValid builds a list of conditions with their messages, hands it to AreMet
 * together with the error string, and returns its answer. None of them looks at the RuleContext,
 * so the outcome depends on the request's fields alone.
 */
#include "api/social/other_social.h"

#include "api/checks.h"
#include "base/record_table.h"
#include "model/division/division.h"
#include "model/others/social.h"
#include "model/user/user.h"
#include "model/user/user_side_tables.h"

namespace game {

// The list mirrors the structs of the header, a request followed by its response; a struct added
// there needs its line here too.
DEFINE_RECORD(AddPlatformFriendsRequest)
DEFINE_RECORD(AddPlatformFriendsResponse)
DEFINE_RECORD(ApproveFriendshipRequest)
DEFINE_RECORD(ApproveFriendshipResponse)
DEFINE_RECORD(BlockMessageFromPlayerRequest)
DEFINE_RECORD(BlockMessageFromPlayerResponse)
DEFINE_RECORD(UnBlockMessageFromPlayerRequest)
DEFINE_RECORD(UnBlockMessageFromPlayerResponse)
DEFINE_RECORD(BuyItemFromConglomerateRequest)
DEFINE_RECORD(BuyItemFromConglomerateResponse)
DEFINE_RECORD(ChangeConglomerateIconRequest)
DEFINE_RECORD(ChangeConglomerateIconResponse)
DEFINE_RECORD(ChangeMemberRoleRequest)
DEFINE_RECORD(ChangeMemberRoleResponse)
DEFINE_RECORD(MarkChatMessageAsReadRequest)
DEFINE_RECORD(MarkChatMessageAsReadResponse)
DEFINE_RECORD(SearchBoardGamePlayerRequest)
DEFINE_RECORD(SearchBoardGamePlayerResponse)
DEFINE_RECORD(PutItemIntoConglomerateRequest)
DEFINE_RECORD(PutItemIntoConglomerateResponse)
DEFINE_RECORD(QueryConglomerateInventoryRequest)
DEFINE_RECORD(QueryConglomerateInventoryResponse)
DEFINE_RECORD(QueryConglomerateMemberListRequest)
DEFINE_RECORD(QueryConglomerateMemberListResponse)
DEFINE_RECORD(ReportChatMessageRequest)
DEFINE_RECORD(ReportChatMessageResponse)
DEFINE_RECORD(SetAnnouncementRequest)
DEFINE_RECORD(SetAnnouncementResponse)

bool AddPlatformFriendsRequest::IsValid(const RuleContext&, std::string& error) {
    // Only signInProvider is declared in this struct; the two tokens are inherited. The base's
    // IsValid is not called from here, so a rule on inherited fields has to be listed again.
    return AreMet({{!signInProvider.empty(), "SignInProvider is required"},
                   {!providerAccessToken.empty(), "providerAccessToken is required"},
                   {!firebaseAuthToken.empty(), "firebaseAuthToken is required"}},
                  error);
}

bool BuyItemFromConglomerateRequest::IsValid(const RuleContext&, std::string& error) {
    return AreMet({{!conglomerateItemId.empty(), "conglomerateItemId must be provided."}}, error);
}

bool ChangeMemberRoleRequest::IsValid(const RuleContext&, std::string& error) {
    // Excludes two roles instead of listing the permitted ones, so a role added to the enum is
    // accepted until it is named here.
    const bool isGiven = updatedMemberRole != ConglomerateMemberRole::PendingApproval &&
                         updatedMemberRole != ConglomerateMemberRole::President;
    return AreMet({{!conglomerateId.empty(), "Conglomerate id is required"},
                   {!memberUserId.empty(), "MemberUserId id is required"},
                   {isGiven, "Can only change to from Member to VicePresident"}},
                  error);
}

bool MarkChatMessageAsReadRequest::IsValid(const RuleContext&, std::string& error) {
    return AreMet({{!friendUserId.empty(), "Friend userId is required"}}, error);
}

bool PutItemIntoConglomerateRequest::IsValid(const RuleContext&, std::string& error) {
    // One direction is enough, and both may be given at once. With only conglomerateItemIdsToUser
    // present this is false || true, so the request passes.
    const bool hasItems = !userItemIdsToConglomerate.IsAbsent() || !conglomerateItemIdsToUser.IsAbsent();
    return AreMet({{hasItems, "Either items to conglomerate or items to user inventory should be provided"}}, error);
}

}  // namespace game
