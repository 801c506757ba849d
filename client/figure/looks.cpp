#include "client/figure/looks.h"

#include "design/tables/cosmetic_design.h"
#include "model/rule_context.h"

namespace client {

using namespace game;
using engine::Vec3;

std::optional<Vec3> ColourOf(std::string_view text) {
    const auto numbers = base::Split(text, ",");
    if (numbers.size() < 3) return std::nullopt;
    Vec3 colour;
    for (int i = 0; i < 3; ++i) {
        const std::string_view number = numbers[i];
        const char* from = number.data() + std::min(number.find_first_not_of(" \t"), number.size());
        if (std::from_chars(from, number.data() + number.size(), colour[i]).ec != std::errc() || std::isnan(colour[i]))
            return std::nullopt;
    }
    return glm::clamp(colour, 0.f, 1.f);
}

Vec3 SkinOf(const UserLookConfig& look) {
    return ColourOf(look.skinColorRGBString.str()).value_or(Vec3(.9254f, .9215f, .9215f));
}

bool FillEmptyFields(const RuleContext& context, GenderType gender, UserLookConfig& look) {
    if (gender != GenderType::Female) gender = GenderType::Male;
    bool hasFilled = false;
    const auto fill = [&](Text& field, const Ref<const ZVCosmeticDesign>& design) {
        if (!field.empty() || !design) return;
        field = design->cosmeticDesignId;
        hasFilled = true;
    };
    auto parts = ZVCosmeticDesign::GetDefaultCosmeticDesigns(context, gender);
    fill(look.hairDesignId, parts[CosmeticType::HairStyle]);
    fill(look.clothesDesignId, parts[CosmeticType::Shirt]);
    fill(look.pantsDesignId, parts[CosmeticType::Pant]);
    fill(look.shoesDesignId, parts[CosmeticType::Shoes]);
    auto paints = ZVCosmeticDesign::GetDefaultSubCosmeticDesigns(context, gender);  // only those of the gender
    fill(look.hairColorDesignId, paints[SubCosmeticType::HairColor]);
    fill(look.eyesDesignId, paints[SubCosmeticType::EyeColor]);
    fill(look.beardDesignId, paints[SubCosmeticType::BeardStyle]);
    fill(look.beardColorDesignId, paints[SubCosmeticType::BeardColor]);
    fill(look.eyeShadowColor, paints[SubCosmeticType::Eyeshadow]);
    fill(look.blusherColor, paints[SubCosmeticType::Blush]);
    fill(look.lipColor, paints[SubCosmeticType::Lipstick]);
    return hasFilled;
}

}  // namespace client
