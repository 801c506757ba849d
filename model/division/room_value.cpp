/*
 * Looks up the room's building design, then takes the value from the room's score if it can have a
 * tenant, else from the design.
 */
#include "model/division/room_value.h"

#include "design/tables/building_design.h"

namespace game {

Ref<CostRewardObject> RoomValue(const RuleContext& context, const ZVDivision& room) {
    const auto design = room.BuildingDesign(context);
    if (!design) return nullptr;
    return room.CanHaveTenant(context) ? room.DivisionScoreCostRewardObject(context) : design->GetValue(context, room);
}

}  // namespace game
