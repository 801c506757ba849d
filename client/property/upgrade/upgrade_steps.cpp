// What scripts can ask about the designs of the player's rooms.
#include "client/app/script/script.h"
#include "client/frame/rules.h"
#include "client/map/hud/main_scene_ui_controller.h"
#include "client/net/current.h"
#include "model/division/division.h"

namespace client {

void AddUpgradeSteps(ScriptSteps& steps) {
    steps.AddCondition("a room with DESIGN at step COUNT", [](ScriptedPlayer&, const Words& words) {
        return CurrentPlayer() && std::ranges::any_of(Rules().CurrentUserDivisions(), [&](const auto& room) {
                   return room->buildingDesignId.str() == words[0] && room->divisionSubLevel == words.Number(1);
               });
    });
    // No button leads there.
    steps.Add("open the design chooser", [](ScriptedPlayer& player, const Words&) {
        if (!CurrentPlayer() || Rules().CurrentUserDivisions().empty()) player.Fail("the player has no room");
        MainSceneUIController::instance->OpenDivisionPanel(Rules().CurrentUserDivisions().front());
    });
}

}  // namespace client
