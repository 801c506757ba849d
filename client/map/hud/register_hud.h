#pragma once

#include "engine/scenes.h"
#include "engine/template.h"

namespace client {

void RegisterHudPanels(engine::Templates& templates);
void AddHudToMapScene(engine::Scenes& scenes);  // after the scene's own parts, in front of which it lies

}  // namespace client
