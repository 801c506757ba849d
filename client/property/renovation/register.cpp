#include "client/frame/module.h"
#include "client/property/renovation/division_edit_items_menu_panel.h"

namespace client {

void AddRenovationSamples(Samples& samples);

namespace {

void RegisterComponents(engine::Templates& templates) {
    templates.Register<DivisionEditItemsMenuPanel>("DivisionEditItemsMenuPanel");
    templates.Register<DivisionEditItemsScrollPanelController>("DivisionEditItemsScrollPanelController");
}

}  // namespace

Module RenovationModule() { return {.components = RegisterComponents, .samples = {AddRenovationSamples}}; }

}  // namespace client
