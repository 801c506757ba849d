// The designs that records name by id.
#include "design/designs.h"
#include "model/division/division.h"
#include "model/division/tenants.h"
#include "model/map/place.h"
#include "model/map/playable_location.h"
#include "model/others/market.h"
#include "model/others/shared_user.h"
#include "model/rule_context.h"

namespace game {

const ZVDefaultConfig& RuleContext::Config() const { return *GetDesigns().config; }

Ref<const ZVBuildingDesign> ZVDivision::BuildingDesign(const RuleContext& context) const {
    return context.GetDesigns().buildings.FindById(buildingDesignId);
}

Ref<const ZVTenantDesign> ZVDivision::TenantDesign(const RuleContext& context) const {
    return context.GetDesigns().tenants.FindById(tenantDesignId);
}

Ref<const ZVBuildingDesign> ZVPlace::ZvBuildingDesign(const RuleContext& context) const {
    return context.GetDesigns().buildings.FindById(buildingDesignId);
}

Ref<const ZVItemDesign> ZVMarketPlaceItem::ItemDesign(const RuleContext& context) const {
    return context.GetDesigns().items.FindById(itemDesignId);
}

Ref<const ZVItemDesign> ZVStoreItem::ItemDesign(const RuleContext& context) const {
    return context.GetDesigns().items.FindById(itemDesignId);
}

Ref<const ZVCosmeticDesign> ZVStoreCosmetic::zvCosmeticDesign(const RuleContext& context) const {
    return context.GetDesigns().cosmetics.FindById(cosmeticDesignId);
}

Ref<const ZVAssetDesign> ZVSharedConglomerateData::ZvIconAssetDesign(const RuleContext& context) const {
    return context.GetDesigns().assets.FindById(iconAssetDesignId);
}

Ref<const ZVTenantDesign> ZVSingleUserTenant::ZvTenantDesign(const RuleContext& context) const {
    return context.GetDesigns().tenants.FindById(tenantDesignId);
}

Ref<const ZVTenantEventDesign> ZVFinishedTenantEvent::TenantEventDesign(const RuleContext& context) const {
    return context.GetDesigns().tenantEvents.FindById(tenantEventDesignId);
}

}  // namespace game
