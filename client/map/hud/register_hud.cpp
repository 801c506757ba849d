#include "client/map/hud/register_hud.h"

#include "client/map/hud/camera_position_tracker.h"
#include "client/map/hud/level_up_alerts.h"
#include "client/map/hud/level_up_presenter.h"
#include "client/map/hud/main_scene_ui_controller.h"
#include "client/map/hud/player_portrait.h"
#include "client/map/hud/resource_panel.h"
#include "client/map/hud/tablet_overlay.h"
#include "client/map/hud/user_info_bar.h"

namespace client {

void RegisterHudPanels(engine::Templates& templates) {
    templates.Register<DroneInfoBar>("DroneInfoBar");
    templates.Register<FullScreenLvlUpController>("FullScreenLvlUpController");
    templates.Register<GainItemUpPopupController>("GainItemUpPopupController");
    templates.Register<LevelUpPanelController>("LevelUpPanelController");
    templates.Attach<LevelUpPresenter>("LevelUpPresenter");
    templates.Register<MainCameraPositionTracker>("MainCameraPositionTracker");
    templates.Register<MainSceneUIController>("MainSceneUIController");
    templates.Register<PlayerPortrait>("PlayerPortrait");
    templates.Register<ResourcePanel>("ResourcePanel");
    templates.Register<ResourcePanelCell>("ResourcePanelCell");
    templates.Register<Sunburst>("Sunburst");
    templates.Register<TabletOverlayUI>("TabletOverlayUI");
    templates.Register<UserInfoBar>("UserInfoBar");
}

void AddHudToMapScene(engine::Scenes& scenes) {
    scenes.Add("MainScene",
               [](engine::Scene& scene) { engine::App::Current().templates.Create("MainSceneUI", scene.screen); });
}

}  // namespace client
