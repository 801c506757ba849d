// What a room is used as, from the vacant room upwards along its chain.
#pragma once

#include "design/tables/asset_design.h"

namespace game {

struct CostRewardObject;
struct Designs;
struct ZVDivision;
struct ZVImprovementDesign;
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

    // Null at the ends of a chain.
    Ref<const ZVBuildingDesign> UpgradeDesign(const RuleContext& context) const;
    Ref<const ZVBuildingDesign> DowngradeDesign(const RuleContext& context) const;
    // "vacant"
    static Ref<const ZVBuildingDesign> DefaultBuildingDesign(const RuleContext& context);

    // Null when unknown.
    Ref<const ZVAssetDesign> WallZvMaterialDesign(const RuleContext& context) const;
    Ref<const ZVAssetDesign> RoofMaterialDesign(const RuleContext& context) const;
    Ref<const ZVAssetDesign> IconImageDesign(const RuleContext& context) const;
    Ref<const ZVAssetDesign> EntranceModelDesign(const RuleContext& context) const;

    // The part of a day for which a room of this design holds its rent.
    double DailyRentHoldingModifier() const { return float(rentHoldingCapacityInSeconds) / 86400.0f; }

    // What the room costs the current player.
    Ref<CostRewardObject> GetValue(const RuleContext& context, const ZVDivision& division) const;
    // Of changing the room, as it is now, to this design; empty when that is free.
    std::string UpgradeCostStringForDivision(const RuleContext& context, const ZVDivision& division) const;
    Ref<CostRewardObject> UpgradeCostObjectForDivision(const RuleContext& context, const ZVDivision& division) const;
    std::string SubLevelCostStringForDivision(const RuleContext& context, const ZVDivision& division,
                                              int32_t toSubLevel) const;
    Ref<CostRewardObject> SubLevelCostObjectForDivision(const RuleContext& context, const ZVDivision& division,
                                                        int32_t toSubLevel) const;

    // The designs of which a player may hold one room in all; empty when the target is not tagged "singleton".
    static std::vector<Text> BuildingDesignTree(const RuleContext& context, const ZVBuildingDesign& target);

    // What rooms of the design can be improved by, by id. Includes what the designs below it in the chain offer.
    static Dict<ZVImprovementDesign> GetBuildingImprovements(const RuleContext& context,
                                                             std::string_view buildingDesignId);
    // The same, worked out anew.
    static Dict<ZVImprovementDesign> CollectImprovements(const Designs& designs, std::string_view buildingDesignId);
    Dict<ZVImprovementDesign> AvailableImprovementDesigns(const RuleContext& context) const {
        return GetBuildingImprovements(context, buildingDesignId);
    }
};

}  // namespace game
