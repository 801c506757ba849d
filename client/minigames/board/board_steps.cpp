// What scripts can ask of the board game.
#include "client/app/script/script.h"
#include "client/minigames/board/mini_dravik_scene_controller.h"

namespace client {

using Player = ScriptedPlayer;

void AddBoardSteps(ScriptSteps& steps) {
    steps.Add("begin at the board from now on", [](Player& player, const Words&) {
        engine::Settings& settings = player.GetGame().settings;
        settings.SetInt("isMiniDravik", 1);
        settings.Save();
    });
    steps.AddCondition("the die showing its roll", [](Player& player, const Words&) {
        const auto board = MiniDravikSceneController::instance;
        return board && std::to_string(board->diceObj->TopFace()) == player.TextOf("diceText");
    });
}

}  // namespace client
