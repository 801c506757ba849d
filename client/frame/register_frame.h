#pragma once

#include "engine/scenes.h"
#include "engine/template.h"

namespace client {

// Panels, alerts and their parts.
void RegisterFrame(engine::Templates& templates);

// "LoadingScene", with which the game begins.
void AddLoadingScene(engine::Scenes& scenes);

}  // namespace client
