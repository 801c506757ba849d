// Precompiled for the floors above net/: what nearly all of their files need, and no more (records.h tells why).
#pragma once

#include "client/frame/completion_handler.h"
#include "client/frame/game_scene_controller.h"
#include "client/frame/menu_panel.h"
#include "client/frame/rules.h"
#include "platform.h"
