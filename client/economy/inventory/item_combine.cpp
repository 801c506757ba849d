#include "client/economy/inventory/item_combine.h"

#include "client/cells/cost_reward_cells.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/lists/children.h"
#include "client/frame/rules.h"
#include "client/frame/text/translate.h"
#include "client/frame/widgets/pages.h"
#include "client/frame/widgets/stepper_bar.h"
#include "client/net/api_controller.h"
#include "client/net/current.h"
#include "design/costs/cost_reward_string.h"
#include "design/tables/item_design.h"
#include "model/user/user.h"

namespace client {

using namespace engine;

void UILineRenderer::Draw(Canvas& canvas, Area area) {
    for (std::size_t i = 1; i < points.size(); ++i) {
        const Vec2 from = points[i - 1], to = points[i];
        const Area line{area.x + std::min(from.x, to.x), area.End() - std::max(from.y, to.y), std::abs(to.x - from.x),
                        std::abs(to.y - from.y)};
        canvas.Fill(line.Inset(-thickness / 2), thickness / 2, colour_);
    }
}

// ---- A page

void ItemCombineCell::Bind(Binder& binder) {
    HorizontalScrollCell::Bind(binder);
    BIND(binder, targetItemDescription_, stepperBar_, craftButton_, sourceItemsRewardCellController_,
         targetRewardCellController_, uiLineRenderer_, combinedLineWidth_, &ItemCombineCell::UpdateSourceItemCells,
         &ItemCombineCell::CraftButtonOnClick);
}

void ItemCombineCell::OnStart() {
    HorizontalScrollCell::OnStart();
    stepperBar_->SetCountRange(0, std::numeric_limits<int32_t>::max());
    stepperBar_->SetCurrentCount(1);
}

void ItemCombineCell::UpdateCell(const Recipe& recipe, int index) {
    HorizontalScrollCell::UpdateCell(recipe, index);
    recipe_ = recipe;
    ingredients_ = game::CostRewardStringHelper::ExtractFromString(Rules(), recipe->combineFormula)->ItemRewards();
    UpdateSourceItemCells();
    targetRewardCellController_->UpdateUI(game::CostRewardItem(recipe->targetItemDesignId, 0), {});
    const auto target = Rules().GetDesigns().items.FindById(recipe->targetItemDesignId);
    targetItemDescription_->SetText(target ? target->description.str() : "");
    Run(DrawLinesOnceSettled());
}

void ItemCombineCell::UpdateSourceItemCells() {
    DestroyChildObjects(sourceItemsRewardCellController_->GetObject());
    bool hasAll = true;
    for (const auto& ingredient : ingredients_) {
        const int64_t needed = game::WrapMultiply(ingredient->count, stepperBar_->CurrentCount());
        const auto stack =
            CurrentPlayer() ? CurrentPlayer()->GetUserItemByItemDesignId(ingredient->itemDesignId) : nullptr;
        const int64_t held = stack ? stack->count() : 0;
        hasAll &= held >= needed;
        const std::string prefix = held >= needed ? Fill("{0}/", held) : Fill("<color=#ff5454>{0}</color>/", held);
        sourceItemsRewardCellController_->UpdateReward({ingredient->itemDesignId, needed}, {.prependText = prefix},
                                                       false);
    }
    stepperBar_->SetCountTextColor(hasAll ? kDefaultColor : kInsufficientColor);
    craftButton_->SetInteractable(hasAll && !isCrafting_);
}

void ItemCombineCell::CraftButtonOnClick() {
    isCrafting_ = true;
    craftButton_->SetInteractable(false);
    APIController::Instance()->CombineItems(
        *recipe_, static_cast<int32_t>(stepperBar_->CurrentCount()),
        {*this, [this](const std::string&, bool success, int) { Crafted(success); }});
}

// All pages share an ingredient, so all of them count again.
void ItemCombineCell::Crafted(bool success) {
    isCrafting_ = false;
    if (success) AlertController::ShowBasicAlert("Congrats!", "Item Combine Successfully!");
    for (ItemCombineCell* page : GetObject().Parent()->FindInTree<ItemCombineCell>()) page->UpdateSourceItemCells();
}

Routine ItemCombineCell::DrawLinesOnceSettled() {
    co_await EndOfFrame();
    co_await EndOfFrame();
    DrawItemCombineLines();
}

// A trunk rises from the target and branches to each ingredient. Their row is as wide as the lines' rectangle.
void ItemCombineCell::DrawItemCombineLines() {
    const Vec2 size = uiLineRenderer_->GetRect().Size();
    const float middle = size.x / 2, fork = size.y * 2 / 3;
    std::vector<Vec2> points{{middle, 0}, {middle, fork}};
    for (const CostRewardCell* cell : sourceItemsRewardCellController_->GetObject().FindInTree<CostRewardCell>()) {
        const float x = middle + cell->GetRect().LocalPosition().x;
        points.insert(points.end(), {{middle, fork}, {x, fork}, {x, size.y - combinedLineWidth_ / 2}, {x, fork}});
    }
    uiLineRenderer_->points = std::move(points);
    uiLineRenderer_->thickness = combinedLineWidth_;
}

// ---- The pages

void ItemCombineScrollPanelController::Bind(Binder& binder) {
    BaseScrollPanelController::Bind(binder);
    BIND(binder, pagingScroller_);
}

void ItemCombineScrollPanelController::UpdateUI(const game::Ref<game::ZVUserItem>& userItem) {
    recipes_ = game::ZVItemDesign::GetFormulasThatConsumeItemDesign(Rules(), userItem ? userItem->itemDesignId : "");
    ReloadData();
    pagingScroller_->ScrollToPage(1, true);
}

void ItemCombineMenuPanel::Bind(Binder& binder) {
    MenuPanel::Bind(binder);
    BIND(binder, itemCombinePanelController_);
}

}  // namespace client
