// What scripts can do and ask on the map.
#include "client/app/script/script.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/menu_panel.h"
#include "client/map/hud/hud_arrival.h"
#include "client/map/main_scene_controller.h"
#include "client/map/map_scene.h"
#include "client/map/player/player_manager.h"
#include "client/net/current.h"
#include "client/net/data_controller.h"

namespace client {

namespace {

using Player = ScriptedPlayer;

MainSceneController& Controller(Player& player) {
    if (!MainSceneController::instance) player.Fail("the map is not shown");
    return *MainSceneController::instance;
}

bool CanBeTapped() {
    if (!MainSceneController::instance) return false;
    const MainScene& scene = *MainSceneController::instance->GetObject().Find<MainScene>();
    return scene.mapController->HasMapLoaded && scene.touches->isPassing && !scene.flyin->IsShown();
}

}  // namespace

void AddMapSteps(ScriptSteps& steps) {
    steps.Add("arrive on the map", [](Player& player, const Words&) {
        // A new player is asked a few things on the way.
        player.WaitUntil("the map", [&] {
            if (player.Sees("ageConfirmed")) player.Do("tap ageConfirmed\ntap acceptButton\nwait for not ageConfirmed");
            const bool isAsked = AlertController::GetFocusedAlert();  // not by one that is fading out
            if (!MainSceneController::instance && isAsked && player.Sees("\"Ok\"")) player.Do("tap \"Ok\"\nwait 1");
            if (CurrentPlayer()) HaveReadNews(player.GetGame().settings, DataController::Instance()->UtcNow());
            return CanBeTapped();
        });
        player.Frame();  // in which somebody who was away for long is greeted
        const MenuPanel* greeting = MenuPanelController::GetVisibleMenuPanel();
        if (greeting && greeting->GetObject().name.starts_with("DailyRentalSummaryPanel"))
            player.Do("tap closeSummary\nwait for not closeSummary");
    });
    steps.Add("stop the sun at HOUR", [](Player& player, const Words& words) {
        const auto share = static_cast<float>(words.Number(0) / 24);
        Controller(player).mapController->SunAndMoonController->StopAnimatingAt(share);
    });
    steps.Add("visit LAT,LNG", [](Player& player, const Words& words) {
        const Position place = ReadPosition(words[0]);
        Controller(player).RoamTo(place.latitude, place.longitude);
    });
    steps.AddCondition("the map", [](Player&, const Words&) { return CanBeTapped(); });
    steps.AddCondition("a walk", [](Player&, const Words&) {
        return PlayerManager::Instance() && PlayerManager::Instance()->IsWalking();
    });
    steps.AddCondition("the view within METRES m of LAT,LNG", [](Player& player, const Words& words) {
        const Position place = ReadPosition(words[1]);
        const engine::Vec3 there =
            Controller(player).mapController->mapService->ToScene(engine::LatLng{place.latitude, place.longitude});
        return glm::distance(PlayerManager::Instance()->CurrentPlayerPosition(), there) <= words.Number(0);
    });
}

}  // namespace client
