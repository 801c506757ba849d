#pragma once

#include "engine/template.h"

namespace client {

/// Lists, indicators and all other widgets that the game's panels share.
void RegisterGameWidgets(engine::Templates& templates);

}  // namespace client
