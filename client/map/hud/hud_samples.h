#pragma once

#include "client/map/hud/main_scene_ui_controller.h"

namespace client {

// For samples: the head-up display over a picture that stands for the city.
MainSceneUIController& OpenSampleHud(engine::Object& parent);

}  // namespace client
