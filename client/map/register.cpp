#include "client/frame/module.h"
#include "client/map/camera/group_camera.h"
#include "client/map/main_scene_controller.h"
#include "client/map/map_scene.h"
#include "client/map/player/player_figure.h"
#include "client/map/portraits/cosmetic_icons.h"
#include "client/map/previews/building_previews.h"
#include "client/net/connection_manager.h"

using namespace engine;

namespace client {

void AddMapSteps(ScriptSteps& steps);

namespace {

void RegisterComponents(Templates& templates) {
    templates.Attach<GroupCamera>("GroupCamera");
    templates.Attach<PlayerFigure>("PlayerFigure");
}

void AddToScenes(const GameSetup& game) {
    Object& icons = game.app.world.Root().AddChild("cosmetic icons");
    icons.Add<CosmeticIcons>();
    game.app.scenes.Keep(icons);
    // Who adds to the scene after this finds all of it in OnCreate.
    game.app.scenes.Add("MainScene", [](Scene& scene) {
        const auto connection = ConnectionManager::Instance();
        scene.world.Add<MainScene>(LatLng{connection->lat, connection->lng}, &scene.screen);
        scene.world.Add<MainSceneController>().uiCanvas = scene.screen;
        scene.world.AddChild("previews").Add<BuildingPreviews>();
    });
}

}  // namespace

Module MapModule() { return {.components = RegisterComponents, .scenes = AddToScenes, .steps = {AddMapSteps}}; }

}  // namespace client
