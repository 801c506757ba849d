#pragma once

#include "engine/ui/screen.h"

namespace client {

// The one screen that the game is shown on. The program's host, or a test's stage, names it before the first scene.
void UseScreen(engine::Screen& screen);
// An exception if there is none.
engine::Screen& GetScreen();

// Takes the object out of its scene: it stays until the program ends.
void SurviveSceneLoads(engine::Object& object);

}  // namespace client
