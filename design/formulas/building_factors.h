// The seven attributes that items give to a room, and what a building design asks of them.
#pragma once

#include <array>
#include <map>

#include "model/interfaces.h"

namespace game {

struct BuildingDesignFactorRequirement {
    struct Factors {
        // The only names that may stand on the left of a comparison.
        static constexpr std::array<std::string_view, 8> LegalAttributes{
            "luxury", "comfort", "technology", "food", "industry", "entertainment", "commerce", "space"};
    };

    double Luxury = 0, Comfort = 0, Technology = 0, Food = 0, Industry = 0, Entertainment = 0, Commerce = 0,
           AvailableSpace = 0;

    BuildingDesignFactorRequirement() = default;
    // By the names above; a missing one asks for nothing.
    explicit BuildingDesignFactorRequirement(const std::map<std::string, double, std::less<>>& values);

    // Space is not looked at.
    bool HasEnoughRequirements(const RuleContext& context, const IAttribute& holder) const;
    std::vector<AttributeType> GetRequiredAttributeTypes() const;
    // Those that the holder has too little of.
    std::vector<AttributeType> GetRequiredAttributeTypes(const RuleContext& context, const IAttribute& holder) const;
};

namespace ZVExtensions {

struct AttributeTotals {
    int32_t comfort = 0, commerce = 0, entertainment = 0, food = 0, industry = 0, luxury = 0, technology = 0;
};
AttributeTotals CalculateTotals(const RuleContext& context, const std::vector<const IAttribute*>& holders);
bool SatisfiesRequirements(const RuleContext& context, const std::vector<const IAttribute*>& holders,
                           const BuildingDesignFactorRequirement& requirement);

}  // namespace ZVExtensions

}  // namespace game
