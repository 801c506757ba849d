#include "client/economy/stores/location_panels.h"
#include "client/frame/module.h"

namespace client {

void AddStoreSamples(Samples& samples);

namespace {

void RegisterComponents(engine::Templates& templates) {
    templates.Register<PlayableLocationEnterPanel>("PlayableLocationEnterPanel");
    templates.Register<ReportLocationMenuPanel>("ReportLocationMenuPanel");
}

}  // namespace

Module StoresModule() { return {.components = RegisterComponents, .samples = {AddStoreSamples}}; }

}  // namespace client
