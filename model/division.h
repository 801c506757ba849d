// A room of a place: bought, furnished, let to tenants and sold again.
#pragma once

#include "model/location.h"

namespace game {

// Names are enough for these types, because the records below use them only inside Ref and List.
// Code that reads their members has to include their own headers.
struct CostRewardObject;
struct UserRank;
struct ZVFinishedTenantEvent;
struct ZVSingleUserTenant;
struct ZVTenantMissionStatus;
struct ZVUserItem;

// The room refers to its owner, tenant, designs and auction by id and holds none of those objects.
// For a vacant room or one outside an auction the id is empty, so no separate flag has to be kept
// in step. A friend who lives here has a user id in friendTenantUserId beside the design in
// tenantDesignId. The fields that begin with "last" are separate, because a gift can outlast the
// tenancy that it came from.
struct ZVDivision : Record {
    // The third argument Empty gives a collection its starting value; improvementDesignIds is the
    // one collection that goes without it. An absent list and an empty one are different states,
    // and ResetTenant keeps them apart.
    FIELDS(ZVDivision, Record,
        (Text,                        divisionId)
        (Text,                        googlePlaceId)
        (Ref<ZVAddress>,              address)
        (Text,                        mapBoxId)
        (Ref<ZVPlaceSize>,            placeSize)
        (int32_t,                     placeTotalFloorCount)
        (int32_t,                     placeDivisionPerFloor)
        (Ref<ZVPlaceSize>,            divisionSize)
        (Text,                        placeBuildingDesignId)
        (Ref<ZVLocation>,             location)
        (Text,                        placeName)
        (PlaceType,                   placeType)
        (Text,                        ownerId)
        (Text,                        ownerName)
        (bool,                        isPlaceRepresenter)
        (Text,                        buildingDesignId)
        (Date,                        abandonDate)
        (Ref<ZVRoomCard>,             roomCard)
        (Date,                        buyDate)
        (Date,                        lastCollectionDate)
        (int32_t,                     divisionSubLevel)  // 0 up to the design's maxSubLevel
        (List<ZVUserItem>,            buildingItems, Empty)
        (int32_t,                     spaceOfItemOnTheWay)
        (Text,                        tenantDesignId)  // empty: vacant
        (Text,                        friendTenantUserId)
        (Text,                        friendTenantUserName)
        (Text,                        lastTenantDesignId)  // whose gift may still wait
        (Text,                        lastFriendTenantUserId)
        (Text,                        lastFriendTenantUserName)
        (double,                      boostedModifier)  // 1: no boost
        (Date,                        tenantLeavingDate)
        (List<ZVFinishedTenantEvent>, currentTenantFinishedEvents, Empty)
        (List<Text>,                  ongoingTenantEventDesignIds, Empty)
        (List<ZVTenantMissionStatus>, tenantMissionStatuses, Empty)
        (Text,                        propertyAuctionId)  // empty: not in auction
        (Text,                        giftRewardString)
        (Date,                        propertyAuctionExpiredDate)
        (Text,                        rentalCollectFcmNotificationId)
        (List<Date>,                  autoExtendDateTime, Empty)
        (int64_t,                     likes)
        (List<Text>,                  improvementDesignIds)        // each once, in the order made
        (Dict<double>,                improvementBenefits, Empty)  // by the number of the ImprovementType
        (Dict<int32_t>,               attributes, Empty)           // kept values of the seven attributes by name
    )

    std::string_view ModelId() const override { return divisionId; }
};

/// What a rent collection brought from one room.
struct DivisionRentalDetail : Record {
    // The reward is held as an object, but the tenant's gift stays in its string form and must be
    // parsed before it can be shown or paid. Both Refs start as null, so test them before use.
    FIELDS(DivisionRentalDetail, Record,
        (Text,                    divisionId)
        (Date,                    collectedDateString)
        (bool,                    isCollected)
        (Ref<ZVSingleUserTenant>, singleUserTenant)
        (Ref<CostRewardObject>,   rewardObject)
        (Text,                    giftRewardString)
        (int64_t,                 tax)
        (bool,                    isTenantGiveAdditionalReward)
    )
};

/// A day in the history of a player's wealth.
struct DailyReport : Record {
    // The wealth is stored beside cash, divisionValue and savings and is not summed when read, so
    // whoever fills in a day has to set all four consistently.
    FIELDS(DailyReport, Record,
        (int64_t,       cash)
        (int64_t,       divisionValue)
        (int64_t,       savings)
        (int64_t,       wealth)
        (Ref<UserRank>, userRank)
        (Date,          recordDate)
    )
};

}  // namespace game
