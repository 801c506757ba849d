// What rooms and their tenants make of a cost or reward string.
#include "design/costs/cost_reward_string.h"
#include "model/division/division.h"
#include "model/division/tenants.h"
#include "model/rule_context.h"

namespace game {
namespace {

// Changes the tenants' happiness and leaves the items' counts alone. With a benefit of 0.5 in the
// room, a happiness of 4 becomes 6.
void ImproveHappiness(CostRewardObject& reward, const ZVDivision& division) {
    reward.MultiplyHappiness(division.GetImprovementBenefitModifier(ImprovementType::ImproveTenantHappiness));
}

}  // namespace

Ref<CostRewardObject> CostRewardStringHelper::ExtractFromString(const RuleContext& context, std::string_view text,
                                                                const ZVSingleUserTenant& tenant,
                                                                const ZVDivision& division) {
    // The null player leaves the player's names unreplaced, unlike the room overload below, which
    // reads for the current player.
    auto reward = ExtractFromString(context, tenant.ReplaceGeneralTenantDesign(text), nullptr);
    ImproveHappiness(*reward, division);
    return reward;
}

Ref<CostRewardObject> CostRewardStringHelper::ExtractFromString(const RuleContext& context, std::string_view text,
                                                                const ZVDivision& division) {
    // The room's names go first, as the two-argument overload then replaces the player's and
    // evaluates what is left.
    auto reward = ExtractFromString(context, text.empty() ? "" : division.ReplaceBasicData(context, text));
    ImproveHappiness(*reward, division);
    return reward;
}

}  // namespace game
