#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/module.h"
#include "client/map/drops/droppings.h"
#include "client/map/hud/main_scene_ui_controller.h"
#include "client/map/main_scene_controller.h"
#include "client/map/reveals/blueprint_reveal.h"
#include "client/map/reveals/item_model.h"
#include "client/map/reveals/open_box_controller.h"

using namespace engine;

namespace client {

void AddRevealSamples(Samples& samples);

namespace {

// After whatever else celebrates: words would mix, since each of these lets a little of what lies behind shine through.
Routine ShowInTurn(std::string templateName, std::function<void(OpenBoxController&)> fill) {
    Object& layer = *GameSceneController::CurrentUIController().GetAlertContainer();
    while (!layer.FindInTree<OpenBoxController>().empty() || AlertController::Instance().IsAlertShown())
        co_await NextFrame();
    fill(*App::Current().templates.Create(templateName, layer)->Find<OpenBoxController>());
}

class FirstFinds : public Component {
public:
    void OnStart() override {
        Droppings::instance->NewItemCollected.Connect(*this, [](const game::ZVItemDesign& design) {
            MainSceneController::instance->ShowNewItemCollectedAni(design);
        });
    }
};

void RegisterComponents(Templates& templates) {
    templates.Register<BlueprintUnlockAniController>("BlueprintUnlockAniController");
    templates.Register<ItemToken>("ItemToken");
    templates.Register<OpenBoxController>("OpenBoxController");
}

void AddToScenes(const GameSetup& game) {
    game.app.scenes.Add("MainScene", [](Scene& scene) { scene.world.AddChild("reveals").Add<FirstFinds>(); });
}

}  // namespace

void MainSceneController::ShowOpenGiftBoxAnimation(const base::List<game::CostRewardItem>& items,
                                                   const base::List<base::Text>& unlockedIds) {
    Run(ShowInTurn("OpenGiftBox", [=](OpenBoxController& box) { box.InitGiftBox(items, unlockedIds); }));
}

void MainSceneController::ShowNewItemCollectedAni(const game::ZVItemDesign& design) {
    Run(ShowInTurn("NewItemCollected",
                   [design = base::Clone(design)](OpenBoxController& box) { box.InitNewItemCollectedData(*design); }));
}

Module RevealsModule() {
    return {.components = RegisterComponents, .scenes = AddToScenes, .samples = {AddRevealSamples}};
}

}  // namespace client
