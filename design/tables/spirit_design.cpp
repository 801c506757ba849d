#include "design/tables/spirit_design.h"

#include "design/config/default_config.h"
#include "design/designs.h"
#include "design/tables/sales.h"
#include "model/rule_context.h"

namespace game {

Ref<const ZVAssetDesign> ZVSpiritDesign::iconAssetDesign(const RuleContext& context) const {
    return context.GetDesigns().assets.FindById(iconAssetDesignId);
}

Ref<const ZVSpiritDesign> ZVSpiritDesign::VipDailySpiritDesign(const RuleContext& context) {
    const auto& sale = context.Config().inAppSale;
    return sale ? context.GetDesigns().spirits.FindById(sale->vipDailySpiritDesignId) : nullptr;
}

}  // namespace game
