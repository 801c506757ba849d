#include "client/frame/module.h"
#include "client/map/trees/scythe.h"

namespace client {

void AddTreeSamples(Samples& samples);
void AddTreeSteps(ScriptSteps& steps);

namespace {

void RegisterComponents(engine::Templates& templates) { templates.Register<Scythe>("Scythe"); }

}  // namespace

Module TreesModule() {
    return {.components = RegisterComponents, .samples = {AddTreeSamples}, .steps = {AddTreeSteps}};
}

}  // namespace client
