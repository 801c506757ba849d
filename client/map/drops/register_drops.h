#pragma once

#include "engine/scenes.h"
#include "engine/template.h"

namespace client {

void RegisterDrops(engine::Templates& templates);
void AddDropsToMapScene(engine::Scenes& scenes);  // after the places, whose signs lie over the drops' pictures

}  // namespace client
