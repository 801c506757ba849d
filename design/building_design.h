// What a room is used as, from the vacant room upwards along its chain.
#pragma once

#include "design/design_table.h"
#include "model/enums.h"

namespace game {

struct ZVRentalCalculator;

struct ZVBuildingDesign : DesignRow {
    FIELDS(ZVBuildingDesign, DesignRow,
        (Text,                    buildingDesignId)
        (Text,                    buildingDesignName)
        (Text,                    description)
        (Text,                    upgradeFromBuildingDesignId)  // absent: the first of its chain
        (int32_t,                 level)
        (RarityType,              rarityType)
        (int32_t,                 maxSubLevel)
        (Ref<ZVRentalCalculator>, rentalCalculator)
        (Text,                    roofMaterialAssetDesignId)
        (Text,                    wallMaterialAssetDesignId)
        (Text,                    spriteAssetDesignId)
        (Text,                    roofModelAssetDesignId)
        (Text,                    iconAssetDesignId)
        (Text,                    entranceModelAssetDesignId)
        (int32_t,                 rentHoldingCapacityInSeconds)  // later rent is lost until the next collection
        (Text,                    usageRequirementString)
        (Text,                    visualRequirementString)
        (Text,                    upgradeCostString)
        (Text,                    upgradeSubLevelCostString)
        (Text,                    boostString)     // a formula of boostdivisioncount
        (BoostByType,             boostByType)
        (Text,                    boostArgument)   // the tag or design id that boostByType counts
        (BoostRangeType,          boostRangeType)
        (double,                  boostRadius)     // degrees
        (List<Text>,              availableImprovementDesignIds)  // besides those inherited along the chain
    )
    std::string_view ModelId() const override { return buildingDesignId; }
};

}  // namespace game
