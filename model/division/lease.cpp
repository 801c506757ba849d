/*
 * Multiplies a tenant's rent period by the modifiers of the player's research and the room's
 * improvements, then cuts to whole seconds.
 */
#include "model/division/lease.h"

#include "base/numbers.h"
#include "design/tables/tenant_design.h"
#include "model/division/division.h"
#include "model/rule_context.h"
#include "model/user/user.h"

namespace game {

std::chrono::seconds LeaseOf(const RuleContext& context, const ZVDivision& room, const ZVTenantDesign& tenant) {
    const ZVUser* player = context.CurrentUser();
    // Without a current player or abilities the factor is 1 and only improvements count.
    const double byResearch = player && player->userAbility ? player->userAbility->tenantDurationModifier : 1;
    return std::chrono::seconds(
        Truncate<int64_t>(tenant.rentPeriodInSeconds * byResearch *
                          room.GetImprovementBenefitModifier(ImprovementType::RentalDurationExtend)));
}

}  // namespace game
