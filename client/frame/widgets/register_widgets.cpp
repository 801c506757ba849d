#include "client/frame/widgets/register_widgets.h"

#include "client/frame/lists/list_header.h"
#include "client/frame/lists/load_more_cell.h"
#include "client/frame/widgets/bars.h"
#include "client/frame/widgets/buttons.h"
#include "client/frame/widgets/collapsible_panel.h"
#include "client/frame/widgets/generic_button.h"
#include "client/frame/widgets/notification_badge.h"
#include "client/frame/widgets/stars.h"
#include "client/frame/widgets/swipe_mask.h"
#include "client/frame/widgets/tag_cells.h"
#include "client/frame/widgets/touch_canvas_controller.h"

namespace client {

void RegisterGameWidgets(engine::Templates& templates) {
    templates.Register<ListHeader>("ListHeader");
    templates.Register<ListHeaderController>("ListHeaderController");
    templates.Register<LoadMoreCell>("LoadMoreCell");

    templates.Register<BarFill>("BarFill");
    templates.Register<CollapsiblePanel>("CollapsiblePanel");
    templates.Register<EventButton>("EventButton");
    templates.Attach<EventButtonHandler>("EventButtonHandler");
    templates.Register<GenericButton>("GenericButton");
    templates.Register<GenericPopulator>("GenericPopulator");
    templates.Register<MultiGraphicButton>("MultiGraphicButton");
    templates.Register<NotificationBadge>("NotificationBadge");
    templates.Register<ProgressRing>("ProgressRing");
    templates.Attach<SpriteToggle>("SpriteToggle");
    templates.Register<SpriteToggleGroup>("SpriteToggleGroup");
    templates.Register<StackedBar>("StackedBar");
    templates.Register<StarPopulator>("StarPopulator");
    templates.Register<SwipeMask>("SwipeMask");
    templates.Register<TagCell>("TagCell");
    templates.Register<TagCellController>("TagCellController");
    templates.Register<TouchCanvasController>("TouchCanvasController");
    templates.Register<UIStar>("UIStar");
    templates.Register<UpdatingIndicator>("UpdatingIndicator");
}

}  // namespace client
