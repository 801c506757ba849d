// Pieces of the avatar's look: hair, clothes, make-up and their colours.
#pragma once

#include <map>

#include "design/tables/asset_design.h"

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

    // Null when unknown.
    Ref<const ZVAssetDesign> ModelAssetDesign(const RuleContext& context) const;
    Ref<const ZVAssetDesign> IconAssetDesign(const RuleContext& context) const;
    Ref<const ZVAssetDesign> MaterialAssetDesign(const RuleContext& context) const;

    // In the table's order; all other lists are sorted by id.
    static Rows<ZVCosmeticDesign> FindByType(const RuleContext& context, CosmeticType type);
    static Rows<ZVCosmeticDesign> FindByTypeAndGender(const RuleContext& context, CosmeticType type, GenderType gender);
    // Of the player's gender.
    static Rows<ZVCosmeticDesign> findAllOwnedDesignsByType(const RuleContext& context, CosmeticType type);
    static Rows<ZVCosmeticDesign> findAllOwnedSubDesignsByType(const RuleContext& context, CosmeticType type,
                                                               SubCosmeticType subType);
    static Rows<ZVCosmeticDesign> FindSubCosmeticDesigns(const RuleContext& context, CosmeticType type,
                                                         std::string_view subTypeTag);

    static Rows<ZVCosmeticDesign> FindOnboardingCosmeticDesigns(const RuleContext& context, CosmeticType type,
                                                                std::string_view subTypeTag);
    // Of the player's gender.
    static Rows<ZVCosmeticDesign> FindOnboardingCosmeticDesigns(const RuleContext& context, CosmeticType type);
    static Rows<ZVCosmeticDesign> GetAllOnboardingCosmeticDesigns(const RuleContext& context);

    static std::map<CosmeticType, Rows<ZVCosmeticDesign>> GetCosmeticDesignsDictByGender(const RuleContext& context,
                                                                                         GenderType gender);

    // What a new avatar wears; designs are null when the settings name unknown ones.
    static std::map<CosmeticType, Ref<const ZVCosmeticDesign>> GetDefaultCosmeticDesigns(const RuleContext& context,
                                                                                         GenderType gender);
    static std::map<SubCosmeticType, Ref<const ZVCosmeticDesign>> GetDefaultSubCosmeticDesigns(
        const RuleContext& context, GenderType gender);
};

}  // namespace game
