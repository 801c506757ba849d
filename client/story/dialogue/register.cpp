#include "client/frame/module.h"
#include "client/map/hud/main_scene_ui_controller.h"
#include "client/map/map_scene.h"
#include "client/story/dialogue/skip_button.h"
#include "client/story/dialogue/tutorial_panel_controller.h"
#include "client/story/dialogue/vignette.h"

using namespace engine;

namespace client {

void AddDialogueSamples(Samples& samples);

namespace {

void RegisterComponents(Templates& templates) {
    templates.Register<TutorialPanelController>("TutorialPanelController");
    templates.Register<Vignette>("Vignette");
    templates.Attach<SkipButton>("SkipButton");
}

// Puts the panel and its camera into the map scene.
class DialogueStage : public Component {
public:
    explicit DialogueStage(Object& screen) : screen_(screen) {}

    void OnCreate() override {
        AddCamera(*GetObject().Find<MainScene>());
        AddPanel(*screen_.FindInTree<MainSceneUIController>(true).front());
    }

private:
    // It stands in the city and moves with the map's origin.
    static void AddCamera(MainScene& scene) {
        Object& object = scene.FloatingSignRoot->AddChild("dialogue camera", false);
        Camera& camera = object.Add<Camera>();
        camera.layers = scene.mainCamera->layers;
        camera.nearest = 1;
        CameraGroupManager::Instance()->SetCamera(CameraGroupManager::CameraType::DialogNPC, camera, object);
        auto& lens = scene.flyin->GetObject().Add<DepthOfField>();
        lens.aperture *= MainScene::kPersonSize;
        lens.SetEnabled(false);
    }

    // In front of all but the alerts: a new level can come in the middle of a sentence.
    static void AddPanel(MainSceneUIController& hud) {
        Object& panel = *App::Current().templates.CreateAsleep("TutorialPanel", hud.GetObject());
        panel.SetParent(hud.GetObject(), hud.GetAlertContainer()->IndexInParent());
        TutorialPanelController::instance = panel.Find<TutorialPanelController>();
        // Or the arrow over a sign would point at the card's button.
        for (const char* part : {"contentContianer", "skipButton"})
            hud.coveringUI.emplace_back(*panel.FindByName(part));
    }

    Object& screen_;
};

void AddToScenes(const GameSetup& game) {
    game.app.scenes.Add("MainScene", [](Scene& scene) { scene.world.Add<DialogueStage>(scene.screen); });
}

}  // namespace

Module DialogueModule() {
    return {.components = RegisterComponents, .scenes = AddToScenes, .samples = {AddDialogueSamples}};
}

}  // namespace client
