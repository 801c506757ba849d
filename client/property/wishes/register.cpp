#include "client/frame/module.h"
#include "client/property/wishes/tenant_event_controller.h"

namespace client {

namespace {

void AddToScenes(const GameSetup& game) {
    game.app.scenes.Add(
        "MainScene", [](engine::Scene& scene) { scene.world.AddChild("tenant events").Add<TenantEventController>(); });
}

}  // namespace

Module WishesModule() { return {.scenes = AddToScenes}; }

}  // namespace client
