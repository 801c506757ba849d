// What the DataController holds from one login to the next restart. For its own files only.
#pragma once

#include "api/account/quorbit_account_service.h"
#include "client/net/record_list.h"
#include "engine/ui/canvas/sprite.h"
#include "model/division/division.h"
#include "model/map/delivery_truck.h"
#include "model/map/droppings.h"
#include "model/map/place.h"
#include "model/map/playable_location.h"
#include "model/others/market.h"
#include "model/others/social.h"
#include "model/user/user.h"
#include "model/user/user_items.h"
#include "model/user/user_side_tables.h"
#include "model/user/user_tasks.h"

namespace client {

struct DataContainer {
    template <class T> using Ref = game::Ref<T>;

    // The player
    Ref<game::ZVUser> currentUser;
    Ref<game::ZVUserTenant> userTenant;
    Ref<game::ZVUserUnlock> itemDesignUnlocked, buildingDesignUnlocked, cosmeticDesignUnlocked;
    Ref<game::ZVUserResearch> userResearch;
    Ref<game::ZVUserAchievement> userAchievement = std::make_shared<game::ZVUserAchievement>();
    Ref<game::ZVUserItemsOnSale> userItemsOnSale;
    Ref<game::ZVUserStoryline> userStoryline;
    Ref<game::ZVUserUberJobPool> userUberJobPool;
    Ref<game::ZVUserIapInfo> iapInfo;
    Ref<game::QueryUserRankResponse> userRank;
    game::List<game::ZVUserAudit> userAudits;
    game::List<game::Text> pickupHistory = game::Empty;
    game::Dict<game::OAuthPlatformUserInfo> platformUserInfoMapping = game::Empty;
    RecordList<game::ZVPropertyAuction> userPropertyAuctions;
    RecordList<game::ZVDeliveryTruck> allTrucks;
    RecordList<game::ZVFriendship> friendships;
    bool eulaAccepted = false;

    // The world
    RecordList<game::ZVPlace> allPlaces;
    RecordList<game::ZVDivision> allDivisions;
    ByText<std::vector<Ref<game::ZVDivision>>> divisionsByPlace;  // every sign on the map asks for its own
    RecordList<game::ZVDropping> allDroppingItems;
    RecordList<game::ZVPlayableLocation> allPlayableLocations;
    std::vector<uint64_t> keptRegions;  // of those three lists; the ones that were left longest ago first
    RecordList<game::ZVUser> users;
    Ref<game::ZVWeather> weather;
    int64_t timeDiffInSeconds = 0;
    game::UtcTime loginTime;                                                                          // game time
    std::vector<std::pair<std::string, std::shared_ptr<const engine::Sprite>>> cachedDivisionSprite;  // oldest first

    // See DataController::BeginErrand.
    struct Errand {
        bool isUnderWay = false;
        int tries = 0;
        double notBefore = 0;  // seconds of real time
    };
    ByText<Errand> errands;
};

}  // namespace client
