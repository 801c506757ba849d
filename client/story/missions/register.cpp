#include "client/frame/module.h"
#include "client/map/guide/main_scene_guide_manager.h"
#include "client/map/hud/main_scene_ui_controller.h"
#include "client/story/missions/choice_list.h"
#include "client/story/missions/mission_tip.h"

using namespace engine;

namespace client {

void AddMissionSamples(Samples& samples);

namespace {

void RegisterComponents(Templates& templates) {
    templates.Register<ChoiceButton>("ChoiceButton");
    templates.Register<NPCDialogueButtonAreaController>("NPCDialogueButtonAreaController");
    templates.Register<NPCDialogueInteractButtonCellController>("NPCDialogueInteractButtonCellController");
}

class MissionStage : public Component {
public:
    void OnStart() override {
        GetObject().Add<MissionManager>();
        MainSceneGuideManager::instance->dialogue = TutorialPanelController::instance->GetObject();
        MainSceneUIController::instance->arrived.Connect(*this, ShowPigPopupMissionProgress);
    }
};

void AddToScenes(const GameSetup& game) {
    game.app.scenes.Add("MainScene", [](Scene& scene) { scene.world.AddChild("missions").Add<MissionStage>(); });
}

}  // namespace

Module MissionsModule() {
    return {.components = RegisterComponents, .scenes = AddToScenes, .samples = {AddMissionSamples}};
}

}  // namespace client
