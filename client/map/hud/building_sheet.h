#pragma once

#include "base/record.h"

namespace game {
struct ZVDivision;
}

namespace client {

class ZVPlaceComponent;

// What the map knows of "BuildingMenuPanel", which stands on a floor above it.
class BuildingSheet {
public:
    bool fliedIn = false;  // the camera flew to the building, and has to fly back

    virtual ~BuildingSheet() = default;
    virtual void UpdateBuildingProfile(ZVPlaceComponent& modelComponent) = 0;          // a building that was tapped
    virtual void UpdateBuildingProfile(base::Ref<game::ZVDivision> thisDivision) = 0;  // a room from a list
};

}  // namespace client
