#include "client/cells/items/item_details.h"

#include "client/cells/item_pictures.h"
#include "client/frame/colour_tables.h"
#include "client/frame/rules.h"
#include "client/frame/text/translate.h"
#include "client/frame/widgets/tag_cells.h"
#include "design/tables/item_design.h"

namespace client {

using namespace engine;

namespace {

std::string TitleOf(game::RarityType rarity) {
    constexpr const char* kTitles[] = {"NONE", "COMMON", "ELITE", "UNIQUE", "EPIC", "HERO", "SPECIAL", "LEGENDARY"};
    const auto index = static_cast<std::size_t>(rarity);
    return index < std::size(kTitles) ? kTitles[index] : std::to_string(static_cast<int>(rarity));
}

}  // namespace

void ItemDetailAttributeCellController::AddCell(const std::string& icon, const std::string& title,
                                                const std::string& description, double value,
                                                AttributeCellState state) {
    AttributeCell& cell = CreateCell();
    cell.UpdateUI(icon, title, Fill("{0}", value), state, [=, this] { CellClicked(title, description, icon); });
    for (auto* colours : cell.GetObject().FindInTree<RarityUIController>(true)) colours->SetRarityColor(RarityType);
}

void ItemDetailsMenuPanel::Bind(Binder& binder) {
    MenuPanel::Bind(binder);
    BIND(binder, showQuantity, showAttributes, showTags, showDescription, description_, name_, countText_,
         rarityTitleText_, icon_, attributeCellController_, tagCellController_, itemDetailRarityUiController_, vipIcon_,
         quantityContainer_, attributeContainer_, tagContainer_, descriptionContainer_);
}

void ItemDetailsMenuPanel::Init(const game::IItem& item) {
    static const game::ZVItemDesign kUnknown;
    const auto known = item.ItemDesign(Rules());
    const game::ZVItemDesign& design = known ? *known : kUnknown;

    name_->SetText(design.itemName.str());
    UpdateViewState();
    if (showDescription) description_->SetText(design.description.str());
    rarityTitleText_->SetText(TitleOf(design.rarityType));
    if (showQuantity) countText_->SetText(Fill("x{0}", item.Quantity()));
    ApplyItemOn(*icon_, design);
    if (showAttributes) {
        attributeCellController_->RarityType = design.rarityType;
        attributeCellController_->UpdateAttributes(design, false);
        const bool isFurniture = attributeCellController_->CellCount() > 0;
        attributeCellController_->GetObject().SetActive(isFurniture);
        if (isFurniture)
            attributeCellController_->AddCell("ruler", Translate("Space"),
                                              Translate("Units of space that it takes up in a room."), design.itemSpace,
                                              AttributeCellState::None);
    }
    if (showTags) tagCellController_->UpdateTags(design);
    itemDetailRarityUiController_->SetRarityColor(design.rarityType);
    vipIcon_->SetActive(design.HasDesignTag("viponly"));
}

void ItemDetailsMenuPanel::UpdateViewState() {
    if (quantityContainer_) quantityContainer_->SetActive(showQuantity);
    if (attributeContainer_) attributeContainer_->SetActive(showAttributes);
    if (tagContainer_) tagContainer_->SetActive(showTags);
    if (descriptionContainer_) descriptionContainer_->SetActive(showDescription);
}

}  // namespace client
