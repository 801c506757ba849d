// What the online store sells besides single items.
#pragma once

#include "base/record.h"
#include "model/enums.h"

namespace game {

class RuleContext;
struct ZVAssetDesign;

struct ZVSaleBundle : Record {
    FIELDS(ZVSaleBundle, Record,
        (Text,           bundleId)
        (SaleBundleType, saleBundleType)
        (Text,           lastPartOfProductId)  // empty: bought with game currency
        (Text,           backgroundFileDesignId)
        (Text,           backgroundRGB)        // "0.2,0.5,1"
        (Text,           backgroundRGB2)
        (Text,           backgroundRGB3)
        (Text,           backgroundRGB4)
        (Text,           additionalValueInfo)
        (Text,           iapName)
        (Text,           subTitle)
        (Text,           titleAssetDesignId)
        (Text,           iapDescription)
        (Text,           requirementString)
        (Text,           costString)
        (Text,           rewardString)
        (bool,           isMultiplePurchaseAllowed)
        (Date,           startDate)
        (Date,           expiredDate)
    )
    bool IsIapPurchase() const { return !lastPartOfProductId.empty(); }
    Ref<const ZVAssetDesign> BackgroundDesign(const RuleContext& context) const;  // null when unknown
};

// A shelf of the store.
struct ZVSaleSession : Record {
    FIELDS(ZVSaleSession, Record,
        (int32_t,            sessionIndex)
        (Text,               sessionName)
        (List<ZVSaleBundle>, saleBundles, Empty)
    )
};

struct ZVInAppSale : Record {
    FIELDS(ZVInAppSale, Record,
        (Text,                vipDailySpiritDesignId)
        (Text,                vipDailyCalendarRewardString)
        (List<ZVSaleSession>, saleSessions, Empty)  // promotions, the store's list, memberships
    )
};

}  // namespace game
