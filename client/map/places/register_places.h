#pragma once

#include "engine/scenes.h"
#include "engine/template.h"

namespace client {

void RegisterSigns(engine::Templates& templates);
void AddPlacesToMapScene(engine::Scenes& scenes);  // after the scene itself

}  // namespace client
