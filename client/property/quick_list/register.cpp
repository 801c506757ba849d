#include "client/frame/module.h"
#include "client/property/quick_list/quick_list_panel.h"

namespace client {

void AddQuickListSamples(Samples& samples);

namespace {

void RegisterComponents(engine::Templates& templates) {
    templates.Register<AssetQuickListPanel>("AssetQuickListPanel");
    templates.Register<AssetQuickListScrollviewController>("AssetQuickListScrollviewController");
    templates.Register<AssetQuickScrollCellController>("AssetQuickScrollCellController");
}

}  // namespace

Module QuickListModule() { return {.components = RegisterComponents, .samples = {AddQuickListSamples}}; }

}  // namespace client
