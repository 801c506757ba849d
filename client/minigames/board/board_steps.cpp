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
    // Decides the match, whatever the dice say: at the latest, the richer one wins after the last turn.
    steps.Add("share the match's cash OWN to OTHERS", [](Player& player, const Words& words) {
        player.WaitUntil("the match", [] {
            return MiniDravikSceneController::instance && MiniDravikSceneController::instance->master;
        });
        MiniDravikSceneController& board = *MiniDravikSceneController::instance;
        board.master->firstPlayer->cash = static_cast<int64_t>(words.Number(0));
        board.master->secondPlayer->cash = static_cast<int64_t>(words.Number(1));
        board.player1Info->SetCashTo(board.master->firstPlayer->cash);
        board.player2Info->SetCashTo(board.master->secondPlayer->cash);
    });
    steps.AddCondition("the die showing its roll", [](Player& player, const Words&) {
        const auto board = MiniDravikSceneController::instance;
        return board && std::to_string(board->diceObj->TopFace()) == player.TextOf("diceText");
    });
}

}  // namespace client
