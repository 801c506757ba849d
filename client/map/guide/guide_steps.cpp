// What other parts of the game say through the guides, for scripts.
#include "client/app/script/script.h"
#include "client/map/guide/main_scene_guide_manager.h"
#include "client/map/guide/tip_notification_controller.h"
#include "client/map/hud/main_scene_ui_controller.h"

namespace client {

namespace {

using Player = ScriptedPlayer;

MainSceneUIController& Hud(Player& player) {
    if (!MainSceneUIController::instance) player.Fail("the map is not shown");
    return *MainSceneUIController::instance;
}

}  // namespace

void AddGuideSteps(ScriptSteps& steps) {
    steps.Add("get the tip TEXT", [](Player& player, const Words& words) {
        Hud(player).tipNotificationController->ShowNotification({words.Text(0), TipNotificationType::General});
    });
    steps.Add("get the guide message TEXT for SECONDS", [](Player& player, const Words& words) {
        Hud(player).CreateGuideMessage(words.Text(0), static_cast<int>(words.Number(1)), true);
    });
    steps.Add("get the guide TYPE", [](Player& player, const Words& words) {
        const auto guides = MainSceneGuideManager::instance;
        GuideType guide{};
        if (!guides || !ParseText(words[0], guide) || !guides->GuideToStep(guide))
            player.Fail("it has no step in sight");
    });
    steps.AddCondition("the guide TYPE", [](Player& player, const Words& words) {
        GuideType guide{};
        if (!ParseText(words[0], guide)) player.Fail("there is no such guide");
        return MainSceneGuideManager::instance && MainSceneGuideManager::instance->currentGuideType == guide;
    });
    steps.AddCondition("a guide", [](Player&, const Words&) {
        return MainSceneGuideManager::instance && MainSceneGuideManager::instance->currentGuideType != GuideType::None;
    });
    steps.AddCondition("halted guides", [](Player&, const Words&) {
        return MainSceneGuideManager::instance && MainSceneGuideManager::instance->IsHalted();
    });
}

}  // namespace client
