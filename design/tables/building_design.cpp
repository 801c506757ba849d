/*
 * Answers questions about a room's design by following upgradeFromBuildingDesignId, the one link
 * that ties the designs into chains. Downwards the link is a direct lookup by id; upwards the
 * table has to be searched for designs that name this one. The singleton tree and the improvements
 * both start from the same walk down the chain. Costs take another path: the design's cost text is
 * filled in with the room's data and only then parsed into an object.
 */
#include "design/tables/building_design.h"

#include <algorithm>

#include "base/texts.h"
#include "design/costs/cost_reward_string.h"
#include "design/tables/improvement_design.h"
#include "model/division/division.h"
#include "model/rule_context.h"

namespace game {
namespace {

bool Contains(const std::vector<Text>& ids, const Text& id) {
    return std::find(ids.begin(), ids.end(), id) != ids.end();
}

// The designs below the target, down to the first of the chain.
std::vector<Text> Ancestors(const Designs& designs, const ZVBuildingDesign& target) {
    // Nearest first, and without the target: for a chain A, B, C with C as the target, this gives
    // B, A.
    std::vector<Text> ids;
    Text next = target.upgradeFromBuildingDesignId;
    // If A and B name each other, the walk from A collects B, then A, and stops when B comes up
    // again. Only then does the target appear among its own ancestors.
    while (!next.empty() && !Contains(ids, next)) {  // a chain must not run in circles, but might
        // The id goes in before its row is looked up, so the last one may belong to no design.
        // Callers have to allow for that.
        ids.push_back(next);
        const auto design = designs.buildings.FindById(next);
        next = design ? design->upgradeFromBuildingDesignId : Text();
    }
    return ids;
}

}  // namespace

Ref<const ZVBuildingDesign> ZVBuildingDesign::UpgradeDesign(const RuleContext& context) const {
    // Where several designs are upgraded from this one, only the first that the search meets is
    // returned.
    return context.GetDesigns().buildings.FindFirst(
        [this](const ZVBuildingDesign& other) { return other.upgradeFromBuildingDesignId == buildingDesignId; });
}
Ref<const ZVBuildingDesign> ZVBuildingDesign::DowngradeDesign(const RuleContext& context) const {
    return context.GetDesigns().buildings.FindById(upgradeFromBuildingDesignId);
}
Ref<const ZVBuildingDesign> ZVBuildingDesign::DefaultBuildingDesign(const RuleContext& context) {
    return context.GetDesigns().buildings.FindById("vacant");
}

Ref<const ZVAssetDesign> ZVBuildingDesign::WallZvMaterialDesign(const RuleContext& context) const {
    return context.GetDesigns().assets.FindById(wallMaterialAssetDesignId);
}
Ref<const ZVAssetDesign> ZVBuildingDesign::RoofMaterialDesign(const RuleContext& context) const {
    return context.GetDesigns().assets.FindById(roofMaterialAssetDesignId);
}
Ref<const ZVAssetDesign> ZVBuildingDesign::IconImageDesign(const RuleContext& context) const {
    return context.GetDesigns().assets.FindById(iconAssetDesignId);
}
Ref<const ZVAssetDesign> ZVBuildingDesign::EntranceModelDesign(const RuleContext& context) const {
    return context.GetDesigns().assets.FindById(entranceModelAssetDesignId);
}

Ref<CostRewardObject> ZVBuildingDesign::GetValue(const RuleContext& context, const ZVDivision& division) const {
    int64_t distanceDuty, stampDuty;
    auto value = std::make_shared<CostRewardObject>();
    // PriceForUser also hands back the two duties, which are not needed here; the value is its
    // result alone, as cash.
    value->SetCount("cash", division.PriceForUser(context, distanceDuty, stampDuty));
    return value;
}

std::string ZVBuildingDesign::UpgradeCostStringForDivision(const RuleContext& context,
                                                           const ZVDivision& division) const {
    return division.ReplaceBasicData(context, upgradeCostString);
}
Ref<CostRewardObject> ZVBuildingDesign::UpgradeCostObjectForDivision(const RuleContext& context,
                                                                     const ZVDivision& division) const {
    // The object is parsed from the same text that UpgradeCostStringForDivision gives out, so the
    // cost shown and the cost charged from it cannot differ.
    return CostRewardStringHelper::ExtractFromString(context, UpgradeCostStringForDivision(context, division),
                                                     division);
}

std::string ZVBuildingDesign::SubLevelCostStringForDivision(const RuleContext& context, const ZVDivision& division,
                                                            int32_t toSubLevel) const {
    // The target first: the room would put in the sub-level that it has now.
    return division.ReplaceBasicData(
        context, Replaced(upgradeSubLevelCostString, "divisionsublevel", std::to_string(toSubLevel)));
}
Ref<CostRewardObject> ZVBuildingDesign::SubLevelCostObjectForDivision(const RuleContext& context,
                                                                      const ZVDivision& division,
                                                                      int32_t toSubLevel) const {
    return CostRewardStringHelper::ExtractFromString(
        context, SubLevelCostStringForDivision(context, division, toSubLevel), division);
}

std::vector<Text> ZVBuildingDesign::BuildingDesignTree(const RuleContext& context, const ZVBuildingDesign& target) {
    if (!target.HasDesignTag("singleton")) return {};
    // The ancestors form the first step of the search, so designs that branch off anywhere along
    // the chain are found as well as those above the target.
    std::vector<Text> tree = Ancestors(context.GetDesigns(), target);
    // Then, step by step, what is upgraded from the designs of the step before.
    for (size_t from = 0, end = tree.size(); from < end; from = end, end = tree.size())
        for (const auto& [id, design] : context.GetDesigns().buildings.AllDesigns()) {
            // Only the ids from the step before, between from and end, are compared; new ones are
            // appended behind end and wait for the next step. With A, B, C in a chain and B as the
            // target, the tree starts as A, the first step adds B, the second adds C, and the
            // third adds nothing, which ends the loop. The check for duplicates is what makes it
            // end when designs run in a circle.
            const auto below = std::find(tree.begin() + from, tree.begin() + end, design->upgradeFromBuildingDesignId);
            if (below != tree.begin() + end && !Contains(tree, design->buildingDesignId))
                tree.push_back(design->buildingDesignId);
        }
    // A target without ancestors leaves the tree empty and the loop without a step, so it is put
    // in here.
    if (!Contains(tree, target.buildingDesignId)) tree.push_back(target.buildingDesignId);
    return tree;
}

Dict<ZVImprovementDesign> ZVBuildingDesign::CollectImprovements(const Designs& designs, std::string_view id) {
    Dict<ZVImprovementDesign> improvements = Empty;
    const auto design = designs.buildings.FindById(id);
    if (!design) return improvements;
    std::vector<Text> chain = Ancestors(designs, *design);
    // Ancestors leaves out the design itself, whose own improvements belong to the set, too.
    chain.insert(chain.begin(), design->buildingDesignId);
    for (const Text& link : chain) {
        const auto offering = designs.buildings.FindById(link);
        // An id that the chain names but the table lacks offers nothing; the other links still
        // count.
        if (!offering) continue;
        for (const Text& improvementId : offering->availableImprovementDesignIds)
            if (const auto* row = designs.improvements.AllDesigns().Find(improvementId))
                improvements.Edit().insert({improvementId.str(), *row});
    }
    return improvements;
}

Dict<ZVImprovementDesign> ZVBuildingDesign::GetBuildingImprovements(const RuleContext& context, std::string_view id) {
    // The sets worked out beforehand are asked first, so a change to the tables shows here only
    // once these sets are renewed. An id without a set is worked out on the spot.
    const auto& sets = context.GetDesigns().derived.improvementSets;
    const auto found = sets.find(id);
    return found == sets.end() ? CollectImprovements(context.GetDesigns(), id) : found->second;
}

}  // namespace game
