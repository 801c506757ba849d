#include "client/frame/lists/list_header.h"
#include "client/frame/lists/load_more_cell.h"
#include "client/frame/module.h"
#include "client/frame/widgets/bars.h"
#include "client/frame/widgets/buttons.h"
#include "client/frame/widgets/collapsible_panel.h"
#include "client/frame/widgets/corner_box.h"
#include "client/frame/widgets/dropdown_controller.h"
#include "client/frame/widgets/generic_button.h"
#include "client/frame/widgets/live_view.h"
#include "client/frame/widgets/notification_badge.h"
#include "client/frame/widgets/numpad.h"
#include "client/frame/widgets/pages.h"
#include "client/frame/widgets/sprite_toggle.h"
#include "client/frame/widgets/stars.h"
#include "client/frame/widgets/stepper_bar.h"
#include "client/frame/widgets/sunburst.h"
#include "client/frame/widgets/swipe_mask.h"
#include "client/frame/widgets/switch.h"
#include "client/frame/widgets/tabs.h"
#include "client/frame/widgets/tag_cells.h"
#include "client/frame/widgets/text_helpers.h"
#include "client/frame/widgets/touch_canvas_controller.h"
#include "client/frame/widgets/updating_indicator.h"

using namespace engine;

namespace client {

void AddWidgetSamples(Samples& samples);

namespace {

void RegisterComponents(Templates& templates) {
    templates.Register<BarFill>("BarFill");
    templates.Register<BaseTabPanelController>("BaseTabPanelController");
    templates.Register<CollapsiblePanel>("CollapsiblePanel");
    templates.Register<CollectionSubTypeTabCell>("CollectionSubTypeTabCell");
    templates.Register<CornerBox>("CornerBox");
    templates.Register<DropdownController>("DropdownController");
    templates.Register<EventButton>("EventButton");
    templates.Register<GenericButton>("GenericButton");
    templates.Register<GenericPopulator>("GenericPopulator");
    templates.Register<ListHeader>("ListHeader");
    templates.Register<ListHeaderController>("ListHeaderController");
    templates.Register<LiveView>("LiveView");
    templates.Register<LoadMoreCell>("LoadMoreCell");
    templates.Register<MultiGraphicButton>("MultiGraphicButton");
    templates.Register<NotificationBadge>("NotificationBadge");
    templates.Register<NumpadButton>("NumpadButton");
    templates.Register<NumpadControl>("NumpadControl");
    templates.Register<NumpadInputController>("NumpadInputController");
    templates.Register<PageViewScript>("PageViewScript");
    templates.Register<ProgressRing>("ProgressRing");
    templates.Register<ShadowText>("ShadowText");
    templates.Register<SpriteToggleGroup>("SpriteToggleGroup");
    templates.Register<StackedBar>("StackedBar");
    templates.Register<StarPopulator>("StarPopulator");
    templates.Register<StepperBar>("StepperBar");
    templates.Register<Sunburst>("Sunburst");
    templates.Register<SwipeMask>("SwipeMask");
    templates.Register<Switch>("Switch");
    templates.Register<TabFilter>("TabFilter");
    templates.Register<TabSelectionHighlight>("TabSelectionHighlight");
    templates.Register<TabSelectionHighlightFitSize>("TabSelectionHighlightFitSize");
    templates.Register<TagCell>("TagCell");
    templates.Register<TagCellController>("TagCellController");
    templates.Register<TextLimiter>("TextLimiter");
    templates.Register<TouchCanvasController>("TouchCanvasController");
    templates.Register<UIPageControl>("UIPageControl");
    templates.Register<UIStar>("UIStar");
    templates.Register<UpdatingIndicator>("UpdatingIndicator");
    templates.Attach<EventButtonHandler>("EventButtonHandler");
    templates.Attach<SpriteToggle>("SpriteToggle");
    templates.Attach<TextLimit>("TextLimit");
}

}  // namespace

Module WidgetsModule() { return {.components = RegisterComponents, .samples = {AddWidgetSamples}}; }

}  // namespace client
