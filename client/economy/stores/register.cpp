#include "client/economy/stores/atm_menu_panel.h"
#include "client/economy/stores/shop_menu_panel.h"
#include "client/economy/stores/store_item_button.h"
#include "client/frame/module.h"

namespace client {

void AddStoreSamples(Samples& samples);

namespace {

void RegisterComponents(engine::Templates& templates) {
    templates.Register<ATMMenuPanel>("ATMMenuPanel");
    templates.Register<ATMNumpadInputController>("ATMNumpadInputController");
    templates.Register<PlayableLocationEnterPanel>("PlayableLocationEnterPanel");
    templates.Register<ReportLocationMenuPanel>("ReportLocationMenuPanel");
    templates.Register<ShopItemCellController>("ShopItemCellController");
    templates.Register<ShopMenuPanel>("ShopMenuPanel");
    templates.Register<ShopPanelInventoryController>("ShopPanelInventoryController");
    templates.Register<StoreItemButton>("StoreItemButton");
    templates.Attach<ConvenienceStoreDetailsPanelExtension>("ConvenienceStoreDetailsPanelExtension");
}

}  // namespace

Module StoresModule() { return {.components = RegisterComponents, .samples = {AddStoreSamples}}; }

}  // namespace client
