#include "client/cells/alert_elements.h"
#include "client/cells/attribute_cells.h"
#include "client/cells/blueprint_reveal.h"
#include "client/cells/division_mini_profile.h"
#include "client/cells/flying_resource.h"
#include "client/cells/inventory_list.h"
#include "client/cells/portrait.h"
#include "client/cells/property_alerts.h"
#include "client/cells/reward_alert.h"
#include "client/frame/module.h"

using namespace engine;

namespace client {

void AddCellSamples(Samples& samples);

namespace {

void RegisterComponents(Templates& templates) {
    templates.Register<AdAlertActionElement>("AdAlertActionElement");
    templates.Register<AdButton>("AdButton");
    templates.Register<AlertCostRewardContainer>("AlertCostRewardContainer");
    templates.Register<AttributeAlertElement>("AttributeAlertElement");
    templates.Register<AttributeCell>("AttributeCell");
    templates.Register<AttributeCellController>("AttributeCellController");
    templates.Register<BlueprintUnlockAniController>("BlueprintUnlockAniController");
    templates.Register<CostRewardAlertActionElement>("CostRewardAlertActionElement");
    templates.Register<CostRewardAlertElement>("CostRewardAlertElement");
    templates.Register<CostRewardCell>("CostRewardCell");
    templates.Register<CostRewardCellController>("CostRewardCellController");
    templates.Register<DivisionMiniProfile>("DivisionMiniProfile");
    templates.Register<FlyingResource>("FlyingResource");
    templates.Register<FlyingResourceController>("FlyingResourceController");
    templates.Register<InventoryScrollCellController>("InventoryScrollCellController");
    templates.Register<InventoryScrollPanelController>("InventoryScrollPanelController");
    templates.Register<Portrait>("Portrait");
    templates.Register<RenovateAlertActionElement>("RenovateAlertActionElement");
    templates.Register<RewardAlertPanel>("RewardAlertPanel");
    templates.Register<RewardTenantAlertPanel>("RewardTenantAlertPanel");
}

}  // namespace

Module CellsModule() { return {.components = RegisterComponents, .samples = {AddCellSamples}}; }

}  // namespace client
