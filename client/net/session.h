#pragma once

#include "engine/scenes.h"

namespace client {

// Makes the singletons of this folder, unless they are there. The ConnectionManager then begins to load.
void AddSession(engine::Object& parent, double clockSpeed = 1);

// The loading scene brings them along. `clockSpeed`: of the server's game time.
void RegisterSession(engine::Scenes& scenes, double clockSpeed);

}  // namespace client
