#include "model/division/room_value.h"

#include "design/formulas/tiers.h"
#include "design/tables/building_design.h"

namespace game {

Ref<CostRewardObject> RoomValue(const RuleContext& context, const ZVDivision& room) {
    const auto design = room.BuildingDesign(context);
    if (!design) return nullptr;
    const bool bringsRent = design->rentalCalculator && !design->rentalCalculator->rentalString.empty();
    return bringsRent ? room.DivisionScoreCostRewardObject(context) : design->GetValue(context, room);
}

}  // namespace game
