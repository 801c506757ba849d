#include "client/economy/item_pictures.h"

#include <charconv>

#include "client/frame/rules.h"
#include "design/asset_design.h"
#include "design/item_design.h"

namespace client {

namespace {

/// The asset of the largest threshold that the count reaches.
std::string_view IconFor(const game::ZVItemDesign& design, int64_t count) {
    std::string_view icon = design.iconAssetDesignId;
    int64_t reached = -1;
    for (const auto& [text, asset] : design.iconAssetDesignIdVariationsStringKey) {
        int64_t threshold = -1;
        std::from_chars(text.data(), text.data() + text.size(), threshold);
        if (threshold > reached && threshold <= count) reached = threshold, icon = asset;
    }
    return icon;
}

}  // namespace

std::string PictureOfAsset(std::string_view assetDesignId) {
    const auto asset = Rules().GetDesigns().assets.FindById(assetDesignId);
    return asset ? asset->assetDesignKey.str() : "";
}

std::string PictureOf(const game::CostRewardItem& item) {
    const auto design = item.ZvItemDesign(Rules());
    const std::string picture = design ? PictureOfAsset(IconFor(*design, item.count)) : "";
    return picture.empty() ? item.itemDesignId.str() : picture;  // currencies are icons of the theme
}

void ShowPicture(engine::Image& image, const game::CostRewardItem& item) {
    const auto design = item.ZvItemDesign(Rules());
    image.SetPicture(design ? PictureOfAsset(design->iconAssetDesignId) : "");
}

void ShowVariationPicture(engine::Image& image, const game::CostRewardItem& item) { image.SetPicture(PictureOf(item)); }

}  // namespace client
