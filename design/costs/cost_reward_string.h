// The language of prices, costs and rewards: "cash=1500 && count(useritem:sofa)=2 && unlock(research:drone)".
//
// A statement that makes no sense is reported and adds nothing; the others count all the same. None of these throws.
#pragma once

#include "design/costs/cost_reward.h"
#include "design/designs.h"

namespace game {

struct ZVDivision;
struct ZVSingleUserTenant;
struct ZVTenantAdditionReward;

namespace CostRewardStringHelper {

// The names of the player's values are replaced first, unless there is no player.
Ref<CostRewardObject> ExtractFromString(const RuleContext& context, std::string_view text, const ZVUser* player);
// For the current player.
Ref<CostRewardObject> ExtractFromString(const RuleContext& context, std::string_view text);
// What a tenant of a room gives.
Ref<CostRewardObject> ExtractFromString(const RuleContext& context, std::string_view text,
                                        const ZVSingleUserTenant& tenant, const ZVDivision& division);
// With the names of the room's values, then for the current player.
Ref<CostRewardObject> ExtractFromString(const RuleContext& context, std::string_view text, const ZVDivision& division);

// Where there is no context yet, while designs load.
Ref<CostRewardObject> ReadStatements(std::string_view text, const ErrorReport& report);

}  // namespace CostRewardStringHelper

namespace ZVExtensions {
// The rewards as one string.
std::string CollateCostRewardStrings(const List<ZVTenantAdditionReward>& rewards);
}  // namespace ZVExtensions

}  // namespace game
