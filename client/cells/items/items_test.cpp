#include "client/cells/collection/collection_list.h"
#include "client/cells/filters/filter_controller.h"
#include "client/cells/items/inventory_list.h"
#include "client/cells/items/sample_items.h"
#include "client/cells/rewards/gift_box.h"
#include "client/testing/session_stage.h"
#include "model/division/tenants.h"
#include "model/user/user_side_tables.h"

using namespace engine;
using namespace client;

namespace {

struct ItemStage : SessionStage {
    ItemStage() { UseSampleItems(); }
    template <class T> T& Open(const std::string& name) {
        Object& object = *Make("<Object><Use template='" + name + "'/></Object>").Children().front();
        Frames(2);
        return *object.FindInTree<T>().front();
    }
};

// What the labels of that name read.
std::string Texts(const Object& in, const std::string& name) {
    std::vector<std::string> texts;
    for (const Label* label : in.FindInTree<Label>())
        if (label->GetObject().name == name) texts.push_back(label->Text() + '|');
    std::ranges::sort(texts);
    return std::accumulate(texts.begin(), texts.end(), std::string());
}

}  // namespace

TEST_CASE_FIXTURE(ItemStage, "filters narrow every list that they serve, and say which are on") {
    auto& list = Open<InventoryScrollPanelController>("InventoryList");
    auto& second = *Make(
                        "<InventoryScrollPanelController cellTemplate='ItemTile'><Row name='contentContainer'/>"
                        "</InventoryScrollPanelController>")
                        .Find<InventoryScrollPanelController>();
    second.filterController = list.filterController;
    list.UpdateList({SampleItem("toaster"), SampleItem("mirror"), SampleItem("plank"), SampleItem("guitar")});
    second.UpdateList({SampleItem("beanbag"), SampleItem("toaster")});
    Object& root = list.GetObject();
    auto& attributes = *root.FindInTree<AttributeFilterElement>().front();
    auto& rarity = *root.FindInTree<RarityTypeFilterElement>().front();

    attributes.EnableForTypes({game::AttributeType::Food, game::AttributeType::Luxury});
    CHECK(Texts(root, "itemDesText") == "Flattering Mirror|Toaster|");
    CHECK(Texts(second.GetObject(), "countText") == "5|");
    rarity.RaritySelected(3);
    CHECK(Texts(root, "itemDesText") == "Flattering Mirror|");
    CHECK(Texts(root, "tagText") == "Food|Luxury|Unique|");
    attributes.AttributeSelected(6);
    CHECK(Texts(root, "loadingText") == "No results for the current filter|");
    rarity.RaritySelected(3);
    CHECK(Texts(root, "itemDesText") == "Toaster|");
    list.UpdateList({});
    CHECK(Texts(root, "loadingText") == "No items|");

    const game::CostRewardItem plain;
    AttributeFilter food;
    food.Food = true;
    RarityTypeFilter common;
    common.Rarity = game::RarityType::Common;
    CHECK(food.RunFilter({&plain, nullptr}).size() == 2);
    CHECK(common.RunFilter({&plain, nullptr}).empty());
    CHECK(EditItemsFilter().RunFilter({&plain, nullptr}).size() == 2);
}

TEST_CASE_FIXTURE(ItemStage, "every filter can be reached low on the screen, and those that are on are all counted") {
    auto& list = Open<InventoryScrollPanelController>("InventoryList");
    list.GetRect().SetTop(screen.Size().y - 200);
    list.UpdateList({SampleItem("toaster")});
    Object& root = list.GetObject();
    using enum game::AttributeType;
    root.FindInTree<AttributeFilterElement>().front()->EnableForTypes({Commerce, Entertain, Food, Technology});
    Frames(20);  // a change unfolds the panel
    CHECK(Texts(root, "moreTagsText") == "+3|");
    root.FindByName("choices")->Find<ScrollView>()->SetNormalPosition(1);
    Frames(2);
    const Button& last = *root.FindByName("choices")->FindInTree<Button>().back();
    Tap(Vec2{last.GetRect().ScreenArea().Middle().x, screen.Size().y - last.GetRect().ScreenArea().Middle().y});
    Frames(3);
    CHECK(Contains(Texts(root, "tagText"), "Legendary"));
    CHECK(last.GetRect().ScreenArea().End() < screen.Size().y);
}

TEST_CASE_FIXTURE(ItemStage,
                  "a filter's choices can be tapped as soon as they unfold, and a double tap unfolds them once") {
    auto& list = Open<InventoryScrollPanelController>("InventoryList");
    list.UpdateList({SampleItem("toaster")});
    for (int taps = 0; taps < 2; ++taps) Tap("filterToggle");
    const Rect& comfort = list.GetObject().FindByName("choices")->FindInTree<Button>().front()->GetRect();
    Tap(Vec2{comfort.ScreenArea().Middle().x, screen.Size().y - comfort.ScreenArea().Middle().y});
    CHECK(Texts(list.GetObject(), "tagText") == "Comfort|");
}

TEST_CASE_FIXTURE(ItemStage, "a long inventory has few cells, and stays where it is while only counts change") {
    auto& list = Open<InventoryScrollPanelController>("InventoryList");
    InventoryScrollPanelController::Items stacks(200, SampleItem("plank"));
    stacks.back() = SampleItem("apple");
    list.UpdateList(stacks);
    list.scroller->SetNormalPosition(1);
    SampleItem("apple", 77);
    list.UpdateList(stacks);
    Frames(15);
    CHECK(list.scroller->NormalPosition() == 1);
    CHECK(Contains(Texts(list.GetObject(), "countText"), "77|"));
    CHECK(list.GetObject().FindInTree<InventoryScrollCellController>(true).size() < 30);
}

TEST_CASE_FIXTURE(ItemStage, "a cell follows the pending move that it shows, and no earlier one") {
    auto &first = Open<InventoryScrollCellController>("ItemTile"),
         &second = Open<InventoryScrollCellController>("ItemTile");
    const auto sofas = std::make_shared<EditItemsElement>(SampleItem("sofa")),
               planks = std::make_shared<EditItemsElement>(SampleItem("plank"));
    second.UpdateCell(sofas, 1);
    first.UpdateCell(sofas, 0);  // the rows move up
    second.UpdateCell(planks, 1);
    sofas->SetInCount(3);
    CHECK(Texts(first.GetObject(), "countText") == "5|");
    CHECK(Texts(second.GetObject(), "countText") == "12|");
    planks->SetHideWhenEmpty(true);
    planks->SetOutCount(12);
    CHECK_FALSE(second.GetObject().IsActive());
}

TEST_CASE_FIXTURE(ItemStage, "a tenant's gift is shown once, also if its box was hidden meanwhile") {
    auto& box = Open<GiftBoxUIController>("GiftBox");
    const auto gift = std::make_shared<game::CostRewardObject>();
    gift->SetCount("sofa", 1);
    int flights = 0;
    GiftBoxUIController::rewardsReleased.Connect(box, [&](const Rect&, const game::CostRewardObject&) { ++flights; });
    box.OpenBoxWithTenantAvatar(nullptr, nullptr, gift, 1.5f);
    Frames(60);
    box.GetObject().SetActive(false);
    box.GetObject().SetActive(true);
    Frames(60);
    CHECK(AlertsShown(*this).empty());
    Frames(40);
    REQUIRE(AlertsShown(*this).size() == 1);
    CHECK(Contains(AlertsShown(*this).front(), "I've left some gifts for you!"));
    CHECK(box.State() == GiftBoxUIController::GiftState::Opened);
    Frames(120);
    CHECK(flights == 1);
}

TEST_CASE_FIXTURE(ItemStage, "an applicant who was only looked at is not collected") {
    const auto student = data.UserTenant()->FindByTenantDesignId("student");
    CHECK(CollectedCount(CollectionKind::Tenant) == 0);
    CHECK_FALSE(IsCollected(CollectionKind::Tenant, "student"));
    student->leavingDate = data.UtcNow();
    CHECK(CollectedCount(CollectionKind::Tenant) == 1);
    CHECK(IsCollected(CollectionKind::Tenant, "student"));
}
