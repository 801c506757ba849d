/*
 * Ties the fields of a look to the cosmetics and sliders they stand for, and checks and converts
 * their values. Two tables drive this: kParts for fields that name a design, kShapes for the
 * sliders. The lookups and checks walk these tables, so a new field takes part only once it is
 * entered there.
 */
#include "model/user/look_parts.h"

#include <algorithm>
#include <charconv>

#include "base/texts.h"
#include "design/names/vocabulary.h"

namespace game {
namespace {

using Look = UserLookConfig;
namespace Tags = CosmeticSpecialTags;

// Parts outside make-up leave out sub-type and tag, because their type alone identifies them.
// Make-up parts share one type and need both.
constexpr LookPart kParts[] = {
    {&Look::hairDesignId, CosmeticType::HairStyle},
    {&Look::clothesDesignId, CosmeticType::Shirt},
    {&Look::pantsDesignId, CosmeticType::Pant},
    {&Look::shoesDesignId, CosmeticType::Shoes},
    {&Look::eyeShadowColor, CosmeticType::Makeup, SubCosmeticType::Eyeshadow, Tags::EyeShadow, GenderType::Female},
    {&Look::blusherColor, CosmeticType::Makeup, SubCosmeticType::Blush, Tags::Blush, GenderType::Female},
    {&Look::lipColor, CosmeticType::Makeup, SubCosmeticType::Lipstick, Tags::LipStick, GenderType::Female},
    {&Look::beardColorDesignId, CosmeticType::Makeup, SubCosmeticType::BeardColor, Tags::BeardColor, GenderType::Male},
    {&Look::beardDesignId, CosmeticType::Makeup, SubCosmeticType::BeardStyle, Tags::BeardStyle, GenderType::Male},
    {&Look::hairColorDesignId, CosmeticType::Makeup, SubCosmeticType::HairColor, Tags::HairColor},
    {&Look::eyesDesignId, CosmeticType::Makeup, SubCosmeticType::EyeColor, Tags::EyeColor},
};

constexpr float Look::* kShapes[] = {
    &Look::eyebrowValue,   &Look::eyeSizeValue,        &Look::cheekValue,         &Look::jawValue,
    &Look::noseSizeValue,  &Look::noseHeightValue,     &Look::noseInOutValue,     &Look::chinValue,
    &Look::mouthValue,     &Look::mouthThinThickValue, &Look::eyeNarrowWideValue, &Look::eyeDownUpValue,
    &Look::eyeCornerValue, &Look::eyelidValue,
};

// Both ends count. NaN fails the comparisons and so is refused.
bool IsShare(float value) { return value >= 0 && value <= 1; }

}  // namespace

// Without a tag the type decides. `onlyFor` is not looked at here, so a caller that cares about
// gender has to check it.
bool LookPart::Takes(const ZVCosmeticDesign& design) const {
    return design.cosmeticType == type && (tag.empty() || design.HasDesignTag(tag));
}

std::span<const LookPart> LookParts() { return kParts; }
std::span<float Look::* const> FaceShapes() { return kShapes; }

const LookPart* FindLookPart(CosmeticType type, SubCosmeticType subType) {
    // Outside make-up the sub-type is ignored: Shirt with Blush still finds the clothes field.
    for (const LookPart& part : kParts)
        if (part.type == type && (type != CosmeticType::Makeup || part.subType == subType)) return &part;
    return nullptr;
}

bool IsReshaped(const Look& look, const Look& original) {
    return look.skinColorRGBString.str() != original.skinColorRGBString.str() ||
           std::ranges::any_of(kShapes, [&](const auto shape) { return look.*shape != original.*shape; });
}

bool HasSoundShape(const Look& look) {
    return std::ranges::all_of(kShapes, [&](const auto shape) { return IsShare(look.*shape); });
}

// Seven digits, since saved texts are compared as they stand.
std::string SkinText(const SkinColour& colour) {
    std::string text;
    for (const float part : colour) {
        char digits[24];
        text += text.empty() ? "" : ",";
        // to_chars writes no terminating zero, so the returned end pointer marks the length. It
        // also ignores the locale, which keeps the decimal point from becoming a comma. {1, 0.5,
        // 0.25} gives "1,0.5,0.25".
        text.append(digits, std::to_chars(digits, std::end(digits), part, std::chars_format::general, 7).ptr);
    }
    return text;
}

std::optional<SkinColour> ReadSkinText(std::string_view text) {
    const auto parts = base::Split(text, ",");
    if (parts.size() != 3 && parts.size() != 4) return {};
    SkinColour colour{};
    for (size_t i = 0; i < parts.size(); ++i) {
        const std::string_view digits = base::Trimmed(parts[i]);
        // Starts out of range because from_chars leaves it alone on failure. For an empty part, as
        // in "1,,0", the end pointer matches, and only the -1 gets it refused.
        float value = -1;
        if (std::from_chars(digits.begin(), digits.end(), value).ptr != digits.end() || !IsShare(value)) return {};
        // A fourth number has to be valid too, but is then dropped.
        if (i < colour.size()) colour[i] = value;
    }
    return colour;
}

}  // namespace game
