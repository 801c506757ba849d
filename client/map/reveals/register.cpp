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

template <class T> T& Overlay(const std::string& templateName) {
    Object& layer = *GameSceneController::CurrentUIController().GetAlertContainer();
    return *App::Current().templates.Create(templateName, layer)->Find<T>();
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
    Overlay<OpenBoxController>("OpenGiftBox").InitGiftBox(items, unlockedIds);
}

void MainSceneController::ShowNewItemCollectedAni(const game::ZVItemDesign& design) {
    Overlay<OpenBoxController>("NewItemCollected").InitNewItemCollectedData(design);
}

Module RevealsModule() {
    return {.components = RegisterComponents, .scenes = AddToScenes, .samples = {AddRevealSamples}};
}

}  // namespace client
