#include "client/cells/rewards/gift_box.h"
#include "client/frame/module.h"
#include "client/map/hud/ad_boost_panel.h"
#include "client/map/hud/blur_leaderboard_behaviour.h"
#include "client/map/hud/camera_position_tracker.h"
#include "client/map/hud/character_pivox_helper.h"
#include "client/map/hud/gives_way.h"
#include "client/map/hud/level_up_alerts.h"
#include "client/map/hud/level_up_presenter.h"
#include "client/map/hud/main_scene_ui_controller.h"
#include "client/map/hud/player_portrait.h"
#include "client/map/hud/resource_panel.h"
#include "client/map/hud/tablet_overlay.h"
#include "client/map/hud/user_info_bar.h"

using namespace engine;

namespace client {

void AddHudSamples(Samples& samples);

namespace {

void RegisterComponents(Templates& templates) {
    templates.Register<AdBoostPanel>("AdBoostPanel");
    templates.Register<BlurLeaderboardBehaviour>("BlurLeaderboardBehaviour");
    templates.Register<CharacterPivoxHelper>("CharacterPivoxHelper");
    templates.Register<DroneInfoBar>("DroneInfoBar");
    templates.Register<FullScreenLvlUpController>("FullScreenLvlUpController");
    templates.Register<GainItemUpPopupController>("GainItemUpPopupController");
    templates.Register<LevelUpPanelController>("LevelUpPanelController");
    templates.Register<MainCameraPositionTracker>("MainCameraPositionTracker");
    templates.Register<MainSceneUIController>("MainSceneUIController");
    templates.Register<PlayerPortrait>("PlayerPortrait");
    templates.Register<ResourcePanel>("ResourcePanel");
    templates.Register<ResourcePanelCell>("ResourcePanelCell");
    templates.Register<TabletOverlayUI>("TabletOverlayUI");
    templates.Register<UserInfoBar>("UserInfoBar");
    templates.Attach<GivesWayToMoney>("GivesWayToMoney");
    templates.Attach<LevelUpPresenter>("LevelUpPresenter");
}

void AddToScenes(const GameSetup& game) {
    // After the scene's own parts, in front of which it lies.
    game.app.scenes.Add("MainScene", [](Scene& scene) {
        auto& hud = *App::Current().templates.Create("MainSceneUI", scene.screen)->Find<MainSceneUIController>();
        GiftBoxUIController::rewardsReleased.Connect(hud, [&hud](const Rect& box, const game::CostRewardObject& gift) {
            hud.StartFlyingResourceAnimation(box, gift);
        });
    });
}

}  // namespace

Module HudModule() { return {.components = RegisterComponents, .scenes = AddToScenes, .samples = {AddHudSamples}}; }

}  // namespace client
