/*
 * Selects avatar pieces from the cosmetics table by type and by tag, for gender, kind of make-up
 * or onboarding alike. Most lists begin in FindTagged, which filters and sorts; KeepOwned or
 * KeepTagged then narrows them without disturbing the order. What a new avatar wears comes from
 * the user defaults in the config instead, through two small tables that pair each type with the
 * setting that names its design.
 */
#include "design/tables/cosmetic_design.h"

#include <algorithm>

#include "base/texts.h"
#include "design/config/default_config.h"
#include "design/config/player_defaults.h"
#include "design/designs.h"
#include "model/rule_context.h"
#include "model/user/user.h"
#include "model/user/user_side_tables.h"

namespace game {
namespace {

using Found = Rows<ZVCosmeticDesign>;

// The gender is matched as an ordinary design tag, so these words have to agree with the tags in
// the design data.
std::string_view GenderTag(GenderType gender) {
    return gender == GenderType::Male ? "male" : gender == GenderType::Female ? "female" : "unknown";
}

std::string_view PlayersGenderTag(const RuleContext& context) {
    // Without a current user the lists are those tagged "unknown".
    const ZVUser* player = context.CurrentUser();
    return GenderTag(player ? player->genderType : GenderType::Unknown);
}

std::string_view SubTypeTag(SubCosmeticType type) {
    // The position is the numeric value of SubCosmeticType, so the order here must follow the
    // enum.
    constexpr std::string_view tags[] = {"",          "eyeshadow", "blush",      "lipstick",
                                         "haircolor", "eyecolor",  "beardstyle", "beardcolor"};
    // The cast turns a negative value into a huge one, so this single comparison catches values
    // out of range on both sides.
    return size_t(type) < std::size(tags) ? tags[size_t(type)] : "";
}

template <class Condition> Found FindSorted(const RuleContext& context, const Condition& isSo) {
    auto found = context.GetDesigns().cosmetics.FindAll(isSo);
    // Ids are compared as text, so "hair10" comes before "hair2".
    std::stable_sort(found.begin(), found.end(), [](const auto& a, const auto& b) {
        return a->cosmeticDesignId.str() < b->cosmeticDesignId.str();
    });
    return found;
}

Found FindTagged(const RuleContext& context, CosmeticType type, std::string_view tag) {
    return FindSorted(context, [&](const ZVCosmeticDesign& design) {
        return design.cosmeticType == type && design.HasDesignTag(tag);
    });
}

Found KeepOwned(const RuleContext& context, Found designs) {
    const ZVUserUnlock* unlocked = context.CosmeticDesignUnlocked();
    // A player without an unlock record owns nothing, and the list ends up empty.
    std::erase_if(designs, [&](const auto& design) {
        return !unlocked || std::find(unlocked->unlockDesignIds.begin(), unlocked->unlockDesignIds.end(),
                                      design->cosmeticDesignId) == unlocked->unlockDesignIds.end();
    });
    return designs;
}

Found KeepTagged(Found designs, std::string_view tag) {
    // Works on a list that is already sorted; removing entries keeps the rest in order.
    std::erase_if(designs, [&](const auto& design) { return !design->HasDesignTag(tag); });
    return designs;
}

// Which settings name what a new avatar wears.
constexpr struct {
    // The settings are held as pointers to members, so one loop can read whichever field fits the
    // gender. A new kind of clothing needs only another row.
    CosmeticType type;
    Text ZVUserDefault::* male;
    Text ZVUserDefault::* female;
} clothes[] = {
    {CosmeticType::HairStyle, &ZVUserDefault::maleDefaultHairDesignId, &ZVUserDefault::femaleDefaultHairDesignId},
    {CosmeticType::Shirt, &ZVUserDefault::maleDefaultClothesDesignId, &ZVUserDefault::femaleDefaultClothesDesignId},
    {CosmeticType::Pant, &ZVUserDefault::maleDefaultPantsDesignId, &ZVUserDefault::femaleDefaultPantsDesignId},
    {CosmeticType::Shoes, &ZVUserDefault::maleDefaultShoesDesignId, &ZVUserDefault::femaleDefaultShoesDesignId},
};
constexpr struct {
    SubCosmeticType type;
    Text ZVUserDefault::* design;
    GenderType onlyFor;  // Unknown: for all
} faces[] = {
    {SubCosmeticType::BeardColor, &ZVUserDefault::beardColorDefaultDesignId, GenderType::Male},
    {SubCosmeticType::BeardStyle, &ZVUserDefault::beardStyleDefaultDesignId, GenderType::Male},
    {SubCosmeticType::Eyeshadow, &ZVUserDefault::eyeshadowDefaultDesignId, GenderType::Female},
    {SubCosmeticType::Blush, &ZVUserDefault::blushDefaultDesignId, GenderType::Female},
    {SubCosmeticType::Lipstick, &ZVUserDefault::lipstickDefaultDesignId, GenderType::Female},
    {SubCosmeticType::HairColor, &ZVUserDefault::hairColorDefaultDesignId, GenderType::Unknown},
    {SubCosmeticType::EyeColor, &ZVUserDefault::eyeDefaultDesignId, GenderType::Unknown},
};

}  // namespace

Ref<const ZVAssetDesign> ZVCosmeticDesign::ModelAssetDesign(const RuleContext& context) const {
    return context.GetDesigns().assets.FindById(modelAssetDesignId);
}
Ref<const ZVAssetDesign> ZVCosmeticDesign::IconAssetDesign(const RuleContext& context) const {
    return context.GetDesigns().assets.FindById(iconAssetDesignId);
}
Ref<const ZVAssetDesign> ZVCosmeticDesign::MaterialAssetDesign(const RuleContext& context) const {
    return context.GetDesigns().assets.FindById(materialAssetDesignId);
}

Found ZVCosmeticDesign::FindByType(const RuleContext& context, CosmeticType type) {
    // Takes every design of the type whatever its tags, and skips the sorting of FindSorted.
    return context.GetDesigns().cosmetics.FindAll([type](const auto& design) { return design.cosmeticType == type; });
}
Found ZVCosmeticDesign::FindByTypeAndGender(const RuleContext& context, CosmeticType type, GenderType gender) {
    return FindTagged(context, type, GenderTag(gender));
}

Found ZVCosmeticDesign::findAllOwnedDesignsByType(const RuleContext& context, CosmeticType type) {
    return KeepOwned(context, FindTagged(context, type, PlayersGenderTag(context)));
}
Found ZVCosmeticDesign::findAllOwnedSubDesignsByType(const RuleContext& context, CosmeticType type,
                                                     SubCosmeticType subType) {
    // Only the tag of the sub-type is asked for; unlike the list by type alone, this one does not
    // look at the player's gender.
    return KeepOwned(context, FindTagged(context, type, SubTypeTag(subType)));
}
Found ZVCosmeticDesign::FindSubCosmeticDesigns(const RuleContext& context, CosmeticType type,
                                               std::string_view subTypeTag) {
    // The caller's text may be in any case: "EyeColor" is searched for as "eyecolor".
    return FindTagged(context, type, Lowered(subTypeTag));
}

Found ZVCosmeticDesign::FindOnboardingCosmeticDesigns(const RuleContext& context, CosmeticType type,
                                                      std::string_view subTypeTag) {
    // A design has to carry both tags, that of the sub-type and "onboarding".
    return KeepTagged(FindTagged(context, type, Lowered(subTypeTag)), "onboarding");
}
Found ZVCosmeticDesign::FindOnboardingCosmeticDesigns(const RuleContext& context, CosmeticType type) {
    return KeepTagged(FindTagged(context, type, PlayersGenderTag(context)), "onboarding");
}
Found ZVCosmeticDesign::GetAllOnboardingCosmeticDesigns(const RuleContext& context) {
    return FindSorted(context, [](const auto& design) { return design.HasDesignTag("onboarding"); });
}

std::map<CosmeticType, Found> ZVCosmeticDesign::GetCosmeticDesignsDictByGender(const RuleContext& context,
                                                                               GenderType gender) {
    std::map<CosmeticType, Found> byType;
    // Relies on the types from HairStyle to Makeup having consecutive values. Each of them gets an
    // entry, with an empty list when nothing matches.
    for (int32_t type = int32_t(CosmeticType::HairStyle); type <= int32_t(CosmeticType::Makeup); ++type)
        byType[CosmeticType(type)] = FindByTypeAndGender(context, CosmeticType(type), gender);
    return byType;
}

std::map<CosmeticType, Ref<const ZVCosmeticDesign>> ZVCosmeticDesign::GetDefaultCosmeticDesigns(
    const RuleContext& context, GenderType gender) {
    std::map<CosmeticType, Ref<const ZVCosmeticDesign>> designs;
    const auto& defaults = context.Config().userDefault;
    // Without user defaults, or with a gender outside the enum's range, the map is empty rather
    // than filled with nulls. The range check needs Unknown to be the lowest value and Female the
    // highest.
    if (!defaults || gender < GenderType::Unknown || gender > GenderType::Female) return designs;
    // Only Female selects the second setting, so an Unknown gender is dressed from the male ones.
    for (const auto& [type, male, female] : clothes)
        designs[type] =
            context.GetDesigns().cosmetics.FindById((*defaults).*(gender == GenderType::Female ? female : male));
    return designs;
}

std::map<SubCosmeticType, Ref<const ZVCosmeticDesign>> ZVCosmeticDesign::GetDefaultSubCosmeticDesigns(
    const RuleContext& context, GenderType gender) {
    std::map<SubCosmeticType, Ref<const ZVCosmeticDesign>> designs;
    const auto& defaults = context.Config().userDefault;
    if (!defaults) return designs;
    // Rows for Unknown apply to everybody. A male avatar thus gets four entries (two for the
    // beard, hair colour, eye colour), a female one five, and an Unknown one just the two colours.
    for (const auto& [type, design, onlyFor] : faces)
        if (onlyFor == GenderType::Unknown || onlyFor == gender)
            designs[type] = context.GetDesigns().cosmetics.FindById((*defaults).*design);
    return designs;
}

}  // namespace game
