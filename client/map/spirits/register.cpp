#include "client/frame/module.h"
#include "client/map/spirits/spirit_followers.h"

using namespace engine;

namespace client {

void AddSpiritSteps(ScriptSteps& steps);

namespace {

void AddToScenes(const GameSetup& game) {
    game.app.scenes.Add("MainScene", [](Scene& scene) { scene.world.AddChild("spirits").Add<SpiritFollowers>(); });
}

}  // namespace

Module SpiritsModule() { return {.scenes = AddToScenes, .steps = {AddSpiritSteps}}; }

}  // namespace client
