#pragma once

#include "client/frame/menu_panel.h"

namespace client {

// For what the player must not miss on the map. While panels are open it waits until they have gone and the camera has
// turned to the map again; otherwise not at all.
inline engine::Routine UntilMapIsUncovered() {
    constexpr double kAfterPanels = 1.2;  // seconds
    if (!MenuPanelController::IsMenuPanelOpen()) co_return;
    while (MenuPanelController::IsMenuPanelOpen()) co_await engine::NextFrame();
    co_await engine::Seconds(kAfterPanels);
}

}  // namespace client
