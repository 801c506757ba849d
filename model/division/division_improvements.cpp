// What has been done to a room for good, and what it brings.
#include <algorithm>

#include "design/costs/cost_reward.h"
#include "design/costs/cost_reward_string.h"
#include "design/expressions/numeric_expression.h"
#include "design/tables/building_design.h"
#include "design/tables/improvement_design.h"
#include "model/division/division.h"

namespace game {

bool ZVDivision::IsHavingImprovementDesign(std::string_view improvementDesignId) const {
    return std::find(improvementDesignIds.begin(), improvementDesignIds.end(), Text(improvementDesignId)) !=
           improvementDesignIds.end();
}

void ZVDivision::AddImprovementDesign(Text improvementDesignId) {
    // An id already present changes nothing. The benefits are not renewed here; that takes a call
    // of CalculateImprovementBenefit.
    if (!IsHavingImprovementDesign(improvementDesignId))
        improvementDesignIds.Edit().push_back(std::move(improvementDesignId));
}

// Rebuilds the benefits from the ids in the order they were added, then the attributes that depend
// on them.
void ZVDivision::CalculateImprovementBenefit(const RuleContext& context) {
    if (improvementDesignIds.IsAbsent()) {
        improvementBenefits = {};
    } else {
        improvementBenefits = Empty;
        // What the first formula reads must stay for the others, but not reach a copy of the room.
        const auto before = std::exchange(attributes, Empty);
        // Copies the entries, not the handle, so that the formulas write into a map of this room's
        // own.
        attributes.Edit() = before.Get();
        const auto offered = ZVBuildingDesign::GetBuildingImprovements(context, buildingDesignId);
        for (const Text& id : improvementDesignIds) {
            const auto* improvement = offered.Find(id);
            // An improvement that the building does not offer brings nothing, though its id stays
            // in the list.
            if (!improvement) continue;
            // The formulas see the attributes from before.
            const auto formula = ReplacePredefinedSymbol(context, (*improvement)->improvementString);
            const double benefit = ExpressionParser::Eval(formula);
            // The first benefit of a type stays: after 0.1, a later 0.2 of the same type is not
            // taken in.
            improvementBenefits.Edit().emplace(std::to_string(int32_t((*improvement)->improvementType)), benefit);
        }
    }
    // Has to come last, since it throws away the old attributes that the formulas read and sums
    // the items anew.
    CalculateAttributes(context);
}

double ZVDivision::GetTotalImprovementBenefit() const {
    double total = 0;
    // Adds across all types, so the total mixes benefits of different kinds; without benefits it
    // is 0.
    for (const auto& [type, benefit] : improvementBenefits) total += benefit;
    return total;
}

Ref<CostRewardObject> ZVDivision::CostOfImprovementDesign(const RuleContext& context,
                                                          const ZVImprovementDesign& improvementDesign) const {
    return CostRewardStringHelper::ExtractFromString(context, improvementDesign.costString, *this);
}

}  // namespace game
