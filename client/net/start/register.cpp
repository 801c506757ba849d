#include "client/assets/asset_bundler_loader.h"
#include "client/frame/audio/sound_manager.h"
#include "client/frame/module.h"
#include "client/frame/thread_helper.h"
#include "client/net/data_controller.h"
#include "client/net/session.h"
#include "client/net/start/diagnostics.h"
#include "client/net/start/loading_scene.h"

using namespace engine;

namespace client {

namespace {

void RegisterComponents(Templates& templates) {
    templates.Register<DebugConsole>("DebugConsole");
    templates.Register<EULAPageController>("EULAPageController");
    templates.Register<EventSystemDebugText>("EventSystemDebugText");
    templates.Register<ExceptionDebugger>("ExceptionDebugger");
    templates.Register<ExceptionDebuggerHUD>("ExceptionDebuggerHUD");
    templates.Register<LoadingPanelController>("LoadingPanelController");
    templates.Register<LoadingPicture>("LoadingPicture");
    templates.Register<LoadingSceneController>("LoadingSceneController");
    templates.Register<LoadingSceneUIController>("LoadingSceneUIController");
    templates.Attach<DebugOnly>("DebugOnly");
    templates.Attach<Exit>("Exit");
    templates.Attach<ForcePlayManager>("ForcePlayManager");
    templates.Attach<LoadingBackground>("LoadingBackground");
}

void JoinSounds() {
    SoundManager::source = {
        .hasDesigns = [] { return DataController::Instance() && DataController::Instance()->IsDesignLoaded(); },
        .load =
            [](game::Ref<const game::ZVAssetDesign> design, Object& asker, SoundManager::Source::Use use) {
                AssetBundlerLoader::Instance()->LoadAsset(
                    std::move(design), WhenLoaded(asker, [use](const Asset& sound) { use(sound.content); }));
            }};
}

void AddToScenes(const GameSetup& game) {
    JoinSounds();
    game.app.scenes.Add("LoadingScene", [speed = game.speed](Scene& scene) {
        scene.world.AddChild("threads").Add<ThreadHelper>();
        App::Current().templates.Create("LoadingScene", scene.screen);
        App::Current().templates.Create("ExceptionDebugger", scene.screen);
        AddSession(scene.world, speed);
    });
}

}  // namespace

Module StartModule() { return {.components = RegisterComponents, .scenes = AddToScenes}; }

}  // namespace client
