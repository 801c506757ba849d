// Pieces of the avatar's look: hair, clothes, make-up and their colours.
#pragma once

#include "design/design_table.h"
#include "model/enums.h"

namespace game {

struct ZVCosmeticDesign : DesignRow {
    FIELDS(ZVCosmeticDesign, DesignRow,
        (Text,         cosmeticDesignId)
        (Text,         cosmeticName)
        (CosmeticType, cosmeticType)
        (Text,         description)
        (RarityType,   rarityType)
        (Text,         modelAssetDesignId)
        (Text,         iconAssetDesignId)
        (Text,         defaultColor)  // components with commas between; empty: none
        (Text,         materialAssetDesignId)
        (int32_t,      droppingWeight)
        (Text,         storePriceCostString)
    )
    std::string_view ModelId() const override { return cosmeticDesignId; }
};

}  // namespace game
