#pragma once

#include "engine/scenes.h"

namespace client {

// Makes the singletons of this folder, unless they are there. The ConnectionManager then begins to load.
// `clockSpeed`: of the server's game time.
void AddSession(engine::Object& parent, double clockSpeed = 1);

}  // namespace client
