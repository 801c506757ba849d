#include "client/cells/inventory_list.h"

#include "client/cells/item_pictures.h"
#include "client/frame/audio/sound_manager.h"
#include "client/frame/text/formatting.h"

namespace client {

using namespace engine;

void InventoryScrollCellController::Bind(Binder& binder) {
    ScrollCell::Bind(binder);
    BIND(binder, picture, count);
}

void InventoryScrollCellController::UpdateCell(const game::Ref<game::ZVUserItem>& item, int) {
    GetRect().look = &GetRect().GetScreen().theme.GetLook(item ? "tile" : "emptyTile");
    picture->SetPicture(item ? PictureOf({item->itemDesignId, item->count()}) : "");
    count->SetText(item && item->count() > 1 ? "×" + ToFormattedString(item->count()) : "");
}

void InventoryScrollPanelController::Bind(Binder& binder) {
    BaseScrollPanelController::Bind(binder);
    BIND(binder, editButton, &InventoryScrollPanelController::EditButtonPressed);
}

void InventoryScrollPanelController::UpdateList(Items items) {
    data = std::move(items);
    const std::size_t columns = std::max(1, contentContainer->GetRect()->GetLayout().columns);
    while (data.empty() || data.size() % columns != 0) data.push_back(nullptr);
    ReloadData();
}

void InventoryScrollPanelController::EditButtonPressed() {
    if (editButtonPressedAction) editButtonPressedAction();
    SoundManager::PlayEditPropertySound();
}

}  // namespace client
