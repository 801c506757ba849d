// The records and enumerations that requests, answers and messages carry, declared only: headers stay cheap, and who
// uses a record includes its own header.
#pragma once

#include "base/record.h"

namespace game {

enum class LanguageType : int32_t;

struct AddressData;
struct ChatToChannelMessage;
struct ChatToPlayerMessage;
struct ClientReservedResources;
struct CostRewardObject;
struct DailyReport;
struct DivisionBoostedModifierUpdate;
struct DivisionBuildingDesignUpdate;
struct DivisionRentalDetail;
struct ImpactedUserData;
struct MovingItemWithCount;
struct OAuthPlatformUserInfo;
struct QueryUserRankResponse;
struct UserLookConfig;
struct UserRank;
struct ZVAchievement;
struct ZVAchievementDesign;
struct ZVAssetDesign;
struct ZVBuildingDesign;
struct ZVCalendarNews;
struct ZVConglomerate;
struct ZVConglomerateInventory;
struct ZVConglomerateMember;
struct ZVConglomerateMemberList;
struct ZVCosmeticDesign;
struct ZVDefaultConfig;
struct ZVDeliveryTruck;
struct ZVDesignSummary;
struct ZVDivision;
struct ZVDropping;
struct ZVFileDesign;
struct ZVFriendship;
struct ZVImprovementDesign;
struct ZVItemDesign;
struct ZVLeaderBoardConglomerateData;
struct ZVLeaderBoardUserData;
struct ZVLocation;
struct ZVMarketPlaceItem;
struct ZVMissionEventDesign;
struct ZVNpcDesign;
struct ZVPlace;
struct ZVPlaceSize;
struct ZVPlayableLocation;
struct ZVPlayableStore;
struct ZVPropertyAuction;
struct ZVResearchDesign;
struct ZVRoomCard;
struct ZVSharedUserData;
struct ZVSingleUserTenant;
struct ZVSpiritDesign;
struct ZVStoreItem;
struct ZVTagDesign;
struct ZVTaskDesign;
struct ZVTenantDesign;
struct ZVTenantDivisionEventDesign;
struct ZVTenantEventDesign;
struct ZVUberJobDesign;
struct ZVUser;
struct ZVUserAbility;
struct ZVUserAudit;
struct ZVUserCollectedDailyReward;
struct ZVUserDrone;
struct ZVUserIapInfo;
struct ZVUserInBoxMessage;
struct ZVUserItem;
struct ZVUserItemsOnSale;
struct ZVUserResearch;
struct ZVUserStoryline;
struct ZVUserTenant;
struct ZVUserUberJob;
struct ZVUserUberJobPool;
struct ZVUserUnlock;
struct ZVWeather;

}  // namespace game
