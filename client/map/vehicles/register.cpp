#include "client/frame/module.h"
#include "client/map/badges/badges.h"
#include "client/map/main_scene_controller.h"
#include "client/map/map_scene.h"
#include "client/map/vehicles/job_routes.h"
#include "client/map/vehicles/jobs_list.h"
#include "client/map/vehicles/ride_panels.h"
#include "client/map/vehicles/traffic.h"

using namespace engine;

namespace client {

void AddVehicleSamples(Samples& samples);
void AddVehicleSteps(ScriptSteps& steps);

namespace {

class SceneTraffic : public Component {
public:
    void OnCreate() override {
        GetObject().Add<Traffic>(*MainSceneController::instance->GetObject().Find<MainScene>());
    }
    void OnStart() override { FollowRides(*this); }
};

void RegisterComponents(Templates& templates) {
    templates.Register<TaxiControlPanel>("TaxiControlPanel");
    templates.Register<UberControlPanel>("UberControlPanel");
    templates.Register<JobsScrollPanelController>("JobsScrollPanelController");
    templates.Register<JobsScrollCellController>("JobsScrollCellController");
}

void AddToScenes(const GameSetup& game) {
    game.app.scenes.Add("MainScene", [](Scene& scene) { scene.world.AddChild("traffic").Add<SceneTraffic>(); });
    BadgeController::AbleToRunAsyn = [](const game::ZVUberJobDesign& job) {
        return Traffic::instance && Traffic::instance->jobRoutes->AbleToRun(job);
    };
}

}  // namespace

Module VehiclesModule() {
    return {.components = RegisterComponents,
            .scenes = AddToScenes,
            .samples = {AddVehicleSamples},
            .steps = {AddVehicleSteps}};
}

}  // namespace client
