#pragma once

#include "client/app/game.h"
#include "client/samples.h"
#include "engine/testing/stage.h"

// The game without a display, with a fixed clock and a finger.
using ClientStage = StageOf<client::Game>;
