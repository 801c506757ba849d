#include "client/map/city/day_night_controller.h"

#include "engine/maps/map.h"
#include "engine/world.h"

namespace client {

using namespace engine;

void ZVDayNightController::OnCreate() {
    if (!zvSunMoonController) return GetWorld().logError("The day and night of " + GetObject().name + " has no sun");
    Map& map = *GetObject().Find<Map>();
    LodController* groups = GetObject().Find<LodController>();
    if (groups) groups->camera = zvSunMoonController->MainCamera;
    if (groups)
        map.modelledStructureCreated.Connect([this, groups](Object& structure, const FeatureData& feature) {
            if (LevelOfDetail) groups->AddToLodGroup(feature.placeId, &structure, 0);
        });
    map.loaded.Connect([this, groups](const auto&) {
        if (!std::exchange(HaveLoaded, true) && DayNightCycle) zvSunMoonController->StartAnimating();
        if (LevelOfDetail && groups) groups->RemoveNull();
    });
}

}  // namespace client
