// The one record of settings for the whole game.
#pragma once

#include "base/record.h"
#include "model/enums.h"

namespace game {

class RuleContext;
struct CostRewardObject;

struct ZVCalendarNews;
struct ZVChatSetting;
struct ZVConglomerateConfig;
struct ZVDailyReward;
struct ZVDesignSummary;
struct ZVDivisionSqmPriceTier;
struct ZVDroneConfig;
struct ZVInAppSale;
struct ZVMiniGameConfig;
struct ZVPlayableLocationDefaultPhoto;
struct ZVPlayableStoreConfig;
struct ZVSaleBundle;
struct ZVSaleSession;
struct ZVStampDutyRate;
struct ZVTenantSetting;
struct ZVTiered;
struct ZVUserDefault;
struct ZVUserXpRewardsSetting;

struct ZVDefaultConfig : Record {
    FIELDS(ZVDefaultConfig, Record,
        (Text,                                 defaultConfigId)
        (Text,                                 androidGameVersion)
        (Text,                                 iOSGameVersion)
        (bool,                                 isDebug)
        (bool,                                 isCheckingDistance)
        (Text,                                 defaultDivisionBuildingDesignId)
        (int32_t,                              allowedMaxSpeedPerSecond)
        (int32_t,                              taxiFeePerSecond)
        (int32_t,                              googlePlaceApiHardLimitPerDay)
        (int32_t,                              onlineUserDataCachePeriodInSeconds)
        (int32_t,                              regionWeatherCachePeriod)
        (int32_t,                              regionAddressCachePeriod)
        (double,                               truckSpeed)                // degrees a minute
        (int32_t,                              truckBaseDurationInMinute)
        (double,                               playableRadius)            // degrees
        (int32_t,                              regionPusherMessageInternalInSeconds)
        (Ref<ZVUserDefault>,                   userDefault)
        (int32_t,                              unVerifiedUserAbandonPeriod)
        (Ref<ZVConglomerateConfig>,            conglomerateConfig)
        (Ref<ZVDroneConfig>,                   droneConfig)
        (int32_t,                              placeVerifierUserCount)
        (Ref<ZVDesignSummary>,                 designSummary)
        (Ref<ZVUserXpRewardsSetting>,          userXpRewardsSetting)
        (List<ZVTiered>,                       dailyIncomeTaxTiers, Empty)
        (List<ZVTiered>,                       adsInstantPigRewardTiers, Empty)
        (double,                               sellBackToSystemModifier)
        (List<ZVDivisionSqmPriceTier>,         divisionSqmPriceTiers, Empty)
        (double,                               apartmentPriceModifier)
        (int32_t,                              buildingAsApartmentMinFloorCount)  // that many floors are none yet
        (List<ZVStampDutyRate>,                stampDutyRates, Empty)
        (List<ZVTiered>,                       locationDistanceDutyRates, Empty)  // by metres
        (double,                               sqrPerSpace)
        (int32_t,                              dailyTaskCount)
        (int32_t,                              finishedTaskExpirationExtendInDays)
        (Ref<ZVChatSetting>,                   chatSetting)
        (Ref<ZVPlayableStoreConfig>,           playableStoreConfig)
        (List<ZVPlayableLocationDefaultPhoto>, playableLocationDefaultPhotos, Empty)
        (Ref<ZVMiniGameConfig>,                miniGameConfig)
        (Text,                                 collectPastDailyRewardCostString)
        (List<ZVDailyReward>,                  dailyRewards, Empty)
        (List<ZVCalendarNews>,                 calendarNews, Empty)
        (Ref<ZVInAppSale>,                     inAppSale)
        (Ref<ZVTenantSetting>,                 tenantSetting)
        (double,                               marketBaseTaxRate)
        (double,                               gemToCashRate)
        (double,                               gemToResearchPointRate)
        (double,                               gemToInfluenceRate)
        (Text,                                 adsBoostSpiritDesignId)
        (Text,                                 migrationToken)
    )
    std::string_view ModelId() const override { return defaultConfigId; }
    bool MindsListOrder() const override { return true; }

    // Major, minor, build, revision; they compare as versions do. Empty when the text is no version number.
    std::vector<int32_t> AndroidGameVersion() const;
    std::vector<int32_t> IOSGameVersion() const;

    // Null when nothing happens today.
    Ref<ZVCalendarNews> TodayNews(const RuleContext& context) const;

    static std::string LanguageFileName(LanguageType language);
    // In the file store at the address.
    static std::string LanguageManagementFileUrl(std::string_view assetUrl, LanguageType language);

    Ref<CostRewardObject> CollectPastDailyRewardCostRewardObject(const RuleContext& context) const;

    // What the current player may buy now.
    std::vector<Ref<ZVSaleBundle>> GetAvailablePromotion(const RuleContext& context) const;
    std::vector<Ref<ZVSaleBundle>> GetAvailableMembershipSubscription(const RuleContext& context) const;
    // Null when unknown. An id in two sessions is that of the first.
    Ref<ZVSaleSession> FindSaleSessionByBundleId(std::string_view bundleId) const;
    Ref<ZVSaleBundle> FindSaleBundleByBundleID(std::string_view bundleId) const;
};

}  // namespace game
