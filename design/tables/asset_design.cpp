/*
 * Resolves tags, assets and files through the design tables of the context, each step following an
 * id held by the step before: a dropped object names an asset, and the asset names its file.
 */
#include "design/tables/asset_design.h"

#include "base/texts.h"
#include "design/designs.h"
#include "model/rule_context.h"

namespace game {

Ref<const ZVTagDesign> ZVTagDesign::FindByTag(const RuleContext& context, std::string_view tag) {
    // The rows are kept under lower-case tags, so "Park" has to be looked up as "park".
    return context.GetDesigns().tags.FindById(Lowered(tag));
}

bool ZVTagDesign::ShouldShowTag(const RuleContext& context, std::string_view tag) {
    const auto design = FindByTag(context, tag);
    return !design || design->shouldShow;
}

Ref<const ZVAssetDesign> ZVAssetDesign::FindBKey(const RuleContext& context, std::string_view key) {
    // The table is indexed by asset id, not by key, hence the search.
    return context.GetDesigns().assets.FindFirst(
        [key](const ZVAssetDesign& asset) { return std::string_view(asset.assetDesignKey) == key; });
}

Ref<const ZVFileDesign> ZVAssetDesign::ZvFileDesign(const RuleContext& context) const {
    return context.GetDesigns().files.FindById(fileDesignId);
}

Ref<const ZVAssetDesign> IDroppingFileDesign::ZvModelAssetDesign(const RuleContext& context) const {
    return context.GetDesigns().assets.FindById(ModelAssetDesignId());
}

}  // namespace game
