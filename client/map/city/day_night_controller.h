#pragma once

#include "client/map/city/lod_controller.h"
#include "client/map/city/sun_moon_controller.h"

namespace client {

// For a map that has no map controller, such as a preview: groups its modelled buildings and starts the light.
class ZVDayNightController : public engine::Component {
public:
    engine::Handle<ZVSunMoonController> zvSunMoonController;
    bool DayNightCycle = true, LevelOfDetail = true, HaveLoaded = false;

    void OnCreate() override;
};

}  // namespace client
