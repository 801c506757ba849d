#include "client/frame/open_panel.h"

using namespace engine;

namespace client {

void RejectPanel(Object& panel) {
    panel.GetWorld().logError(panel.name + " is of another class, or takes another record, than its opener expects");
    panel.Find<MenuPanel>()->DestroyMenu();
}

void UIControllerInterface::OpenMenuPanel(const std::string& templateName, std::function<void(Object*)> action) {
    if (MenuPanelController::AllowMenuPanelOpening && !App::Current().templates.Has(templateName))
        return App::Current().world.logError("there is no panel named " + templateName);
    Object* panel = MenuPanelController::OpenMenuPanel(templateName, *GetMenuPanelContainer());
    if (panel && action) action(panel);
}

}  // namespace client
