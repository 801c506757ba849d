#pragma once

#include "client/samples.h"
#include "engine/testing/stage.h"

// A Stage that knows the game's panels.
struct ClientStage : Stage {
    ClientStage() { RegisterPanels(templates); }
};
