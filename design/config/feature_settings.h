// Settings of single features, and small records beside them.
#pragma once

#include "base/record.h"
#include "model/enums.h"

namespace game {

struct ZVTiered;

struct ZVChatSetting : Record {
    FIELDS(ZVChatSetting, Record,
        (int32_t, chatChannelCountryMaxUserCount)
        (int32_t, chatChannelCityMaxUserCount)
        (int32_t, chatChannelLanguageMaxUserCount)
        (int32_t, chatChannelMinUserCount)
        (int32_t, chatMessageMinLength)
        (int32_t, chatMessageMaxLength)
    )
};

struct ZVConglomerateConfig : Record {
    FIELDS(ZVConglomerateConfig, Record,
        (Text,       createConglomerateCostString)
        (int32_t,    initialMemberCapacity)
        (List<Text>, initialIconList, Empty)
    )
};

struct ZVDroneConfig : Record {
    FIELDS(ZVDroneConfig, Record,
        (int32_t, fullRechargePeriodInSeconds)
        (Text,    initialDroneDesignId)
        (double,  minDistanceToUseDrone)  // degrees
    )
};

struct ZVMiniGameConfig : Record {
    FIELDS(ZVMiniGameConfig, Record,
        (double,         tapTreeBaseRate)  // the chance that a tree pays
        (double,         robTruckBaseRate)
        (int32_t,        miniDravikMinCash)
        (List<ZVTiered>, userLevelCashTiers, Empty)
        (int32_t,        pvpBuildingUpgradeMaxLevel)
    )
};

struct ZVPlayableStoreConfig : Record {
    FIELDS(ZVPlayableStoreConfig, Record,
        (int32_t, itemMinCount)
        (int32_t, itemMaxCount)
        (int32_t, expiredMinInSeconds)
        (int32_t, expiredMaxInSeconds)
    )
};

struct ZVPlayableLocationDefaultPhoto : Record {
    FIELDS(ZVPlayableLocationDefaultPhoto, Record,
        (PlayableType, playableType)
        (Text,         assetDesignId)
    )
};

struct ZVWeather : Record {
    FIELDS(ZVWeather, Record,
        (int32_t, weatherConditionId)
        (Text,    weatherConditionName)
        (Text,    weatherIconUrl)
        (double,  temperature)
        (double,  windSpeed)
        (double,  cloudiness)
        (int32_t, sunriseEpochDate)
        (int32_t, sunsetEpochDate)
    )
};

// A value that only one player may hold.
struct ZVUniqueCheck : Record {
    FIELDS(ZVUniqueCheck, Record,
        (Text, uniqueId)
        (Text, userId)
    )
    std::string_view ModelId() const override { return uniqueId; }
};

struct ZVTotalCountObjectProgress : Record {
    FIELDS(ZVTotalCountObjectProgress, Record,
        (ObjectiveFlag, objectiveFlag)
        (int64_t,       currentValue)
    )
};

}  // namespace game
