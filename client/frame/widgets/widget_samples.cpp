#include "client/app/samples.h"
#include "client/frame/lists/enhanced_scroll_panel.h"
#include "client/frame/lists/horizontal_scroll_cell.h"
#include "client/frame/lists/section_scroll_panel.h"
#include "client/frame/text/translate.h"
#include "client/frame/widgets/bars.h"
#include "client/frame/widgets/collapsible_panel.h"
#include "client/frame/widgets/dropdown_controller.h"
#include "client/frame/widgets/generic_button.h"
#include "client/frame/widgets/notification_badge.h"
#include "client/frame/widgets/numpad.h"
#include "client/frame/widgets/pages.h"
#include "client/frame/widgets/stars.h"
#include "client/frame/widgets/stepper_bar.h"
#include "client/frame/widgets/tabs.h"
#include "client/frame/widgets/tag_cells.h"
#include "client/net/sample_data.h"

using namespace engine;

namespace client {

namespace {

// Widgets on a card, as a panel would have them.
class Showcase {
public:
    Showcase(Object& parent, const std::string& xml) {
        Templates& templates = parent.GetRect()->GetScreen().templates;
        templates.Define("Showcase", R"(<Column look="card" width="332" fit="height" padding="large" gap="large">)" +
                                         xml + "</Column>");
        root_ = templates.Create("Showcase", parent);
        root_->GetRect()->Rebuild();
    }
    template <class T> T& Get(const std::string& name) const { return *root_->FindByName(name)->Find<T>(); }

private:
    Object* root_;
};

void ShowIndicators(Object& parent, const SampleTexts&) {
    const Showcase card(parent, R"(
        <Row gap="large" align="middle">
            <StarPopulator name="stars" layout="row" gap="1" grow="1"/>
            <Use template="NotificationBadge" name="red"/>
            <Use template="NotificationBadge" name="yellow" notificationBadgeType="Yellow"/>
        </Row>
        <TagCellController name="tags" layout="row" gap="4" clips="true"/>
        <Row gap="large" align="middle">
            <Column grow="1" gap="medium">
                <BarFill look="track" height="10" fillPercentage="0.68"><Object name="barFillRect" look="level"/></BarFill>
                <BarFill look="track" height="14" fillPercentage="0.3" direction="RightToLeft" barFillPadding="2 2 2 2">
                    <Object name="barFillRect" look="progress"/>
                </BarFill>
                <Row gap="small"><Label style="second" text="Cash"/><CashMonitor style="amount"/></Row>
            </Column>
            <ProgressRing width="54" height="54" track="line" colour="gold" share="0.7"/>
            <StackedBar name="stack" look="track" width="22" height="64"/>
        </Row>)");
    UseSampleData();
    card.Get<StarPopulator>("stars").PopulateStars(3, 2, 4);
    card.Get<NotificationBadge>("red").SetBadgeCount(5);
    card.Get<NotificationBadge>("yellow").SetBadgeCount(128);
    card.Get<TagCellController>("tags").UpdateTags(
        base::List<base::Text>{"apartment", "system", "gourmet", "homebody"});
    const Theme& theme = parent.GetRect()->GetScreen().theme;
    card.Get<StackedBar>("stack").SetValues(
        {{1, theme.GetColour("gold")}, {1, theme.GetColour("green")}, {2, theme.GetColour("blue")}});
}

void ShowControls(Object& parent, const SampleTexts& texts) {
    const Showcase card(parent, R"(
        <Row gap="medium" align="middle">
            <Use template="Switch"/><Use template="Switch" isOn="true"/><Object grow="1"/>
            <Use template="StepperBar" name="stepper" showComparisonCount="true"/>
        </Row>
        <Use template="LocationSettings"/>
        <Use template="GenericButton" name="plain"/>
        <Use template="GenericButton" name="rich"/>
        <Use template="GenericButton" name="off"/>
        <CollapsiblePanel layout="column" isOpen="true">
            <MultiGraphicButton kind="plain" layout="row" align="middle" clicked="Toggle">
                <Label style="heading" grow="1" text="Details"/>
                <Image name="toggle" picture="chevronDown" colour="slate" width="24" height="24">
                    <SpriteToggle toggleMode="SpriteFlip" flipY="true"/>
                </Image>
            </MultiGraphicButton>
            <Object name="viewport" clips="true"><Label name="content" style="second" wraps="true" left="0" right="0" top="0"/></Object>
        </CollapsiblePanel>)");
    UseSampleData();
    card.Get<StepperBar>("stepper").SetCountRange(1, 10);
    card.Get<StepperBar>("stepper").SetCurrentCount(10);
    card.Get<GenericButton>("plain").UpdateButton(Translate("Assign tenant"));
    card.Get<GenericButton>("rich").UpdateButton(Translate("Collect"), "collect", "home");
    card.Get<GenericButton>("rich").SetSupplementaryText(texts.street);
    card.Get<GenericButton>("off").UpdateButton(Translate("Upgrade"), "buy", "💎");
    card.Get<GenericButton>("off").SetInteractable(false);
    card.Get<Label>("content").SetText(texts.message);
}

void ShowTabs(Object& parent, const SampleTexts&) {
    const Showcase card(parent, R"x(
        <TabFilter name="pills" tabButtons="a b c" layout="column" look="head" padding="card">
            <TabSelectionHighlightFitSize name="selectionHighlight" layout="row" look="tabs" padding="3" tabHighlight="tabMark">
                <Button name="a" kind="pillTab" width="10" height="30" grow="1" clicked="TabPressed(0)" text="All"/>
                <Button name="b" kind="pillTab" width="10" height="30" grow="1" clicked="TabPressed(1)" text="Let"/>
                <Button name="c" kind="pillTab" width="10" height="30" grow="1" clicked="TabPressed(2)" text="Empty"/>
            </TabSelectionHighlightFitSize>
        </TabFilter>
        <TabFilter tabButtons="a b" layout="column">
            <TabSelectionHighlight name="selectionHighlight" layout="row" shouldMatchButtonColor="true">
                <Button name="a" kind="lineTab" height="38" clicked="TabPressed(0)" text="Research"/>
                <Button name="b" kind="lineTab" height="38" clicked="TabPressed(1)" text="Friends"/>
            </TabSelectionHighlight>
        </TabFilter>
        <Row gap="small">
            <Use template="CollectionSubTypeTab" name="chosen" look="itemsPage" picture="🛋️"/>
            <Use template="CollectionSubTypeTab" look="buildingsPage" picture="🏠"/>
        </Row>
        <Object height="166">
            <DropdownController name="sorting" kind="dropdown" icon="chevronDown" text="Sort by" left="0" top="0" width="170" height="36">
                <ToggleGroup name="listGroup" look="card" layout="column" left="0" right="0" top="40">
                    <Toggle kind="choice" height="40" text="Name"/>
                    <Toggle kind="choice" height="40" isOn="true" text="Rent"/>
                    <Toggle kind="choice" height="40" text="Distance"/>
                </ToggleGroup>
            </DropdownController>
        </Object>)x");
    card.Get<TabFilter>("pills").ChangeTab(1);
    card.Get<CollectionSubTypeTabCell>("chosen").UpdateCountText("12/40");
    card.Get<CollectionSubTypeTabCell>("chosen").UpdateHighlightStatus(true);
    card.Get<DropdownController>("sorting").ToggleDropdown(true, false);
}

void ShowNumpad(Object& parent, const SampleTexts&) {
    const Showcase card(parent, R"(<Use template="NumpadInput" name="bid" allowCurrencyChange="true"/>)");
    auto& bid = card.Get<NumpadInputController>("bid");
    bid.SetValueLabelText(Translate("Your bid"));
    bid.SetInfoText(Translate("The highest bid wins when the time is up."));
    bid.SetDefaultPrice(1248600);
}

// --- Lists of texts

class TextRow : public SectionScrollCellController<std::string> {
public:
    void UpdateCell(const std::string& text, int) override { GetObject().FindInTree<Label>(true)[0]->SetText(text); }
};

class TextPage : public HorizontalScrollCell<std::string> {
public:
    void UpdateCell(const std::string& text, int index) override {
        HorizontalScrollCell::UpdateCell(text, index);
        GetObject().FindInTree<Label>(true)[0]->SetText(text);
    }
};

class Sections : public SectionScrollPanelController<std::string> {
public:
    int NumberOfSections() override { return 1; }
    std::string HeaderTitleAtSectionIndex(int) override { return Translate("Old town"); }
};

void ShowSections(Object& parent, const SampleTexts& texts) {
    Templates& templates = parent.GetRect()->GetScreen().templates;
    templates.Register<TextRow>("TextRow");
    templates.Register<Sections>("Sections");
    templates.Define("TextRow",
                     R"(<TextRow look="card" layout="column" padding="card"><Label wraps="true"/></TextRow>)");
    templates.Define("Sections", R"(
        <Sections cellTemplate="TextRow" headerType="Sticky" height="330" clips="true">
            <ListHeaderController name="listHeaderController" listContent="contentContainer">
                <Scroll><Column name="contentContainer" gap="medium" padding="listEdge 0"/></Scroll>
                <Object name="headerContainer" touchThrough="true"/>
            </ListHeaderController>
        </Sections>)");
    auto& list = *templates.Create("Sections", parent)->Find<Sections>();
    list.ReloadCells({texts.street, texts.company, texts.message});
    list.listHeaderController->AddSeparator(2);
    list.listHeaderController->AddHeader(ListHeaderController::kLast, texts.person, Translate("1 room"),
                                         ListHeader::HeaderType::Static);
    list.AddCell(texts.street, false, false);
}

void ShowPages(Object& parent, const SampleTexts& texts) {
    using Pages = BaseScrollPanelController<std::string>;
    Templates& templates = parent.GetRect()->GetScreen().templates;
    templates.Register<TextPage>("TextPage");
    templates.Register<Pages>("Pages");
    templates.Define("TextPage", R"(
        <TextPage>
            <Column name="containerTransform" look="card" padding="24" align="centre middle" gap="medium">
                <Image picture="🏡" width="72" height="72"/>
                <Label style="heading" wraps="true" align="centre"/>
                <Use template="PageCover" name="disableCoverPanel"/>
            </Column>
            <Use template="PageArrowLeft" name="LHSIndicator"/>
            <Use template="PageArrowRight" name="RHSIndicator"/>
        </TextPage>)");
    templates.Define("Pages", R"(
        <Pages cellTemplate="TextPage" height="250">
            <PageViewScript name="pager"><Row name="contentContainer" gap="16" padding="48 48 8 30"/><UIPageControl bottom="8"/></PageViewScript>
        </Pages>)");
    Object& pages = *templates.Create("Pages", parent);
    pages.Find<Pages>()->ReloadCells({texts.street, texts.company, texts.person, texts.message});
    pages.GetRect()->Rebuild();
    pages.FindInTree<PageViewScript>()[0]->ScrollToPage(2, false);
}

void ShowListEnds(Object& parent, const SampleTexts&) {
    using State = LoadMoreCell::LoadMoreState;
    const Showcase card(parent,
                        R"(<Use template="LoadMoreCell" name="loading"/><Use template="LoadMoreCell" name="end"/>
                                   <Use template="LoadMoreCell" name="failed"/>)");
    card.Get<LoadMoreCell>("loading").SetState(State::Loading);
    card.Get<LoadMoreCell>("end").SetState(State::NoMoreToLoad);
    card.Get<LoadMoreCell>("failed").SetState(State::Failed);
}

}  // namespace

void AddWidgetSamples(Samples& samples) {
    samples.Add("Widgets indicators", ShowIndicators);
    samples.Add("Widgets controls", ShowControls);
    samples.Add("Widgets tabs", ShowTabs);
    samples.Add("Widgets numpad", ShowNumpad);
    samples.Add("Widgets sections", ShowSections);
    samples.Add("Widgets pages", ShowPages);
    samples.Add("Widgets list ends", ShowListEnds);
}

}  // namespace client
