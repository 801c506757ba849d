// The scene "MiniDravik". It asks the server for a match, lays the rules' board out on the table, and replays what the
// rules say, one action after the other.
#pragma once

#include "client/minigames/board/board_scene.h"
#include "client/minigames/board/mini_dravik_ui_controller.h"
#include "client/net/handlers.h"

namespace client {

class MiniDravikSceneController : public engine::Component, public SceneControllerInterface {
public:
    using Cell = engine::Handle<MiniDravikPropertyCellController>;
    using Action = MiniDravikVisualAction;

    inline static engine::Handle<MiniDravikSceneController> instance;  // empty outside the scene

    engine::Handle<engine::Object> middleRenderer, currentObj;
    engine::Handle<engine::Image> buildingImage;
    engine::Handle<engine::Label> diceText;
    BlockMaterial blueMaterial, redMaterial;
    engine::Handle<MiniDravikDiceController> diceObj;
    engine::Handle<MiniDravikLogScrollPanelController> miniDravikLogScrollPanelController;
    std::vector<Cell> gridCellControllers, specialGridCellControllers;  // ordinary cells and corners
    std::vector<Cell> allGridCells;                                     // both, in the order of the board
    Cell currentController;
    engine::Handle<MiniDravikPlayerInfoController> player1Info, player2Info;
    engine::Handle<engine::Object> player1Container, player2Container;
    std::shared_ptr<MiniDravikStateMaster> master;  // null until the match has been found

    void MatchPlayer();
    void MiniDravikCellTrigger(MiniDravikPropertyCellController& cell) { ShowInfo(cell); }
    void WalkingToEnd();  // once round the board, again and again

    engine::Object* GetUICanvas() override { return nullptr; }
    void ReloadGame() override;
    engine::Camera* GetCamera(CameraType) override { return scene_->camera.Get(); }

    void OnCreate() override;
    void OnStart() override;

private:
    using Player = MiniDravikPlayer;

    void MatchFound(const game::Ref<game::PlayBoardGameResponse>& match);
    static bool IsWhole(const game::PlayBoardGameResponse& match);
    void SetUpMappingFromBoardToScene();
    void ShowOwner(MiniDravikPropertyCellController& cell);
    void SetUpPlayerLooks();
    void ShowInfo(MiniDravikPropertyCellController& cell);
    void ShowDice(MiniDravikPlayerInfoController& panel);
    void Put(engine::Object& figure, engine::Vec3 place);
    void Hop(engine::Object& figure, engine::Vec3 to);

    bool IsCurrentPlayer(const Player& player) const;
    engine::Object& GetPlayer(const Player& player) const;
    MiniDravikPlayerInfoController& GetPlayerInfo(const Player& player) const;
    MiniDravikPlayerInfoController& GetOtherPlayerInfo(const Player& player) const;

    engine::Routine GameCycle();
    engine::Routine LoadSprites();
    engine::Routine ReviewGridBonus();
    engine::Routine RunSteps();
    engine::Routine RunRoundActions();
    engine::Routine ExecuteActions(Action action);
    engine::Routine RollDiceAction(Action action);
    engine::Routine MoveAction(Action action);
    engine::Routine UpgradeAction(Action action);
    engine::Routine PayRentAction(Action action);
    void ResultAction(const Action& action);

    engine::Handle<BoardScene> scene_;
    Cell _walkingToCell;
    RecordHandler<game::PlayBoardGameResponse> currentDownloadHandler;
};

}  // namespace client
