#include "client/frame/module.h"
#include "client/map/main_scene_controller.h"
#include "client/map/map_messages.h"
#include "client/map/others/caster_view.h"
#include "client/map/others/character_interact_panel.h"
#include "client/map/others/float_out_text.h"
#include "client/map/others/name_layer.h"
#include "client/map/others/other_players.h"
#include "client/map/others/verify_manager.h"

using namespace engine;

namespace client {

void AddOthersSamples(Samples& samples);
void AddOthersSteps(ScriptSteps& steps);

namespace {

// Makes a hidden map for each place that the server wants to have measured.
class SceneVerification : public Component {
public:
    void OnCreate() override {
        MainSceneController::instance->GetObject().Find<MapMessages>()->VerifyPlace.Connect(
            *this, [this](const auto& message) { VerifyManager::Make(GetObject()).VerifyPlaceId(message); });
    }
};

void RegisterComponents(Templates& templates) {
    templates.Register<CasterView>("CasterView");
    templates.Register<FloatOutText>("FloatOutText");
    templates.Register<CharacterInteractPanelController>("CharacterInteractPanelController");
    templates.Register<MiniUIPanelScrollPanelController>("MiniUIPanelScrollPanelController");
    templates.Register<MiniUIPanelUsableItemCellController>("MiniUIPanelUsableItemCellController");
    templates.Register<NameLayer>("NameLayer");
    templates.Register<NameTag>("NameTag");
}

void AddToScenes(const GameSetup& game) {
    game.app.scenes.Add("MainScene", [](Scene& scene) {
        scene.world.AddChild("otherPlayerRoot").Add<OtherPlayers>();
        scene.world.AddChild("verification").Add<SceneVerification>();
    });
}

}  // namespace

Module OthersModule() {
    return {.components = RegisterComponents,
            .scenes = AddToScenes,
            .samples = {AddOthersSamples},
            .steps = {AddOthersSteps}};
}

}  // namespace client
