// Which building designs a room of the player is offered, and in which order.
#pragma once

#include <functional>
#include <vector>

#include "design/tables/building_design.h"
#include "model/division/division.h"

namespace client {

using BuildingDesignRef = game::Ref<const game::ZVBuildingDesign>;
using BuildingDesigns = std::vector<BuildingDesignRef>;
using DivisionSource = std::function<game::Ref<game::ZVDivision>()>;

BuildingDesigns DesignsForPager(const game::ZVDivision& division);    // its next step first
BuildingDesigns DesignsForChooser(const game::ZVDivision& division);  // without its own

bool IsNextInChain(const game::ZVDivision& division, const game::ZVBuildingDesign& design);
// As the server would rebuild it, with what neighbours and improvements then bring.
game::Ref<game::ZVDivision> Rebuilt(const game::ZVDivision& division, const game::ZVBuildingDesign& design);
game::Ref<game::CostRewardObject> DailyRentOf(const game::ZVDivision& division);

// What the tutorial asks for: in general, and for the first thing that stands in the room. Null where it names none.
BuildingDesignRef FirstTutorialDesign();
BuildingDesigns TutorialDesignsForFurniture(const game::ZVDivision& division);

}  // namespace client
