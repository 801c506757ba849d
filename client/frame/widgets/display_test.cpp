#include "client/frame/lists/horizontal_scroll_cell.h"
#include "client/frame/widgets/bars.h"
#include "client/frame/widgets/collapsible_panel.h"
#include "client/frame/widgets/notification_badge.h"
#include "client/frame/widgets/pages.h"
#include "client/frame/widgets/stars.h"
#include "client/frame/widgets/tabs.h"
#include "client/frame/widgets/tag_cells.h"
#include "client/frame/widgets/text_helpers.h"
#include "client/frame/widgets/updating_indicator.h"
#include "client/net/sample_data.h"
#include "client/testing/client_stage.h"

using namespace engine;
using namespace client;

TEST_CASE_FIXTURE(ClientStage, "pages follow the finger and their arrows, and their neighbours step back") {
    OpenSample("Widgets pages");
    Frames(60);
    auto& pager = Get<PageViewScript>("pager");
    const auto& pages = Find("contentContainer").Children();
    const auto arrows = [&](int page) {
        return std::string(pages[page]->FindByName("LHSIndicator")->IsActive() ? "<" : "") +
               (pages[page]->FindByName("RHSIndicator")->IsActive() ? ">" : "");
    };
    CHECK(arrows(0) + "|" + arrows(1) == "|<>");
    CHECK(pages[1]->GetRect()->ScreenArea().Middle().x == doctest::Approx(180));

    const Vec2 arrow = pages[1]->FindByName("RHSIndicator")->GetRect()->WorldPosition();
    Tap(arrow);
    Frames(20);
    CHECK(pager.ComputeCurrentPageNumber() == 3);
    CHECK(pages[2]->scale.x == 1);
    CHECK(pages[3]->scale.x == doctest::Approx(0.95));
    CHECK(pages[1]->FindByName("disableCoverPanel")->alpha == doctest::Approx(0.3));

    Drag({250, 320}, {-110, 0}, 5);
    Frames(20);
    CHECK(arrows(3) == "<");
    CHECK(pages[3]->GetRect()->ScreenArea().Middle().x == doctest::Approx(180));

    std::string told;
    pager.onPagePosStartChangeDelegate.Connect([&](int page) { told += "to " + std::to_string(page); });
    pager.onPageViewChangedDelegate.Connect([&](int page) { told += " at " + std::to_string(page) + ","; });
    for (int i = 0; i < 2; ++i) pager.ScrollToPage(1, false);
    CHECK(told == "to 0 at 0,to 0 at 0,");

    auto& dots = *Make("<UIPageControl/>").Find<UIPageControl>();
    dots.SetCurrentPage(6);
    dots.SetNumberOfPages(4);
    CHECK(dots.CurrentPage() == 3);
}

TEST_CASE_FIXTURE(ClientStage, "tabs show one content, under a highlight that follows the chosen button") {
    auto& tabs =
        *Make(R"x(<BaseTabPanelController tabButtons="a b c" tabContent="one two three" width="300" height="40">
                              <TabSelectionHighlight name="selectionHighlight" layout="row">
                                  <Button name="a" width="80" clicked="TabPressed(0)"/>
                                  <Button name="b" width="100" clicked="TabPressed(1)"/>
                                  <Button name="c" width="120" clicked="TabPressed(2)"/>
                              </TabSelectionHighlight>
                              <Object name="one"/><Object name="two"/><Object name="three"/>
                          </BaseTabPanelController>)x")
             .Find<BaseTabPanelController>();
    const auto bar = [&] {
        Frames(40);
        return Get<TabSelectionHighlight>("selectionHighlight").Bar();
    };
    CheckArea(bar(), {0, 37, 80, 3});
    Tap("c");
    CheckArea(bar(), {180, 37, 120, 3});
    CHECK(tabs.SelectedContent() == &Find("three"));
    CHECK((Find("three").IsActive() && !Find("one").IsActive()));
    CHECK((RectOf("a").interactable && !RectOf("c").interactable));

    tabs.DisableTab(2);
    CHECK(tabs.SelectedTab() == 1);
    tabs.ChangeTab(0);
    tabs.DisableTab(0);
    CHECK(tabs.SelectedTab() == 1);
    CheckArea(bar(), {0, 37, 100, 3});
    RectOf("b").SetWidth(130);
    CheckArea(bar(), {0, 37, 130, 3});

    std::string error;
    world.logError = [&](const std::string& message) { error = message; };
    tabs.EnableTab(5);
    CHECK(error == "TabOutOfBounds: Tried to enable tab at index 5 when TabCount is 3");
}

TEST_CASE_FIXTURE(ClientStage, "a section folds, follows its content and remembers how it was left") {
    const std::string xml = R"(<CollapsiblePanel collapsiblePanelId="tips" layout="column" width="200" height="300">
                                   <Button name="head" clicked="Toggle">
                                       <Image name="toggle"><SpriteToggle toggleMode="SpriteFlip" flipY="true"/></Image>
                                   </Button>
                                   <Object name="viewport" clips="true"><Object name="content" top="0" height="80"/></Object>
                               </CollapsiblePanel>)";
    Object& first = Make(xml);
    const auto height = [&] {
        Frames(25);
        return RectOf("viewport").Size().y;
    };
    CHECK(height() == 0);
    Tap("head");
    CHECK(height() == 80);
    CHECK(Find("toggle").scale == Vec3(1, -1, 1));
    CHECK(settings.Int("CollapsiblePanelPref_tips") == 1);
    RectOf("content").SetHeight(120);
    CHECK(height() == 120);

    first.Find<CollapsiblePanel>()->SetOpen(false);
    first.Parent()->Destroy();
    CHECK(Make(xml).Find<CollapsiblePanel>()->IsOpen());
    Frames(1);
    CHECK(RectOf("viewport").Size().y == 80);
}

TEST_CASE_FIXTURE(ClientStage, "the indicator loads by itself and tries again at the player's wish") {
    auto& indicator = *Make(R"(<Use template="UpdatingIndicator"/>)").Find<UpdatingIndicator>();
    CHECK(indicator.GetState() == UpdatingIndicatorState::Loading);
    int tries = 0;
    indicator.ReloadPressedAction = [&] { ++tries; };
    indicator.SetState(UpdatingIndicatorState::Error);
    Frames(1);
    Tap("reloadButton");
    CHECK(tries == 1);
    CHECK(Get<Label>("loadingText").Text() == "Loading...");
    CHECK_FALSE(Find("reloadButton").IsActive());
}

TEST_CASE_FIXTURE(ClientStage, "bars show shares") {
    auto& bar =
        *Make(R"(<BarFill width="200" height="10" barFillPadding="5 5 1 1"><Object name="barFillRect"/></BarFill>)")
             .Find<BarFill>();
    for (const auto& [share, width] : {std::pair{0.5f, 95.f}, {2, 190}, {-1, 0}, {1, 190}, {std::nanf(""), 0}}) {
        bar.SetFillPercentage(share);
        CHECK(bar.GetFillRect().Size() == Vec2{width, 8});
    }

    auto& stack = *Make(R"(<StackedBar width="20" height="100"/>)").Find<StackedBar>();
    const auto heights = [&] {
        screen.Draw(canvas);
        std::vector<float> result;
        for (const auto& quad : canvas.Quads()) result.push_back(quad.half.y * 2 / screen.Scale());
        return result;
    };
    stack.SetValues({{1}, {1}, {0}, {2}});
    CHECK(heights() == std::vector<float>{25, 25, 50});
    stack.SetValues({{0}, {0}});
    CHECK(heights().empty());
}

TEST_CASE_FIXTURE(ClientStage, "stars, badges, tags and toggles") {
    auto& stars = *Make("<StarPopulator/>").Find<StarPopulator>();
    stars.PopulateStars(3, 2, 4);
    REQUIRE(stars.populatedObjects.size() == 4);
    CHECK(stars.populatedObjects[3]->Find<UIStar>()->FillPercentage() == 0.5);
    CHECK(stars.populatedObjects[3]->scale.x == doctest::Approx(0.9));
    stars.PopulateStars(3, 0, 0);
    Frames(1);
    CHECK(stars.GetObject().Children().size() == 3);
    stars.PopulateStars(1000, 0, 0);
    CHECK(stars.populatedObjects.size() == 20);

    Object& badge = Make(R"(<Use template="NotificationBadge"/>)");
    CHECK_FALSE(badge.IsActive());
    badge.Find<NotificationBadge>()->SetBadgeCount(5);
    CHECK(badge.IsActive());
    CHECK(Get<Label>("badgeText").Text() == "5");

    UseSampleData();
    auto& tags = *Make("<TagCellController/>").Find<TagCellController>();
    tags.UpdateTags(base::List<base::Text>{"system", "gourmet"});
    CHECK(tags.GetObject().Children().size() == 1);

    const std::string toggle =
        R"(<Image><SpriteToggle isOn="true" toggleMode="SpriteSwap" onSprite="x" offSprite="o"/></Image>)";
    Object& group = Make("<SpriteToggleGroup>" + toggle + toggle + toggle + "</SpriteToggleGroup>");
    group.Find<SpriteToggleGroup>()->ToggleAtIndex(1, true, true);
    group.Find<SpriteToggleGroup>()->ToggleAtIndex(3, true, false);
    std::string shown;
    for (const Image* image : group.FindInTree<Image>()) shown += image->GetPicture();
    CHECK(shown == "oxo");
}

TEST_CASE_FIXTURE(ClientStage, "a shadow repeats its text") {
    Make(
        R"(<ShadowText trackingText="text" shadowText="shadow"><Label name="shadow"/><Label name="text"/></ShadowText>)");
    Get<Label>("text").SetText("Sold");
    Frames(1);
    CHECK(Get<Label>("shadow").Text() == "Sold");
}

TEST_CASE_FIXTURE(ClientStage, "a limited text is cut when that saves room, and never inside a character") {
    auto& label =
        *Make(R"(<TextLimiter><TextLimit characterLimit="10" appendedText="..."/></TextLimiter>)").Find<TextLimiter>();
    for (const auto& [text, shown] : {std::pair{"12345678901", "12345678901"},
                                      {"123456789012", "1234567890..."},
                                      {"123456789🏡🏡", "123456789..."}}) {
        label.SetText(text);
        CHECK(label.Shown() == shown);
    }
}
