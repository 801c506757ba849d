// Other building designs and sub-levels: whether a room may take them, and what they cost.
#include <algorithm>

#include "base/texts.h"
#include "design/costs/cost_reward.h"
#include "design/costs/cost_reward_string.h"
#include "design/names/vocabulary.h"
#include "design/tables/building_design.h"
#include "model/division/division.h"
#include "model/lists.h"
#include "model/rule_context.h"
#include "model/user/user.h"

namespace game {
namespace {

// Why a room must first be completed before it becomes the higher design; nothing when it may.
std::optional<std::string> WhyNotUpgrade(const ZVDivision& division, const ZVBuildingDesign& current,
                                         const ZVBuildingDesign& target) {
    // An empty upgradeFromBuildingDesignId puts no condition on the current design. If shop2 names
    // shop1, a vacant room is refused here.
    const Text& from = target.upgradeFromBuildingDesignId;
    if (!from.empty() && from != current.buildingDesignId)
        return "Cannot update to $" + from.str() + " from " + current.buildingDesignId.str() + " (" +
               target.upgradeCostString.str() + " is needed)";
    // The limit is that of the design being left: with maxSubLevel 2 a room at sub-level 0 or 1 is
    // refused and one at 2 passes.
    if (division.divisionSubLevel < current.maxSubLevel)
        return "This division should be improved to max sub level (" + std::to_string(current.maxSubLevel) +
               ") before it can be updated to a higher level";
    return std::nullopt;
}

}  // namespace

// Returns the first objection, or nothing when the change is allowed, so the order of the checks
// decides which message the player gets. The current design is taken as passed in, not looked up
// from the room.
std::optional<std::string> ZVDivision::CanChangeToBuildingDesign(const RuleContext& context, const ZVUser& owner,
                                                                 const ZVBuildingDesign& current,
                                                                 const ZVBuildingDesign& target) const {
    if (!IsMeetRequirement(context, target.visualRequirementString, &owner))
        return "Your account cannot use this building design.";
    if (!IsMeetRequirement(context, target.usageRequirementString, &owner))
        return "No enough resource for this building design.";
    if (!owner.HasEnoughResourceToUpgrade(context, *this, target))
        return "Player does not have enough resource to update to building design " + target.buildingDesignId.str();
    // Returning here skips WhyNotUpgrade, so neither a named predecessor nor the room's sub-level
    // can hold up the first design.
    if (current.level == 0 && target.level == 1) return std::nullopt;  // the first design of a vacant room
    if (target.level > current.level) return WhyNotUpgrade(*this, current, target);
    // Reached only when the target's level is the same or lower; on the way up a tenant may stay.
    if (HasTenant()) return "Cannot change building design when there is any tenant";
    return std::nullopt;
}

// Raises the sub-level step by step and returns the summed cost without taking it from the user,
// who is const here. A count of zero or less changes nothing and gives an empty total.
Ref<CostRewardObject> ZVDivision::IncreaseSubLevel(const RuleContext& context, const ZVUser& user,
                                                   const ZVBuildingDesign& currentBuildingDesign,
                                                   int32_t increaseCount) {
    auto total = std::make_shared<CostRewardObject>();
    for (int32_t i = 0; i < increaseCount && divisionSubLevel < currentBuildingDesign.maxSubLevel; ++i) {
        // The cost is asked for the sub-level about to be reached: with cash=100*divisionsublevel,
        // a room at 2 pays 300 and then 400.
        const std::string cost =
            currentBuildingDesign.SubLevelCostStringForDivision(context, *this, divisionSubLevel + 1);
        // Each step is held against all that the player has, not against what the steps before left.
        const auto requirement = ExpressionStringHelper::CostStringToRequirementString(Lowered(cost));
        if (!user.IsMeetRequirement(context, requirement, this)) break;
        total->Merge(*CostRewardStringHelper::ExtractFromString(context, cost, *this));
        // Raised only once the step is accepted and added, so a break leaves the room at the last
        // affordable sub-level, matching the total.
        ++divisionSubLevel;
    }
    return total;
}

bool ZVDivision::HasAvailableUpgrade(const RuleContext& context) const {
    const ZVUser* user = context.CurrentUser();
    const auto design = BuildingDesign(context);
    if (!user || !design || IsInAuction()) return false;
    // While sub-levels remain, only the next one decides the answer; a higher design is not
    // considered until the current one is complete.
    if (divisionSubLevel < design->maxSubLevel)
        return IsMeetRequirement(context, design->usageRequirementString, user) &&
               user->HasEnoughResources(context,
                                        design->SubLevelCostStringForDivision(context, *this, divisionSubLevel + 1));
    const auto upgrade = design->UpgradeDesign(context);
    // Without a successor only a design of level 0 still counts as upgradable, and not during the
    // tutorial.
    if (!upgrade) return design->level == 0 && !context.IsTutorialRunning();
    return user->HasEnoughResourceToUpgrade(context, *this, *upgrade) &&
           IsMeetRequirement(context, upgrade->usageRequirementString, user);
}

std::vector<Ref<ZVDivision>> ZVDivision::BuildingDesignSingletonCheck(
    const RuleContext& context, const ZVBuildingDesign& targetBuildingDesign,
    const std::vector<Ref<ZVDivision>>& allPlayerDivisions) const {
    // Compares designs by family, so an earlier or later stage of the same building counts too.
    // The room is left out by its divisionId, or it would conflict with itself.
    const auto family = ZVBuildingDesign::BuildingDesignTree(context, targetBuildingDesign);
    return Select(allPlayerDivisions, [&](const ZVDivision& other) {
        const bool isOfFamily = std::find(family.begin(), family.end(), other.buildingDesignId) != family.end();
        return isOfFamily && other.divisionId != divisionId;
    });
}

}  // namespace game
