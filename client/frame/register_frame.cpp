#include "client/frame/register_frame.h"

#include "client/frame/alert_canvas.h"
#include "client/frame/alert_elements.h"
#include "client/frame/colour_tables.h"
#include "client/frame/effects/register_effects.h"
#include "client/frame/feature_manager.h"
#include "client/frame/diagnostics.h"
#include "client/frame/fit_height.h"
#include "client/frame/game_alerts.h"
#include "client/frame/layout_helpers.h"
#include "client/frame/loading_scene.h"
#include "client/frame/menu_panel.h"
#include "client/frame/text/countdown.h"
#include "client/frame/thread_helper.h"

namespace client {

void RegisterFrame(engine::Templates& templates) {
    templates.Register<MenuPanelContainer>("MenuPanelContainer");
    templates.Attach<MenuPanelHandler>("MenuPanelHandler");
    templates.Register<MenuPanelNavButton>("MenuPanelNavButton");

    templates.Register<AlertCanvas>("AlertCanvas");
    templates.Register<ZVAlertPanel>("ZVAlertPanel");
    templates.Register<FullScreenUpdateIndicatorAlert>("FullScreenUpdateIndicatorAlert");
    templates.Register<TextAlertElement>("TextAlertElement");
    templates.Register<CopyLinkAlertElement>("CopyLinkAlertElement");
    templates.Register<GenericAlertActionElement>("GenericAlertActionElement");
    templates.Register<RedeemAlertActionElement>("RedeemAlertActionElement");
    templates.Register<CollapsibleTextAlertElement>("CollapsibleTextAlertElement");
    templates.Register<ButtonImageAlertActionElement>("ButtonImageAlertActionElement");
    templates.Register<RewardAlertPanel>("RewardAlertPanel");
    templates.Attach<FitHeight>("FitHeight");
    templates.Attach<SettingsHelper>("SettingsHelper");
    templates.Attach<DateTimeCountdown>("DateTimeCountdown");
    RegisterEffects(templates);

    templates.Register<LoadingSceneController>("LoadingSceneController");
    templates.Register<LoadingSceneUIController>("LoadingSceneUIController");
    templates.Register<LoadingPanelController>("LoadingPanelController");
    templates.Register<EULAPageController>("EULAPageController");
    templates.Attach<LoadingBackground>("LoadingBackground");
    templates.Register<LoadingTips>("LoadingTips");

    templates.Register<ColourBox>("ColourBox");
    templates.Attach<ZVColorSetter>("ZVColorSetter");
    templates.Attach<RarityUIController>("RarityUIController");
    RegisterLayoutHelpers(templates);
    RegisterDiagnostics(templates);
}

void AddLoadingScene(engine::Scenes& scenes) {
    scenes.Add("LoadingScene", [](engine::Scene& scene) {
        scene.world.AddChild("threads").Add<ThreadHelper>();
        engine::App::Current().templates.Create("LoadingScene", scene.screen);
        engine::App::Current().templates.Create("ExceptionDebugger", scene.screen);
    });
}

}  // namespace client
