#pragma once

#include "engine/app.h"

namespace client {

void RegisterEffects(engine::Templates& templates);

// The managers of sound and particles, which stay for the whole run.
void AddSoundAndEffects(engine::App& app);

}  // namespace client
