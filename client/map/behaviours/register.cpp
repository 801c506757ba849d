#include "client/frame/module.h"

namespace client {

void AddBehaviourSamples(Samples& samples);

Module BehavioursModule() { return {.samples = {AddBehaviourSamples}}; }

}  // namespace client
