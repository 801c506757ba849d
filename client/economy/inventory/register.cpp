#include "client/economy/inventory/collection_book.h"
#include "client/economy/inventory/item_combine.h"
#include "client/economy/inventory/profile_inventory_tab.h"
#include "client/economy/inventory/user_item_details.h"
#include "client/frame/module.h"

namespace client {

void AddInventorySamples(Samples& samples);

namespace {

void RegisterComponents(engine::Templates& templates) {
    templates.Register<CollectionPanelController>("CollectionPanelController");
    templates.Register<CollectionTabPanelController>("CollectionTabPanelController");
    templates.Register<ItemCombineCell>("ItemCombineCell");
    templates.Register<ItemCombineMenuPanel>("ItemCombineMenuPanel");
    templates.Register<ItemCombineScrollPanelController>("ItemCombineScrollPanelController");
    templates.Register<ProfileInventoryTab>("ProfileInventoryTab");
    templates.Register<UILineRenderer>("UILineRenderer");
    templates.Attach<UserItemDetailsMenuPanelExtension>("UserItemDetailsMenuPanelExtension");
}

}  // namespace

Module InventoryModule() { return {.components = RegisterComponents, .samples = {AddInventorySamples}}; }

}  // namespace client
