#include "client/frame/module.h"
#include "client/property/upgrade/design_chooser.h"
#include "client/property/upgrade/upgrade_celebration.h"
#include "client/property/upgrade/upgrade_division_menu_panel.h"

namespace client {

void AddUpgradeSamples(Samples& samples);
void AddUpgradeSteps(ScriptSteps& steps);

namespace {

void RegisterComponents(engine::Templates& templates) {
    templates.Register<BuildingDesignCellController>("BuildingDesignCellController");
    templates.Register<BuildingDesignPanelController>("BuildingDesignPanelController");
    templates.Register<UpgradeAnimateViewPanelController>("UpgradeAnimateViewPanelController");
    templates.Register<UpgradeBuildingDesignCell>("UpgradeBuildingDesignCell");
    templates.Register<UpgradeBuildingDesignPanel>("UpgradeBuildingDesignPanel");
    templates.Register<UpgradeDivisionCell>("UpgradeDivisionCell");
    templates.Register<UpgradeDivisionMenuPanel>("UpgradeDivisionMenuPanel");
    templates.Register<UpgradeDivisionPanelController>("UpgradeDivisionPanelController");
}

}  // namespace

Module UpgradeModule() {
    return {.components = RegisterComponents, .samples = {AddUpgradeSamples}, .steps = {AddUpgradeSteps}};
}

}  // namespace client
