#include "client/cells/item_pictures.h"

#include "base/extensions.h"
#include "client/assets/asset_bundler_loader.h"
#include "client/frame/rules.h"
#include "design/designs.h"
#include "design/tables/asset_design.h"
#include "design/tables/item_design.h"

using namespace engine;

namespace client {

namespace {

game::Text IconFor(const game::ZVItemDesign& design, int64_t count) {
    auto variations = design.IconAssetDesignIdVariations();
    if (variations.empty()) return design.iconAssetDesignId;
    std::vector<int32_t> thresholds;
    for (const auto& [threshold, asset] : variations) thresholds.push_back(threshold);
    return variations[base::GeneralHelper::GetVariantValue(count, thresholds)];
}

base::Ref<const game::ZVAssetDesign> VariationOf(const game::CostRewardItem& item) {
    const auto design = item.ZvItemDesign(Rules());
    return design ? Rules().GetDesigns().assets.FindById(IconFor(*design, item.count)) : nullptr;
}

struct AwaitedIcon : Component {
    AssetHandler handler;
};

void Load(Image& image, const base::Ref<const game::ZVAssetDesign>& icon, std::function<void()> shown) {
    ShowPicture(image, "");
    if (!icon) return;
    Object& object = image.GetObject();
    AwaitedIcon& awaited = object.Find<AwaitedIcon>() ? *object.Find<AwaitedIcon>() : object.Add<AwaitedIcon>();
    awaited.handler = WhenLoaded(object, [&image, shown = std::move(shown)](const Asset& asset) {
        asset.sprite ? image.SetSprite(asset.sprite) : image.SetPicture(asset.content);
        if (shown) shown();
    });
    AssetBundlerLoader::Instance()->LoadAsset(icon, awaited.handler);
}

}  // namespace

void ShowPicture(Image& image, const std::string& picture) {
    if (const auto* awaited = image.GetObject().Find<AwaitedIcon>()) awaited->handler->Invalidate();
    image.SetPicture(picture);
}

void ShowIcon(Image& image, const base::Ref<const game::ZVAssetDesign>& icon) { Load(image, icon, {}); }

void ApplyItemOn(Image& image, const game::ZVItemDesign& design) { Load(image, design.ZvIconAssetDesign(Rules()), {}); }

void GetRewardSprite(Image& image, const game::CostRewardItem& item, std::function<void()> shown) {
    const auto design = item.ZvItemDesign(Rules());
    Load(image, design ? design->ZvIconAssetDesign(Rules()) : nullptr, std::move(shown));
}

void ApplyViewOn(Image& image, const game::CostRewardItem& item, Handle<Label> count) {
    Load(image, VariationOf(item), [count, number = item.count] {
        if (count) count->SetText(std::to_string(number));
    });
}

void GetSprite(const game::ZVSpiritDesign& design, std::shared_ptr<TypedActionCompletionHandler<std::string>> handler) {
    const auto icon = design.iconAssetDesign(Rules());
    if (!icon || !handler->AttachedObject) return;
    const auto loaded = [handler](const Asset& asset) { handler->Invoke(asset.content); };
    AssetBundlerLoader::Instance()->LoadAsset(icon, WhenLoaded(*handler->AttachedObject, loaded));
}

std::string PictureOf(const game::CostRewardItem& item) {
    const auto icon = VariationOf(item);
    return icon ? icon->assetDesignKey.str() : "";
}

}  // namespace client
