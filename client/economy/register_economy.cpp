#include "client/economy/alert_elements.h"

namespace client {

void RegisterEconomyWidgets(engine::Templates& templates) {
    templates.Register<CostRewardCell>("CostRewardCell");
    templates.Register<CostRewardCellController>("CostRewardCellController");
    templates.Register<AlertCostRewardContainer>("AlertCostRewardContainer");
    templates.Register<CostRewardAlertElement>("CostRewardAlertElement");
    templates.Register<CostRewardAlertActionElement>("CostRewardAlertActionElement");
    templates.Register<AdButton>("AdButton");
    templates.Register<AdAlertActionElement>("AdAlertActionElement");
}

}  // namespace client
