#pragma once

#include "engine/scenes.h"

namespace client {

// Makes the singletons of this folder, unless they are there. The ConnectionManager then begins to load.
void AddSession(engine::Object& parent);

// The loading scene brings them along.
void RegisterSession(engine::Scenes& scenes);

}  // namespace client
