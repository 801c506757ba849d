/*
 * Gives a room another design at sub-level 0 without boost, then recalculates improvement
 * benefits, which depend on the design.
 */
#include "model/division/rebuild.h"

#include "model/division/division.h"

namespace game {

void Rebuild(const RuleContext& context, ZVDivision& room, Text buildingDesignId) {
    room.buildingDesignId = std::move(buildingDesignId);
    room.divisionSubLevel = 0;
    room.boostedModifier = 1;
    room.CalculateImprovementBenefit(context);
}

}  // namespace game
