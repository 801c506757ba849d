#include "client/cells/items/inventory_list.h"

#include "client/cells/attribute_cells.h"
#include "client/cells/item_pictures.h"
#include "client/frame/audio/sound_manager.h"
#include "client/frame/colour_tables.h"
#include "client/frame/open_panel.h"
#include "client/frame/rules.h"
#include "client/frame/text/translate.h"
#include "client/frame/widgets/updating_indicator.h"
#include "client/net/current.h"
#include "design/tables/item_design.h"
#include "model/user/user.h"
#include "model/user/user_side_tables.h"

namespace client {

using namespace engine;

// ---- A cell

void InventoryScrollCellController::Bind(Binder& binder) {
    ScrollCell::Bind(binder);
    BIND(binder, iconImage_, countText_, itemDesText_, attributeCellController_, rarityUiController_, labelNew_,
         vipIcon_, useRedAttributeSprite_);
}

void InventoryScrollCellController::UpdateCell(const game::Ref<game::ZVUserItem>& item, int) {
    LetGo();
    itemModel_ = item;
    tracker_.AddTracker(item, [this] { UpdateUI(); });
    UpdateUI();
}

void InventoryScrollCellController::UpdateCell(const EditItemsRef& element, int) {
    LetGo();
    editItemsElement_ = element;
    itemModel_ = element->userItem;
    element->elementUpdated = Redraw{this};
    UpdateUI();
}

// When a list reloads, an earlier cell may have taken our element over already.
void InventoryScrollCellController::LetGo() {
    tracker_.Cleanup();
    const EditItemsRef before = std::exchange(editItemsElement_, nullptr);
    const Redraw* redraw = before ? before->elementUpdated.target<Redraw>() : nullptr;
    if (redraw && redraw->cell.Get() == this) before->elementUpdated = nullptr;
}

void InventoryScrollCellController::UpdateUI() {
    const auto design = itemModel_->ItemDesign(Rules());
    const int64_t count = editItemsElement_ ? editItemsElement_->Quantity() : itemModel_->count();
    countText_->SetText(Fill("{0}", count));
    if (itemDesText_) itemDesText_->SetText(design ? design->itemName.str() : "");
    if (attributeCellController_) attributeCellController_->UpdateAttributes(*itemModel_, useRedAttributeSprite_);
    if (rarityUiController_) rarityUiController_->SetRarityColor(itemModel_->GetRarityType(Rules()));
    if (editItemsElement_ && editItemsElement_->HideWhenEmpty()) GetObject().SetActive(count > 0);
    if (labelNew_) labelNew_->SetActive(IsNew());
    if (vipIcon_) vipIcon_->SetActive(design && design->HasDesignTag("viponly"));
    GetRewardSprite(*iconImage_, game::CostRewardItem(itemModel_->itemDesignId, count));
}

bool InventoryScrollCellController::IsNew() const {
    const game::ZVUserUnlock* unlocks = Rules().ItemDesignUnlocked();
    return unlocks && itemModel_->IsOwnItem(Rules()) &&
           !std::ranges::count(unlocks->checkedDesignIds, itemModel_->itemDesignId);
}

void InventoryScrollCellController::SetTitleColor(Colour colour) {
    if (itemDesText_) itemDesText_->SetColour(colour);
}

void InventoryScrollCellController::OpenDetails() const { OpenPanelFor("InventoryItemDetailsPanel", itemModel_); }

// ---- The list

void InventoryScrollPanelController::Bind(Binder& binder) {
    TileScrollPanelController::Bind(binder);
    BIND(binder, editButton_, updatingIndicator_, &InventoryScrollPanelController::EditButtonPressed);
}

void InventoryScrollPanelController::UpdateList(Items items) {
    if (!items.empty() && items == data_) return;
    data_ = std::move(items);
    ReloadData();
}

void InventoryScrollPanelController::ReloadCells(const Items& filtered, float position) {
    TileScrollPanelController::ReloadCells(filtered, position);
    shownCount_ = filtered.size();
    ShowPlaceholder();
}

void InventoryScrollPanelController::ShowPlaceholder() {
    if (!updatingIndicator_) return;
    const bool isEmpty = shownCount_ == 0 && !(editButton_ && editButton_->IsActive());
    updatingIndicator_->GetObject().SetActive(isEmpty);
    if (!isEmpty) return;
    updatingIndicator_->EmptyString =
        data_.empty() ? Translate("No items") : Translate("No results for the current filter");
    updatingIndicator_->SetState(UpdatingIndicator::State::EmptyData);
}

void InventoryScrollPanelController::ToggleEditButton(bool enabled) {
    if (!editButton_) return;
    editButton_->SetActive(enabled);
    ShowPlaceholder();
}

void InventoryScrollPanelController::EditButtonPressed() {
    if (editButtonPressedAction) editButtonPressedAction();
    SoundManager::PlayEditPropertySound();
}

void InventoryScrollPanelController::CellClicked(BaseScrollCellController& cell) {
    if (const auto* stack = dynamic_cast<InventoryScrollCellController*>(&cell)) stack->OpenDetails();
}

// ---- The space

void InventorySpaceCell::OnUpdate(const Frame&) {
    const game::ZVUser* player = CurrentPlayer();
    if (!player || !player->userAbility) return;
    const int32_t count = player->UsedInventorySpace(Rules()), space = player->userAbility->inventoryCapacity;
    if (count == lastCount_ && space == lastSpace_) return;
    lastCount_ = count;
    lastSpace_ = space;
    inventorySpaceText_->SetText(Fill("{0}/{1}", count, space));
}

}  // namespace client
