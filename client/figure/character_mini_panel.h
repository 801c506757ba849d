#pragma once

#include "client/cells/items/item_cells.h"

namespace client {

// A row of cells on a block that grows with them: one without an item, then one for each item.
class CharacterMiniPanelContainerController : public engine::Component {
public:
    engine::Event<ItemOnPanelCellController&> CellClickedDelegate;
    std::vector<engine::Handle<ItemOnPanelCellController>> allCellController;  // are used before new ones are made

    void UpdateItems(const std::vector<base::Ref<game::ZVUserItem>>& items);
    void ItemClicked(ItemOnPanelCellController& cell) { CellClickedDelegate.Raise(cell); }
    void Bind(engine::Binder& binder) override { BIND(binder, cubeTransform, canvasTransform, cellPrefab); }

private:
    ItemOnPanelCellController& CellAt(std::size_t index);

    engine::Handle<engine::Object> cubeTransform, canvasTransform;
    std::string cellPrefab;
    std::vector<engine::Handle<engine::Object>> copies_;  // of the last call
};

}  // namespace client
