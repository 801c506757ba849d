#include "client/frame/widgets/register_widgets.h"

#include "client/frame/lists/list_header.h"
#include "client/frame/lists/load_more_cell.h"

namespace client {

void RegisterGameWidgets(engine::Templates& templates) {
    templates.Register<ListHeader>("ListHeader");
    templates.Register<ListHeaderController>("ListHeaderController");
    templates.Register<LoadMoreCell>("LoadMoreCell");
    templates.Register<UpdatingIndicator>("UpdatingIndicator");
}

}  // namespace client
