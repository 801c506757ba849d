#include "design/tables/item_design.h"

#include "base/numbers.h"
#include "base/texts.h"
#include "design/costs/cost_reward_string.h"
#include "model/rule_context.h"

namespace game {

Ref<const ZVAssetDesign> ZVItemDesign::ZvIconAssetDesign(const RuleContext& context) const {
    return context.GetDesigns().assets.FindById(iconAssetDesignId);
}

bool ZVItemDesign::IsVehicle() const { return GetUberJobType() != UberJobType::Walking; }

bool ZVItemDesign::IsFurniture() const {
    return std::max({luxury, comfort, technology, food, industry, entertainment, commerce}) > 0;
}

UberJobType ZVItemDesign::GetUberJobType() const {
    if (HasDesignTag("truck")) return UberJobType::Truck;
    if (HasDesignTag("car")) return UberJobType::Car;
    if (HasDesignTag("scooter")) return UberJobType::Scooter;
    return HasDesignTag("bicycle") ? UberJobType::Bike : UberJobType::Walking;
}

std::string ZVItemDesign::ToCostRewardString(int32_t count) const {
    return "count(useritem:" + itemDesignId.str() + ") = " + std::to_string(count);
}

std::map<int32_t, Text> ZVItemDesign::IconAssetDesignIdVariations() const {
    std::map<int32_t, Text> variations;
    for (const auto& [threshold, assetId] : iconAssetDesignIdVariationsStringKey)
        if (const auto count = ParseWhole<int32_t>(threshold)) variations[*count] = assetId;
    return variations;
}

bool ZVItemDesign::CanUpgradeFrom(const RuleContext& context, std::string_view ingredientId) const {
    if (combineFormula.IsAbsent()) return false;
    return CostRewardStringHelper::ExtractFromString(context, combineFormula, nullptr)->FindItem(ingredientId) !=
           nullptr;
}

Rows<ZVItemDesign> ZVItemDesign::UpgradeToDesigns(const RuleContext& context) const {
    return context.GetDesigns().items.FindAll(
        [&](const ZVItemDesign& other) { return other.CanUpgradeFrom(context, itemDesignId); });
}

const Rows<CombineDetail>& ZVItemDesign::GetFormulasThatConsumeItemDesign(const RuleContext& context,
                                                                          std::string_view id) {
    static const Rows<CombineDetail> none;
    const auto& formulas = context.GetDesigns().derived.combineFormulas;
    const auto found = formulas.find(id);
    return found == formulas.end() ? none : found->second;
}

const Rows<ZVItemDesign>& ZVItemDesign::ForRobTruckItemDesigns(const RuleContext& context) {
    return context.GetDesigns().derived.robTruckItems;
}

Rows<ZVItemDesign> ZVItemDesign::Search(const Designs& designs, std::string_view query, size_t maxCount) {
    const std::string wanted = Lowered(query);
    auto found = designs.items.FindAll([&](const ZVItemDesign& item) {
        return item.IsTradable() && Lowered(item.itemName).find(wanted) != std::string::npos;
    });
    std::stable_sort(found.begin(), found.end(), [](const auto& a, const auto& b) {
        return ToUtf16(a->itemName).size() < ToUtf16(b->itemName).size();
    });
    if (found.size() > maxCount) found.resize(maxCount);
    return found;
}

}  // namespace game
