#include "client/frame/open_panel.h"

#include "client/frame/alert_elements.h"
#include "client/frame/standard_alerts.h"
#include "client/frame/text/translate.h"

using namespace engine;

namespace client {

std::span<const std::string_view> AwaitedPanels() {
    static constexpr std::string_view kNames[] = {
        // other people
        "ConglomerateMenuPanel",
        "JoinConglomerateMenuPanel",
    };
    return kNames;
}

bool HasPanel(const std::string& templateName) { return App::Current().templates.Has(templateName); }

void ShowNotBuiltYet() {
    AlertController::ShowOptionAlert([](ZVAlertPanel& alert) {
        alert.DefaultIconType = AlertIconType::SleepingPig;
        AddDescriptionElement(alert,
                              Translate("Our builders are still working on this, so please look in again soon!"));
        AddDismissActionElement(alert, Translate("Ok"));
    });
}

void RejectPanel(Object& panel) {
    panel.GetWorld().logError(panel.name + " is of another class, or takes another record, than its opener expects");
    panel.Find<MenuPanel>()->DestroyMenu();
}

void UIControllerInterface::OpenMenuPanel(const std::string& templateName, std::function<void(Object*)> action) {
    if (MenuPanelController::AllowMenuPanelOpening && !HasPanel(templateName)) {
        if (std::ranges::count(AwaitedPanels(), templateName)) return ShowNotBuiltYet();
        return App::Current().world.logError("there is no panel named " + templateName);
    }
    Object* panel = MenuPanelController::OpenMenuPanel(templateName, *GetMenuPanelContainer());
    if (panel && action) action(panel);
}

}  // namespace client
