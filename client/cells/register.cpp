#include "client/cells/alert_elements.h"
#include "client/cells/attribute_cells.h"
#include "client/cells/collection/collection_list.h"
#include "client/cells/division_mini_profile.h"
#include "client/cells/filters/filter_controller.h"
#include "client/cells/flying_resource.h"
#include "client/cells/items/inventory_list.h"
#include "client/cells/items/item_cells.h"
#include "client/cells/items/item_design_list.h"
#include "client/cells/items/item_details.h"
#include "client/cells/portrait.h"
#include "client/cells/profile_tab.h"
#include "client/cells/property_alerts.h"
#include "client/cells/reward_alert.h"
#include "client/cells/rewards/gift_box.h"
#include "client/cells/rewards/reward_display.h"
#include "client/frame/module.h"

using namespace engine;

namespace client {

void AddCellSamples(Samples& samples);
void AddItemSamples(Samples& samples);

namespace {

void RegisterItemComponents(Templates& templates) {
    templates.Register<AttributeFilterElement>("AttributeFilterElement");
    templates.Register<BuildingDesignCollectionScrollPanelController>("BuildingDesignCollectionScrollPanelController");
    templates.Register<CollectionCell>("CollectionCell");
    templates.Register<CosmeticCollectionScrollPanelController>("CosmeticCollectionScrollPanelController");
    templates.Register<FilterController>("FilterController");
    templates.Register<GiftBoxUIController>("GiftBoxUIController");
    templates.Register<InventoryScrollCellController>("InventoryScrollCellController");
    templates.Register<InventoryScrollPanelController>("InventoryScrollPanelController");
    templates.Register<InventorySpaceCell>("InventorySpaceCell");
    templates.Register<ItemCollectionScrollPanelController>("ItemCollectionScrollPanelController");
    templates.Register<ItemDesignScrollCellController>("ItemDesignScrollCellController");
    templates.Register<ItemDesignScrollPanelController>("ItemDesignScrollPanelController");
    templates.Register<ItemDetailAttributeCellController>("ItemDetailAttributeCellController");
    templates.Register<ItemDetailsMenuPanel>("ItemDetailsMenuPanel");
    templates.Register<ItemInInventoryCellController>("ItemInInventoryCellController");
    templates.Register<ItemOnPanelCellController>("ItemOnPanelCellController");
    templates.Register<PutInItemButtonController>("PutInItemButtonController");
    templates.Register<ProfileTab>("ProfileTab");
    templates.Register<RarityTypeFilterElement>("RarityTypeFilterElement");
    templates.Register<RewardDisplayCell>("RewardDisplayCell");
    templates.Register<RewardDisplayPanelController>("RewardDisplayPanelController");
    templates.Register<TenantCollectionScrollPanelController>("TenantCollectionScrollPanelController");
}

void RegisterComponents(Templates& templates) {
    RegisterItemComponents(templates);
    templates.Register<AdAlertActionElement>("AdAlertActionElement");
    templates.Register<AlertCostRewardContainer>("AlertCostRewardContainer");
    templates.Register<AttributeAlertElement>("AttributeAlertElement");
    templates.Register<AttributeCell>("AttributeCell");
    templates.Register<AttributeCellController>("AttributeCellController");
    templates.Register<CostRewardAlertActionElement>("CostRewardAlertActionElement");
    templates.Register<CostRewardAlertElement>("CostRewardAlertElement");
    templates.Register<CostRewardCell>("CostRewardCell");
    templates.Register<CostRewardCellController>("CostRewardCellController");
    templates.Register<DivisionMiniProfile>("DivisionMiniProfile");
    templates.Register<FlyingResource>("FlyingResource");
    templates.Register<FlyingResourceController>("FlyingResourceController");
    templates.Register<Portrait>("Portrait");
    templates.Register<RenovateAlertActionElement>("RenovateAlertActionElement");
    templates.Register<RenovateButton>("RenovateButton");
    templates.Register<RewardAlertPanel>("RewardAlertPanel");
    templates.Register<RewardTenantAlertPanel>("RewardTenantAlertPanel");
}

}  // namespace

Module CellsModule() { return {.components = RegisterComponents, .samples = {AddCellSamples, AddItemSamples}}; }

}  // namespace client
