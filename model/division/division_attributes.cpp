// What a room offers: space, and the seven attributes that its items give it.
#include <algorithm>
#include <array>

#include "base/numbers.h"
#include "design/config/default_config.h"
#include "design/tables/item_design.h"
#include "model/division/division.h"
#include "model/rule_context.h"
#include "model/user/user_items.h"

namespace game {
namespace {

// The floor under TotalSpace: a room without a size has an area of 0 and still offers 4.
constexpr int32_t leastSpace = 4;

// Ties the name under which a value is kept to the item field it is summed from and the
// improvement that scales it.
struct Attribute {
    std::string_view name;
    // A pointer to member, so that one loop can read whichever of the fields a row names.
    int32_t ZVItemDesign::* ofItem;
    ImprovementType improvement;
};

// The order is fixed by the getters below, which pick a row by its index: luxury is 0, commerce is
// 6.
constexpr std::array<Attribute, 7> allAttributes{{
    {"luxury", &ZVItemDesign::luxury, ImprovementType::ImproveDivisionLuxury},
    {"comfort", &ZVItemDesign::comfort, ImprovementType::ImproveDivisionComfort},
    {"technology", &ZVItemDesign::technology, ImprovementType::ImproveDivisionTechnology},
    {"food", &ZVItemDesign::food, ImprovementType::ImproveDivisionFood},
    {"industry", &ZVItemDesign::industry, ImprovementType::ImproveDivisionIndustry},
    {"entertainment", &ZVItemDesign::entertainment, ImprovementType::ImproveDivisionEntertainment},
    {"commerce", &ZVItemDesign::commerce, ImprovementType::ImproveDivisionCommerce},
}};

// Cut for each stack, not for the sum.
int32_t OfStack(const ZVUserItem& item, int32_t ofOne, double modifier) {
    // With a modifier of 1.5, two stacks of three items worth 1 give 4.5 each, cut to 4, so 8
    // together and not 9.
    return Truncate<int32_t>(double(WrapMultiply<int64_t>(item.count(), ofOne)) * modifier);
}

}  // namespace

// The key is the enum's number written as text, just as CalculateImprovementBenefit stores it. A
// type without an entry brings 0.
double ZVDivision::GetImprovementBenefit(ImprovementType improvementType) const {
    if (improvementBenefits.empty()) return 0;
    const double* benefit = improvementBenefits.Find(std::to_string(int32_t(improvementType)));
    return benefit ? *benefit : 0;
}

// Length and width are multiplied before the change to double, so a product too large wraps
// around.
double ZVDivision::Area() const { return divisionSize ? WrapMultiply(divisionSize->length, divisionSize->width) : 0; }

int32_t ZVDivision::TotalSpace(const RuleContext& context) const {
    // At 10 square units per space, an area of 75 gives 7, while an area of 20 gives 2 and is
    // raised to 4.
    return std::max(RoundDown<int32_t>(Area() / context.Config().sqrPerSpace), leastSpace);
}

int32_t ZVDivision::UsedSpace(const RuleContext& context) const {
    int32_t used = 0;
    for (const auto& item : buildingItems) {
        // An item that is null or whose design is not found takes no space.
        const auto design = item ? item->ItemDesign(context) : nullptr;
        if (design) used = CheckedAdd(used, int32_t(WrapMultiply<int64_t>(design->itemSpace, item->count())));
    }
    // What is still on the way counts as used already, so it lowers AvailableSpace before it
    // arrives.
    return WrapAdd(used, spaceOfItemOnTheWay);
}

int32_t ZVDivision::AvailableSpace(const RuleContext& context) const {
    // May be negative: 6 used of 4 gives -2.
    return WrapSubtract(TotalSpace(context), UsedSpace(context));
}

// The index must be below seven, as it is not checked.
int32_t ZVDivision::GetAttribute(const RuleContext& context, size_t index) const {
    const Attribute& attribute = allAttributes[index];
    // A kept value wins over the items, so a change to them shows only after the kept values are
    // dropped or CalculateAttributes has run.
    if (const int32_t* kept = attributes.Find(attribute.name)) return *kept;
    const double modifier = GetImprovementBenefitModifier(attribute.improvement);
    int32_t sum = 0;
    for (const auto& item : buildingItems) {
        const auto design = item ? item->ItemDesign(context) : nullptr;
        if (design) sum = CheckedAdd(sum, OfStack(*item, (*design).*attribute.ofItem, modifier));
    }
    // Writes through a second handle to the same map, which lets a const method keep the sum; a
    // room copy that shares the map sees it too. With no map at all, nothing is kept and the next
    // call sums again.
    if (auto shared = attributes; !shared.IsAbsent()) shared.Edit()[std::string(attribute.name)] = sum;
    return sum;
}

// The numbers in these seven getters are rows of allAttributes; a row that moves must take its
// number along.
int32_t ZVDivision::Luxury(const RuleContext& context) const { return GetAttribute(context, 0); }
int32_t ZVDivision::Comfort(const RuleContext& context) const { return GetAttribute(context, 1); }
int32_t ZVDivision::Technology(const RuleContext& context) const { return GetAttribute(context, 2); }
int32_t ZVDivision::Food(const RuleContext& context) const { return GetAttribute(context, 3); }
int32_t ZVDivision::Industry(const RuleContext& context) const { return GetAttribute(context, 4); }
int32_t ZVDivision::Entertainment(const RuleContext& context) const { return GetAttribute(context, 5); }
int32_t ZVDivision::Commerce(const RuleContext& context) const { return GetAttribute(context, 6); }

void ZVDivision::CalculateAttributes(const RuleContext& context) {
    // Starts a new map, so copies of the room that share the old one keep their values.
    attributes = Empty;
    std::array<double, allAttributes.size()> modifiers;
    std::array<int32_t, allAttributes.size()> sums{};
    for (size_t i = 0; i < sums.size(); ++i) modifiers[i] = GetImprovementBenefitModifier(allAttributes[i].improvement);
    for (const auto& item : buildingItems) {  // all seven at once: finding the design takes longest
        const auto design = item ? item->ItemDesign(context) : nullptr;
        for (size_t i = 0; design && i < sums.size(); ++i)
            if (const int32_t ofOne = (*design).*allAttributes[i].ofItem)
                sums[i] = CheckedAdd(sums[i], OfStack(*item, ofOne, modifiers[i]));
    }
    auto& kept = attributes.Edit();
    kept.reserve(sums.size());
    // Sums of 0 are stored as well, so that GetAttribute finds them and need not go through the
    // items again.
    for (size_t i = 0; i < sums.size(); ++i) kept.try_emplace(std::string(allAttributes[i].name), sums[i]);
}

}  // namespace game
