// What a new player starts with, daily limits, and the designs that the tutorial relies on.
#pragma once

#include "base/record.h"

namespace game {

struct ZVTutorialItemBuildingDesignMapping : Record {
    FIELDS(ZVTutorialItemBuildingDesignMapping, Record,
        (Text, itemDesignId)
        (Text, buildingDesignId)
    )
};

struct ZVUserDefault : Record {
    FIELDS(ZVUserDefault, Record,
        (int32_t,    initialUserCash)
        (int32_t,    initialResearchPoint)
        (int32_t,    bidCountLimit)
        (int32_t,    initialInventorySpace)
        (int32_t,    initialBuildingCapacity)
        (int32_t,    initialSpiritCapacity)
        (int32_t,    initialDroneBatteryCapacity)
        (int32_t,    catchUpMaxLevel)
        (Text,       catchUpTaskPoolDesignId)
        (int32_t,    privateDroppingItemExpiredInSeconds)
        (double,     initialBankInterestRatePerDay)
        (double,     initialMarketTaxDeductRate)
        (Text,       levelUpRewardString)
        (Text,       firstLevelUpRewardString)
        (List<ZVTutorialItemBuildingDesignMapping>, tutorialItemBuildingDesignMappings, Empty)  // at least four
        (Text,       tutorialSpiritDesignId)
        (Text,       tutorialTenantDesignId)
        (Text,       tutorialResearchDesignId)
        (Text,       tutorialAchievementDesignId)
        (List<Text>, initialCosmeticDesignIds, Empty)
        (List<Text>, initialBuildingDesignIds, Empty)
        (int32_t,    chargeDroneAdsRewardDailyCount)
        (int32_t,    increaseRentalAdsRewardDailyCount)
        (int32_t,    tapTreeRewardCountPerDay)
        (int32_t,    walkJobCount)
        (int32_t,    walkJobExpiredInHour)
        (int32_t,    bicycleJobCount)
        (int32_t,    bicycleJobExpiredInHour)
        (int32_t,    scooterJobCount)
        (int32_t,    scooterJobExpiredInHour)
        (int32_t,    carJobCount)
        (int32_t,    carJobExpiredInHour)
        (int32_t,    truckJobCount)
        (int32_t,    truckJobExpiredInHour)
        (Text,       maleDefaultHairDesignId)
        (Text,       maleDefaultClothesDesignId)
        (Text,       maleDefaultPantsDesignId)
        (Text,       maleDefaultShoesDesignId)
        (Text,       femaleDefaultHairDesignId)
        (Text,       femaleDefaultClothesDesignId)
        (Text,       femaleDefaultPantsDesignId)
        (Text,       femaleDefaultShoesDesignId)
        (Text,       eyeshadowDefaultDesignId)
        (Text,       blushDefaultDesignId)
        (Text,       lipstickDefaultDesignId)
        (Text,       beardDefaultDesignId)
        (Text,       hairColorDefaultDesignId)
        (Text,       beardStyleDefaultDesignId)
        (Text,       beardColorDefaultDesignId)
        (Text,       eyeDefaultDesignId)
        (int32_t,    outOfCashFirstTimeReward)
        (int32_t,    outOfCashSecondTimeReward)
        (Text,       changeUserLookingCostString)
        (int32_t,    respectRewardPerCode)
        (int32_t,    pvpGamePerDay)
        (int32_t,    avatarMaxSizeInBytes)
    )
};

struct ZVUserXpRewardsSetting : Record {
    FIELDS(ZVUserXpRewardsSetting, Record,
        (int32_t, pickupItemXp)
        (int32_t, getNewItemXp)
        (int32_t, assignTenantXp)
    )
};

}  // namespace game
