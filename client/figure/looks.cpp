#include "client/figure/looks.h"

#include "client/frame/colour_tables.h"
#include "design/asset_design.h"
#include "design/cosmetic_design.h"
#include "design/designs.h"
#include "model/interfaces.h"
#include "model/rule_context.h"
#include "model/user_look.h"

namespace client {

using namespace game;

namespace {

// The keys of models, in the order of PersonLook's numbers.
const std::vector<std::string_view> kHairs{"hair short", "hair bob", "hair ponytail", "hair curls", "hair long"},
    kTops{"top shirt", "top hoodie", "top dress"}, kBottoms{"bottom jeans", "bottom slim", "bottom shorts"};

void TakeColour(const Text& parts, std::uint32_t& colour) {
    if (!parts.empty()) colour = ZVColor::ColorConvertFromString(parts).rgba >> 8;
}

}  // namespace

models::PersonLook LookOf(const RuleContext& context, const IUser& user) {
    models::PersonLook look{.face = {.blush = .2f}};
    if (user.GetGenderType() == GenderType::Female)
        look = {.isWoman = true, .hair = 2, .bottom = 1, .face = {.blush = .3f, .lashes = 1}};
    const auto worn = user.GetUserLookConfig();
    if (!worn) return look;

    const auto& cosmetics = context.GetDesigns().cosmetics;
    const auto cut = [&](const Text& designId, const std::vector<std::string_view>& keys, int& number) {
        const auto design = cosmetics.FindById(designId);
        const auto model = design ? design->ModelAssetDesign(context) : nullptr;
        const auto key = model ? std::ranges::find(keys, model->assetDesignKey.str()) : keys.end();
        if (key != keys.end()) number = static_cast<int>(key - keys.begin());
    };
    const auto dye = [&](const Text& designId, std::uint32_t& colour) {
        if (const auto design = cosmetics.FindById(designId)) TakeColour(design->defaultColor, colour);
    };
    cut(worn->hairDesignId, kHairs, look.hair);
    cut(worn->clothesDesignId, kTops, look.top);
    cut(worn->pantsDesignId, kBottoms, look.bottom);
    dye(worn->hairColorDesignId, look.hairColour);
    dye(worn->clothesDesignId, look.topColour);
    dye(worn->pantsDesignId, look.bottomColour);
    dye(worn->shoesDesignId, look.shoeColour);
    TakeColour(worn->skinColorRGBString, look.skin);
    return look;
}

}  // namespace client
