#include "client/app/samples.h"
#include "client/cells/items/sample_items.h"
#include "client/economy/inventory/collection_book.h"
#include "client/economy/inventory/item_combine.h"
#include "client/economy/inventory/user_item_details.h"
#include "client/frame/feature_manager.h"

using namespace engine;

namespace client {

namespace {

Object& Make(Object& parent, const std::string& name) {
    UseSampleItems();
    return *parent.GetRect()->GetScreen().templates.Create(name, parent);
}

void ShowPanel(Object& parent, const std::string& name, const std::string& item) {
    Object& panel = Make(parent, name);
    panel.Find<ModelPanel<game::ZVUserItem>>()->InitPanel(SampleItem(item));
    Animator::Of(panel).Play("instant");
}

Object& ShowBook(Object& parent, bool isOpen) {
    UseSampleItems();
    FeatureManager::EnableCollectionPage = isOpen;
    Object& book = Make(parent, "CollectionPanel");
    book.GetRect()->SetTop(14);
    return book;
}

}  // namespace

void AddInventorySamples(Samples& samples) {
    for (const std::string item : {"mirror", "ribbonbox", "bike"})
        samples.Add("InventoryItemDetailsPanel " + item, [item](Object& parent, const SampleTexts&) {
            ShowPanel(parent, "InventoryItemDetailsPanel", item);
        });
    for (const std::string item : {"plank", "apple"})
        samples.Add("ItemCombineMenuPanel " + item,
                    [item](Object& parent, const SampleTexts&) { ShowPanel(parent, "ItemCombineMenuPanel", item); });
    for (int tab = 0; const std::string kind : {"items", "buildings", "tenants", "cosmetics"})
        samples.Add("CollectionPanel " + kind, [tab = tab++](Object& parent, const SampleTexts&) {
            ShowBook(parent, true).FindInTree<CollectionTabPanelController>().front()->ChangeTab(tab);
        });
    samples.Add("CollectionPanel coming soon", [](Object& parent, const SampleTexts&) { ShowBook(parent, false); });
}

}  // namespace client
