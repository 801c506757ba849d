#include "client/frame/alerts/alert_canvas.h"
#include "client/frame/alerts/alert_elements.h"
#include "client/frame/alerts/game_alerts.h"
#include "client/frame/colour_tables.h"
#include "client/frame/feature_manager.h"
#include "client/frame/layout/fit_height.h"
#include "client/frame/layout/layout_helpers.h"
#include "client/frame/menu_panel.h"
#include "client/frame/module.h"
#include "client/frame/text/countdown.h"

using namespace engine;

namespace client {

void AddAlertSamples(Samples& samples);
void AddFrameSamples(Samples& samples);

namespace {

void RegisterComponents(Templates& templates) {
    templates.Register<AlertCanvas>("AlertCanvas");
    templates.Register<ButtonImageAlertActionElement>("ButtonImageAlertActionElement");
    templates.Register<CollapsibleTextAlertElement>("CollapsibleTextAlertElement");
    templates.Register<ColourBox>("ColourBox");
    templates.Register<CopyLinkAlertElement>("CopyLinkAlertElement");
    templates.Register<FullScreenUpdateIndicatorAlert>("FullScreenUpdateIndicatorAlert");
    templates.Register<GenericAlertActionElement>("GenericAlertActionElement");
    templates.Register<MenuPanelContainer>("MenuPanelContainer");
    templates.Register<MenuPanelNavButton>("MenuPanelNavButton");
    templates.Register<RedeemAlertActionElement>("RedeemAlertActionElement");
    templates.Register<TextAlertElement>("TextAlertElement");
    templates.Register<ZVAlertPanel>("ZVAlertPanel");
    templates.Attach<CanvasResolutionSetting>("CanvasResolutionSetting");
    templates.Attach<DateTimeCountdown>("DateTimeCountdown");
    templates.Attach<DynamicHeight>("DynamicHeight");
    templates.Attach<FitHeight>("FitHeight");
    templates.Attach<GridCellResizer>("GridCellResizer");
    templates.Attach<GridLayoutAligner>("GridLayoutAligner");
    templates.Attach<GridLayoutCellSizeController>("GridLayoutCellSizeController");
    templates.Attach<InvertedSafeArea>("InvertedSafeArea");
    templates.Attach<MenuPanelHandler>("MenuPanelHandler");
    templates.Attach<PercentagePadding>("PercentagePadding");
    templates.Attach<RarityUIController>("RarityUIController");
    templates.Attach<ReferenceInset>("ReferenceInset");
    templates.Attach<ReferencePadding>("ReferencePadding");
    templates.Attach<ResizeToScreen>("ResizeToScreen");
    templates.Attach<SafeAreaPadding>("SafeAreaPadding");
    templates.Attach<SettingsHelper>("SettingsHelper");
    templates.Attach<SizeToAnchoredPosition>("SizeToAnchoredPosition");
    templates.Attach<SizeToObject>("SizeToObject");
    templates.Attach<SizeToReferenceRect>("SizeToReferenceRect");
    templates.Attach<ZVColorSetter>("ZVColorSetter");
}

void AddToScenes(const GameSetup& game) {
    FeatureManager::Reset(game.server);
    if (game.server.empty()) return;
    // The practice server's residents and stickers are there to be seen, unless the player's own values say otherwise.
    for (const char* name : {"show_other_player_markers", "show_collection_tab"})
        game.app.services.remoteConfig.offered.try_emplace(name, "true");
}

}  // namespace

Module FrameModule() {
    return {.components = RegisterComponents, .scenes = AddToScenes, .samples = {AddAlertSamples, AddFrameSamples}};
}

}  // namespace client
