// Spirits: boosts that a player holds for some time.
#pragma once

#include "design/tables/asset_design.h"

namespace game {

struct ZVSpiritDesign : IDroppingFileDesign, DesignRow {
    FIELDS(ZVSpiritDesign, DesignRow,
        (Text,       spiritDesignId)
        (Text,       spiritDesignName)
        (Text,       description)
        (Text,       iconAssetDesignId)
        (Text,       assetDesignId)         // its model on the map
        (int32_t,    durationInSeconds)     // that one spirit adds
        (int32_t,    maxDurationInSeconds)  // that several can reach
        (RarityType, rarityType)
        (SpiritType, spiritType)
        (double,     argument)              // the factor
        (int32_t,    droppingWeight)
    )
    std::string_view ModelId() const override { return spiritDesignId; }

    std::string_view ModelAssetDesignId() const override { return assetDesignId; }
    Ref<const ZVAssetDesign> iconAssetDesign(const RuleContext& context) const;  // null when unknown

    // What members get each day; null when the settings name none.
    static Ref<const ZVSpiritDesign> VipDailySpiritDesign(const RuleContext& context);
};

}  // namespace game
