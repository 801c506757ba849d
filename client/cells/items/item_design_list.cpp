#include "client/cells/items/item_design_list.h"

#include "client/cells/cost_reward_cells.h"
#include "client/frame/colour_tables.h"

namespace client {

void ItemDesignScrollCellController::Bind(engine::Binder& binder) {
    ScrollCell::Bind(binder);
    BIND(binder, costRewardCell_, rarityUiController_);
}

void ItemDesignScrollCellController::UpdateCell(const ItemDesignRef& design, int) {
    itemDesign = design;
    costRewardCell_->UpdateUI(game::CostRewardItem(design->itemDesignId, 0), {});
    rarityUiController_->SetRarityColor(design->rarityType);
}

void ItemDesignScrollPanelController::UpdateItemDesigns(std::vector<ItemDesignRef> designs) {
    data_ = std::move(designs);
    if (GetObject().IsActiveInTree()) ReloadData();
}

void ItemDesignScrollPanelController::CellClicked(BaseScrollCellController& cell) {
    const auto* chosen = dynamic_cast<ItemDesignScrollCellController*>(&cell);
    if (chosen && CellClickedAction) CellClickedAction(ItemDesignRef(chosen->itemDesign));  // it may reload the list
}

}  // namespace client
