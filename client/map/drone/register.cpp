#include "client/frame/module.h"
#include "client/map/drops/droppings.h"
#include "client/map/player/player_manager.h"

using namespace engine;

namespace client {

void AddDroneSamples(Samples& samples);
void AddDroneSteps(ScriptSteps& steps);

namespace {

class DroneStation : public Component {
public:
    void OnStart() override {
        Droppings::instance->SendDrone = [](DroppingItemComponent& item) {
            return PlayerManager::Instance()->DroppingItemSummonDrones(item);
        };
    }
};

void AddToScenes(const GameSetup& game) {
    game.app.scenes.Add("MainScene", [](Scene& scene) { scene.world.AddChild("drone station").Add<DroneStation>(); });
}

}  // namespace

Module DroneModule() { return {.scenes = AddToScenes, .samples = {AddDroneSamples}, .steps = {AddDroneSteps}}; }

}  // namespace client
