// Precompiled for the engine.
#pragma once

#include "engine/component.h"
#include "engine/main_queue.h"
#include "engine/scene3d/space.h"
#include "engine/signal.h"
#include "engine/template.h"
#include "standard.h"
