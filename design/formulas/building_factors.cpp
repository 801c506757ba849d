/*
 * Compares what buildings ask for with what attribute holders give. One table ties an attribute's
 * type to its demand, its getter and its total, and the methods loop over it instead of naming the
 * seven attributes. Demands are fractional while values are whole numbers, and a holder is judged
 * alone or several by their sum.
 */
#include "design/formulas/building_factors.h"

#include <cmath>

#include "base/numbers.h"

namespace game {
namespace {

using Requirement = BuildingDesignFactorRequirement;
using Totals = ZVExtensions::AttributeTotals;

// In the order of the enumeration.
constexpr struct {
    AttributeType type;
    double Requirement::* needed;
    int32_t (IAttribute::*value)(const RuleContext&) const;
    int32_t Totals::* total;
} attributes[] = {
    {AttributeType::Comfort, &Requirement::Comfort, &IAttribute::Comfort, &Totals::comfort},
    {AttributeType::Commerce, &Requirement::Commerce, &IAttribute::Commerce, &Totals::commerce},
    {AttributeType::Entertain, &Requirement::Entertainment, &IAttribute::Entertainment, &Totals::entertainment},
    {AttributeType::Food, &Requirement::Food, &IAttribute::Food, &Totals::food},
    {AttributeType::Industry, &Requirement::Industry, &IAttribute::Industry, &Totals::industry},
    {AttributeType::Luxury, &Requirement::Luxury, &IAttribute::Luxury, &Totals::luxury},
    {AttributeType::Technology, &Requirement::Technology, &IAttribute::Technology, &Totals::technology},
};

}  // namespace

Requirement::BuildingDesignFactorRequirement(const std::map<std::string, double, std::less<>>& values) {
    // Must stay in the order of LegalAttributes, because the loop pairs the two by index. Names
    // outside that list are ignored.
    double* const fields[] = {&Luxury,   &Comfort,       &Technology, &Food,
                              &Industry, &Entertainment, &Commerce,   &AvailableSpace};
    for (size_t i = 0; i < Factors::LegalAttributes.size(); ++i) {
        const auto found = values.find(Factors::LegalAttributes[i]);
        if (found != values.end()) *fields[i] = found->second;
    }
}

bool Requirement::HasEnoughRequirements(const RuleContext& context, const IAttribute& holder) const {
    for (const auto& attribute : attributes)
        if (!((holder.*attribute.value)(context) >= this->*attribute.needed)) return false;
    return true;
}

std::vector<AttributeType> Requirement::GetRequiredAttributeTypes() const {
    std::vector<AttributeType> types;
    for (const auto& attribute : attributes)
        if (this->*attribute.needed > 0) types.push_back(attribute.type);
    return types;
}

std::vector<AttributeType> Requirement::GetRequiredAttributeTypes(const RuleContext& context,
                                                                  const IAttribute& holder) const {
    std::vector<AttributeType> types;
    // Rounding up matches the whole-numbered values: a demand of 2.5 becomes 3, so a holder with 2
    // is listed and one with 3 is not.
    for (const auto& attribute : attributes)
        if (std::ceil(this->*attribute.needed) > (holder.*attribute.value)(context)) types.push_back(attribute.type);
    return types;
}

Totals ZVExtensions::CalculateTotals(const RuleContext& context, const std::vector<const IAttribute*>& holders) {
    Totals totals;
    for (const IAttribute* holder : holders)
        for (const auto& attribute : attributes)
            totals.*attribute.total = WrapAdd(totals.*attribute.total, (holder->*attribute.value)(context));
    return totals;
}

bool ZVExtensions::SatisfiesRequirements(const RuleContext& context, const std::vector<const IAttribute*>& holders,
                                         const Requirement& requirement) {
    // Sums before comparing, so holders with 3 and 4 together meet a demand of 7 that neither
    // meets alone. Without holders the totals are 0, and any demand above that fails.
    const Totals totals = CalculateTotals(context, holders);
    for (const auto& attribute : attributes)
        if (!(totals.*attribute.total >= requirement.*attribute.needed)) return false;
    return true;
}

}  // namespace game
