// Spirits: boosts that a player holds for some time.
#pragma once

#include "design/design_table.h"
#include "model/enums.h"

namespace game {

struct ZVSpiritDesign : DesignRow {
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
};

}  // namespace game
