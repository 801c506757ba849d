#include "client/frame/module.h"

namespace client {

void AddFingerSteps(ScriptSteps& steps);
void AddEyeSteps(ScriptSteps& steps);
void AddWorldSteps(ScriptSteps& steps);
void AddRestlessSteps(ScriptSteps& steps);
void AddAttentiveSteps(ScriptSteps& steps);
void AddFreshStartSteps(ScriptSteps& steps);

Module ScriptModule() {
    return {
        .steps = {AddFingerSteps, AddEyeSteps, AddWorldSteps, AddRestlessSteps, AddAttentiveSteps, AddFreshStartSteps}};
}

}  // namespace client
