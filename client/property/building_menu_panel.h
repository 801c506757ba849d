// The sheet of one building: its floors and rooms, what the chosen room is worth and earns, and what can be done with
// it. Opened by its template's name, and then told what to show:
//
//     ui.OpenMenuPanel("BuildingMenuPanel", [&](Object* panel) {
//         if (panel) panel->Find<BuildingMenuPanel>()->UpdateBuildingProfile(placeComponent);
//     });
#pragma once

#include "base/record.h"
#include "client/frame/menu_panel.h"

namespace game {
struct ZVDivision;
}

namespace client {

class ZVPlaceComponent;

class BuildingMenuPanel : public MenuPanel {
public:
    bool fliedIn = false;  // the camera flew to the building, and has to fly back

    void UpdateBuildingProfile(ZVPlaceComponent& modelComponent);         // a building that was tapped
    void UpdateBuildingProfile(game::Ref<game::ZVDivision> thisDivision);  // a room from a list
};

}  // namespace client
