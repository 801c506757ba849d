#include "server/subjects.h"

#include "model/others/social.h"
#include "server/older_games.h"

namespace server {

void PrepareOperations(Operations& operations, Store& store) {
    BringUpToDate(store);
    Places::Prepare(store);
    store.Index<Session>("userId");
    store.Index<Presence>("region");
    store.Index<Throw>("targetUserId");
    for (const char* field : {"sellerUserId", "openUntil", "kindOpenUntil", "nextDate"}) store.Index<Listing>(field);
    for (const char* field : {"sellerUserId", "winnerUserId", "countryUntil", "nextDate"}) store.Index<Auction>(field);
    for (const char* side : {"user1Id", "user2Id"}) store.Index<ZVFriendship>(side);
    // clang-format off
    for (const auto add : {
        AddAccountOperations,
        AddLoginOperations,
        AddProfileOperations,
        AddDressingOperations,
        AddAchievementOperations,
        AddTaskOperations,
        AddMissionOperations,
        AddRegionOperations,
        AddDropOperations,
        AddMapRewardOperations,
        AddPropertyOperations,
        AddRentOperations,
        AddTenantOperations,
        AddDeliveryOperations,
        AddResearchOperations,
        AddTutorialOperations,
        AddItemOperations,
        AddRideOperations,
        AddThrowOperations,
        AddVerificationOperations,
        AddMarketOperations,
        AddAuctionOperations,
        AddBoardGameOperations,
        AddOnlineStoreOperations,
        AddCalendarOperations,
        AddStoreOperations,
        AddVideoOperations,
        AddLeaderboardOperations,
        AddConglomerateOperations,
        AddFollowingOperations,
        AddChatOperations,
        AddJournalOperations,
    })
        add(operations);
    // clang-format on
}

}  // namespace server
