#include "client/economy/inventory/profile_inventory_tab.h"

#include "client/cells/items/inventory_list.h"
#include "client/frame/rules.h"
#include "client/frame/text/translate.h"
#include "client/net/current.h"
#include "client/property/sheet/room_contents.h"
#include "model/user/user.h"

namespace client {

void ProfileInventoryTab::Bind(engine::Binder& binder) {
    BIND(binder, inventoryContainer_, trucks_, inventoryScrollPanelController_, deliveryPanelController_);
}

void ProfileInventoryTab::UpdateUI(UpdatingIndicator& indicator) {
    const game::ZVUser* player = CurrentPlayer();
    if (!player) return;
    auto items = player->GetUserInventoryItems(Rules());
    const auto trucks = player->GetUserInventoryDeliveryTrucks(Rules());
    const bool isEmpty = items.empty() && trucks.empty();
    inventoryContainer_->SetActive(!isEmpty);
    trucks_->SetActive(!trucks.empty());
    deliveryPanelController_->UpdateDeliveryTrucks(trucks);
    if (isEmpty) return ShowEmpty(indicator, Translate("You have no items"));
    Hide(indicator);
    inventoryScrollPanelController_->ToggleEditButton(false);
    inventoryScrollPanelController_->UpdateList(std::move(items));
}

}  // namespace client
