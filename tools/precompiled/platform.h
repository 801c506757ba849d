// Precompiled for the lowest floors of the client, so it holds nothing of the client.
#pragma once

#include "base/translate.h"
#include "engine/app.h"
#include "engine/scene3d/camera.h"
#include "engine/tween.h"
#include "engine/ui/widgets.h"
#include "engine/world.h"
#include "records.h"
#include "scene.h"
