#include "client/cells/items/item_cells.h"

#include "client/cells/item_pictures.h"
#include "client/frame/rules.h"
#include "client/frame/text/translate.h"

namespace client {

using namespace engine;

namespace {

std::string NameOf(const game::ZVUserItem& item) {
    const auto design = item.ItemDesign(Rules());
    return design ? design->itemName.str() : "";
}

}  // namespace

void ItemInInventoryCellController::Bind(Binder& binder) {
    ScrollCell::Bind(binder);
    BIND(binder, text_);
}

void ItemInInventoryCellController::UpdateCell(const game::Ref<game::ZVUserItem>& item, int) {
    userItem = item;
    text_->SetText(Fill("{0} : ---> x {1}", NameOf(*item), item->count()));
}

void ItemOnPanelCellController::UpdateUserItem(const game::Ref<game::ZVUserItem>& item) {
    if (!item) return text_->SetText(Translate("PROFILE"));
    userItem = item;
    text_->SetText(Fill("{0}     {1}", NameOf(*item), item->count()));
}

void PutInItemButtonController::UpdateToPutInItem(const game::ZVItemDesign& itemDesign, const std::string& comment) {
    ApplyItemOn(*image_, itemDesign);
    quantity_->SetText(comment);
}

}  // namespace client
