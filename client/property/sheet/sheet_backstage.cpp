#include "client/property/sheet/sheet_backstage.h"

#include "client/property/sheet/building_menu_panel.h"
#include "engine/world.h"

namespace client {

void SheetBackstage::OnUpdate(const engine::Frame&) {
    constexpr double kSeconds = 0.2;
    const MenuPanel* own = GetObject().FindInParents<MenuPanel>();
    if (!own || !own->IsShown()) return;  // when all close together, it stays away
    const bool isAway = !own->IsFocused() && MenuPanelController::GetOpenMenuPanelOfType<BuildingMenuPanel>();
    if (std::exchange(isAway_, isAway) == isAway) return;
    GetWorld().tweens.Animate(GetObject(), engine::kAlpha, !isAway, kSeconds);
    GetRect().touchThrough = isAway;
}

}  // namespace client
