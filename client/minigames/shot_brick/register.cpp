#include "client/frame/module.h"

namespace client {

void AddShotBrickSamples(Samples& samples);

// No screen opens it: it is for looking at, and for the tests.
Module ShotBrickModule() { return {.samples = {AddShotBrickSamples}}; }

}  // namespace client
