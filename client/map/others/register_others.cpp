#include "client/map/others/register_others.h"

#include "client/map/main_scene_controller.h"
#include "client/map/map_messages.h"
#include "client/map/others/caster_view.h"
#include "client/map/others/float_out_text.h"
#include "client/map/others/name_layer.h"
#include "client/map/others/other_players.h"
#include "client/map/others/verify_manager.h"

namespace client {

using namespace engine;

namespace {

// Makes a hidden map for each place that the server wants to have measured.
class SceneVerification : public Component {
public:
    void OnCreate() override {
        MainSceneController::instance->GetObject().Find<MapMessages>()->VerifyPlace.Connect(
            *this, [this](const auto& message) { VerifyManager::Make(GetObject()).VerifyPlaceId(message); });
    }
};

}  // namespace

void RegisterOthers(Templates& templates) {
    templates.Register<CasterView>("CasterView");
    templates.Register<FloatOutText>("FloatOutText");
    templates.Register<NameLayer>("NameLayer");
    templates.Register<NameTag>("NameTag");
}

void AddOthersToMapScene(Scenes& scenes) {
    scenes.Add("MainScene", [](Scene& scene) {
        scene.world.AddChild("otherPlayerRoot").Add<OtherPlayers>();
        scene.world.AddChild("verification").Add<SceneVerification>();
    });
}

}  // namespace client
