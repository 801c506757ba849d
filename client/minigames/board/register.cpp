#include "client/frame/module.h"
#include "client/minigames/board/mini_dravik_scene_controller.h"

using namespace engine;

namespace client {

void AddBoardSamples(Samples& samples);
void AddBoardSteps(ScriptSteps& steps);

namespace {

void RegisterComponents(Templates& templates) {
    templates.Register<MiniDravikLogCellController>("MiniDravikLogCellController");
    templates.Register<MiniDravikLogScrollPanelController>("MiniDravikLogScrollPanelController");
    templates.Register<MiniDravikPlayerInfoController>("MiniDravikPlayerInfoController");
    templates.Register<MiniDravikUIController>("MiniDravikUIController");
    templates.Attach<MiniDravikRoundAniController>("MiniDravikRoundAniController");
}

void AddToScenes(const GameSetup& game) {
    game.app.scenes.Add("MiniDravik", [](Scene& scene) {
        scene.world.Add<BoardScene>();
        App::Current().templates.Create("MiniDravik", scene.screen);
        scene.world.Add<MiniDravikSceneController>();
    });
}

}  // namespace

Module BoardModule() {
    return {.components = RegisterComponents,
            .scenes = AddToScenes,
            .samples = {AddBoardSamples},
            .steps = {AddBoardSteps}};
}

}  // namespace client
