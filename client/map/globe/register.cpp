#include "client/frame/module.h"
#include "client/map/globe/earth_controller.h"

using namespace engine;

namespace client {

void AddGlobeSteps(ScriptSteps& steps);

namespace {

void RegisterComponents(Templates& templates) {
    templates.Register<EarthSceneUIController>("EarthSceneUIController");
    templates.Register<GlobeTouch>("GlobeTouch");
}

void AddToScenes(const GameSetup& game) {
    game.app.scenes.Add("EarthScene", [](Scene& scene) {
        scene.world.Add<ZVWEarthController>().canvas = scene.screen;
        App::Current().templates.Create("EarthScene", scene.screen);
    });
}

}  // namespace

Module GlobeModule() { return {.components = RegisterComponents, .scenes = AddToScenes, .steps = {AddGlobeSteps}}; }

}  // namespace client
