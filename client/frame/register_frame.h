#pragma once

#include "engine/template.h"

namespace client {

// Panels, alerts and their parts.
void RegisterFrame(engine::Templates& templates);

}  // namespace client
