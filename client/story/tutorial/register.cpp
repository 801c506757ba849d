#include "client/frame/module.h"
#include "client/map/hud/main_scene_ui_controller.h"
#include "client/story/tutorial/tutorial_manager.h"

using namespace engine;

namespace client {

void AddTutorialSteps(ScriptSteps& steps);
void AddHastySteps(ScriptSteps& steps);

namespace {

class TutorialStage : public Component {
public:
    // The panel and the head-up display are there by now, and nobody has landed yet.
    void OnStart() override {
        TutorialManager::Instance()->BindMap(*TutorialPanelController::instance, *MainSceneUIController::instance);
    }
};

void AddToScenes(const GameSetup& game) {
    game.app.world.Root().AddChild("tutorial").Add<TutorialManager>();
    game.app.scenes.Add("MainScene", [](Scene& scene) { scene.world.Add<TutorialStage>(); });
}

}  // namespace

Module TutorialModule() { return {.scenes = AddToScenes, .steps = {AddTutorialSteps, AddHastySteps}}; }

}  // namespace client
