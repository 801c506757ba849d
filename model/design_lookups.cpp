// The designs that records name by id.
#include "model/division.h"
#include "model/market.h"
#include "model/place.h"
#include "model/playable_location.h"
#include "model/rule_context.h"
#include "model/shared_user.h"
#include "model/tenants.h"

namespace game {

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
