#include "client/avatar/fitting/texture_to_png_helper.h"
#include "client/avatar/onboarding/onboarding_menu_panel.h"
#include "client/avatar/onboarding/race_select_controller.h"
#include "client/avatar/stores/dressing_stores.h"
#include "client/avatar/story/create_player_scene_controller.h"
#include "client/frame/module.h"

using namespace engine;

namespace client {

void AddAvatarSamples(Samples& samples);
void AddAvatarSteps(ScriptSteps& steps);

namespace {

void RegisterComponents(Templates& templates) {
    templates.Register<ClothingStorePanel>("ClothingStorePanel");
    templates.Register<CosmeticColorCellController>("CosmeticColorCellController");
    templates.Register<CosmeticColorPanelController>("CosmeticColorPanelController");
    templates.Register<CosmeticPanelTapController>("CosmeticPanelTapController");
    templates.Register<CosmeticScrollCellController>("CosmeticScrollCellController");
    templates.Register<CosmeticScrollPanelController>("CosmeticScrollPanelController");
    templates.Register<CosmeticStoreScrollPanelController>("CosmeticStoreScrollPanelController");
    templates.Register<CreatePlayerSceneController>("CreatePlayerSceneController");
    templates.Register<CustomiseCharacterMenuPanel>("CustomiseCharacterMenuPanel");
    templates.Register<CustomiseCharacterPanel>("CustomiseCharacterPanel");
    templates.Register<FaceSliderController>("FaceSliderController");
    templates.Register<FaceSliderWidget>("FaceSliderWidget");
    templates.Register<FittingStage>("FittingStage");
    templates.Register<GenderSelectController>("GenderSelectController");
    templates.Register<HairScrollPanelController>("HairScrollPanelController");
    templates.Register<NameSelectController>("NameSelectController");
    templates.Register<OnboardingCustomiseCharacterPanel>("OnboardingCustomiseCharacterPanel");
    templates.Register<OnboardingMenuPanel>("OnboardingMenuPanel");
    templates.Register<OutfitCellController>("OutfitCellController");
    templates.Register<OutfitPanelTabController>("OutfitPanelTabController");
    templates.Register<OutfitScrollPanelController>("OutfitScrollPanelController");
    templates.Register<RaceSelectController>("RaceSelectController");
    templates.Register<StoryboardController>("StoryboardController");
    templates.Attach<CustomiseStoreTabCameraHelper>("CustomiseStoreTabCameraHelper");
    templates.Attach<GenderButton>("GenderButton");
    templates.Attach<OnBoardingTakePhotoController>("OnBoardingTakePhotoController");
}

void AddToScenes(const GameSetup& game) {
    game.app.scenes.Add("MainScene", [](Scene& scene) {
        scene.world.AddChild("portrait booth").Add<PortraitBooth>();
        scene.world.Add<OnboardingUsher>();
    });
    game.app.scenes.Add("CreateCharacterScene", [](Scene& scene) {
        Object& pages = *App::Current().templates.Create("CreateCharacterScene", scene.screen);
        pages.Find<CreatePlayerSceneController>()->UseWorld(scene.world);
    });
}

}  // namespace

Module AvatarModule() {
    return {.components = RegisterComponents,
            .scenes = AddToScenes,
            .samples = {AddAvatarSamples},
            .steps = {AddAvatarSteps}};
}

}  // namespace client
