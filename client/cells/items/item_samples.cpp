#include "client/app/samples.h"
#include "client/cells/filters/filter_controller.h"
#include "client/cells/items/inventory_list.h"
#include "client/cells/items/item_cells.h"
#include "client/cells/items/item_design_list.h"
#include "client/cells/items/item_details.h"
#include "client/cells/items/sample_items.h"
#include "client/cells/rewards/gift_box.h"
#include "client/cells/rewards/reward_display.h"
#include "client/frame/rules.h"
#include "client/net/sample_data.h"
#include "model/user/user.h"

using namespace engine;

namespace client {

namespace {

Object& Make(Object& parent, const std::string& name) {
    UseSampleItems();
    return *parent.GetRect()->GetScreen().templates.Create(name, parent);
}

InventoryScrollPanelController& Inventory(Object& parent) {
    auto& list = *Make(parent, "InventoryList").Find<InventoryScrollPanelController>();
    list.GetRect().SetTop(14);
    list.UpdateList(Rules().CurrentUser()->GetUserInventoryItems(Rules()));
    return list;
}

void ShowFilters(Object& parent, const SampleTexts&) {
    InventoryScrollPanelController& list = Inventory(parent);
    list.GetObject().FindInTree<AttributeFilterElement>().front()->EnableForTypes(
        {game::AttributeType::Comfort, game::AttributeType::Luxury});
    list.GetObject().FindInTree<RarityTypeFilterElement>().front()->RaritySelected(3);
    list.ReloadData();
    list.GetObject().FindInTree<FilterController>().front()->ToggleFilterPanel();
}

void ShowDetails(Object& parent, const SampleTexts&) {
    auto& panel = *Make(parent, "ItemDetailsPanel").Find<ItemDetailsMenuPanel>();
    panel.Init(*SampleItem("diamond"));
    Animator::Of(panel).Play("instant");
}

void ShowDesigns(Object& parent, const SampleTexts&) {
    auto& list = *Make(parent, "ItemDesignList").Find<ItemDesignScrollPanelController>();
    list.UpdateItemDesigns(game::ZVItemDesign::Search(Rules().GetDesigns(), "r", 20));
}

void ShowSmallOnes(Object& parent, const SampleTexts&) {
    parent.GetRect()->GetScreen().templates.Define("sample", R"(
        <Column look="card" width="320" fit="height" padding="card" gap="card">
            <Use template="ItemInInventoryCell"/><Use template="ItemOnPanelCell"/><Use template="RewardDisplayPanel"/>
            <Row gap="large" height="70" align="centre bottom">
                <Use template="PutInItemButton"/><Use template="GiftBox"/><Use template="GiftBox"/>
            </Row>
        </Column>)");
    Object& card = Make(parent, "sample");
    card.FindInTree<ItemInInventoryCellController>().front()->UpdateCell(SampleItem("plank"), 0);
    card.FindInTree<ItemOnPanelCellController>().front()->UpdateUserItem(SampleItem("sofa"));
    card.FindInTree<PutInItemButtonController>().front()->UpdateToPutInItem(*SampleItem("sofa")->ItemDesign(Rules()),
                                                                            "x2");
    card.FindInTree<RewardDisplayPanelController>().front()->UpdateReward(
        {std::make_shared<game::CostRewardItem>("cash", 2500), std::make_shared<game::CostRewardItem>("sofa", 1)});
    GiftBoxUIController& box = *card.FindInTree<GiftBoxUIController>().back();
    box.OpenBox(nullptr, 1.5f);
    box.GetObject().FindByName("boxAnimator")->Find<Animator>()->speed = .5f;  // still open in the picture
}

}  // namespace

void AddItemSamples(Samples& samples) {
    samples.Add("InventoryList", [](Object& parent, const SampleTexts&) { Inventory(parent); });
    samples.Add("InventoryList with its filters", ShowFilters);
    samples.Add("ItemDetailsPanel", ShowDetails);
    samples.Add("ItemDesignList", ShowDesigns);
    samples.Add("Item cells and GiftBox", ShowSmallOnes);
}

}  // namespace client
