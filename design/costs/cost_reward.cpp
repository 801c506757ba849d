#include "design/costs/cost_reward.h"

#include <algorithm>

#include "base/numbers.h"
#include "base/texts.h"
#include "design/designs.h"
#include "design/names/vocabulary.h"
#include "design/tables/item_design.h"
#include "model/division/tenants.h"
#include "model/lists.h"
#include "model/rule_context.h"
#include "model/user/user_ability.h"
#include "model/user/user_items.h"

namespace game {
namespace {

Text CurrencyId(CurrencyType currency) {
    switch (currency) {
        case CurrencyType::Cash: return "cash";
        case CurrencyType::Gem: return "gem";
        case CurrencyType::InfluencePoint: return "influence";
        default: return {};
    }
}

Ref<CostRewardObject> WithoutItems() {
    auto object = std::make_shared<CostRewardObject>();
    object->allItems = Empty;
    return object;
}

void Add(CostRewardObject& object, const Text& id, int64_t count) {
    object.allItems.Edit().push_back(std::make_shared<CostRewardItem>(id, count));
}

// The server may send null among the entries.
template <class Row> auto Entries(const Shared<std::vector<Ref<Row>>>& rows) {
    return Select(rows.Get(), [](const Row&) { return true; });
}

// Adds each record to the one with the same id, or a copy of it. A list that is taken over whole keeps its
// repetitions.
template <class Row, class Number>
void MergeRows(List<Row>& to, const List<Row>& from, Text Row::* id, Number Row::* amount) {
    const bool takesOver = to.IsAbsent();
    auto& rows = to.Edit();
    for (const auto& other : from) {
        if (!other) continue;
        const auto own = takesOver ? nullptr : FindFirst(to, [&](const Row& row) { return row.*id == *other.*id; });
        if (own) *own.*amount = WrapAdd(*own.*amount, *other.*amount);
        else rows.push_back(Clone(*other));
    }
}

// Likewise.
void MergeIds(List<Text>& to, const List<Text>& from) {
    if (from.empty()) return;
    const bool takesOver = to.IsAbsent();
    auto& ids = to.Edit();
    for (const Text& id : from)
        if (takesOver || std::find(ids.begin(), ids.end(), id) == ids.end()) ids.push_back(id);
}

// Items only, each id once.
template <class Change> Ref<CostRewardObject> Changed(const Ref<CostRewardObject>& object, const Change& change) {
    auto result = WithoutItems();
    if (object)
        for (const auto& [id, count] : Consolidate(object->allItems)) Add(*result, id, change(count));
    return result;
}

bool ChangesNothing(double factor) { return std::abs(factor - 1) < 1e-7; }

}  // namespace

CostRewardItem::CostRewardItem(Text id, int64_t itemCount) {
    itemDesignId = std::move(id);
    count = itemCount;
}
CostRewardItem::CostRewardItem(CurrencyType currency, int64_t itemCount)
    : CostRewardItem(CurrencyId(currency), itemCount) {}

Ref<const ZVItemDesign> CostRewardItem::ZvItemDesign(const RuleContext& context) const {
    return context.GetDesigns().items.FindById(itemDesignId);
}

bool CostRewardItem::IsItemReward() const {
    return itemDesignId != "cash" && itemDesignId != "gem" && itemDesignId != "influence";
}

int64_t CostRewardObject::GetCostRewardItemCount() const {
    int64_t sum = 0;
    for (const auto& item : Entries(allItems)) sum = WrapAdd(sum, item->count);
    return sum;
}

int64_t CostRewardObject::Count(std::string_view itemDesignId) const {
    int64_t sum = 0;
    for (const auto& item : allItems)
        if (item && std::string_view(item->itemDesignId) == itemDesignId) sum = WrapAdd(sum, item->count);
    return sum;
}

void CostRewardObject::SetCount(std::string_view itemDesignId, int64_t count) {
    if (const auto item = FindItem(itemDesignId)) item->count = count;
    else Add(*this, itemDesignId, count);
}

Ref<CostRewardItem> CostRewardObject::FindItem(std::string_view itemDesignId) const {
    for (const auto& item : allItems)
        if (item && std::string_view(item->itemDesignId) == itemDesignId) return item;
    return nullptr;
}

List<CostRewardItem> CostRewardObject::ItemRewards() const {
    if (allItems.IsAbsent()) return {};
    List<CostRewardItem> items = Empty;
    for (const auto& item : Entries(allItems))
        if (!SpecialItemDesignIds::IsSpecialItem(item->itemDesignId)) items.Edit().push_back(item);
    return items;
}

int32_t CostRewardObject::Happiness() const {
    int32_t sum = 0;
    for (const auto& reward : Entries(tenantHappinessRewards)) sum = WrapAdd(sum, reward->happiness);
    return sum;
}

void CostRewardObject::MultiplyHappiness(double modifier) {
    for (const auto& reward : Entries(tenantHappinessRewards))
        reward->happiness = Truncate<int32_t>(reward->happiness * modifier);
}

int32_t CostRewardObject::Spaces(const RuleContext& context) const {
    int32_t sum = 0;
    for (const auto& item : Entries(allItems))
        if (const auto design = item->ZvItemDesign(context)) sum = WrapAdd(sum, design->itemSpace);
    return sum;
}

List<CostRewardItem> CostRewardObject::RemoveItemsThatTakeSpace(const RuleContext& context) {
    List<CostRewardItem> taken = Empty, left = Empty;
    if (allItems.empty()) return taken;
    for (const auto& item : Entries(allItems)) {
        const auto design = item->ZvItemDesign(context);
        (design && design->itemSpace > 0 ? taken : left).Edit().push_back(item);
    }
    allItems = left;
    return taken;
}

double CostRewardObject::Value(const RuleContext& context) const {
    double value = 0;
    for (const auto& item : Entries(allItems))
        if (const auto design = item->ZvItemDesign(context))
            value += double(WrapMultiply<int64_t>(design->storeCashPrice, item->count));
    return value;
}

std::string CostRewardObject::ToString(const RuleContext& context) const {
    std::string text;
    for (const auto& item : Entries(allItems)) {
        const auto design = item->ZvItemDesign(context);
        const Text& name = design ? design->itemName : item->itemDesignId;
        text += (text.empty() ? "" : ", ") + std::to_string(item->count) + ' ' + name.str();
        if (item->count != 1 && Lowered(name) == "gem") text += 's';
    }
    return text;
}

void CostRewardObject::Merge(const CostRewardObject& other) {
    if (!other.allItems.IsAbsent())
        MergeRows(allItems, other.allItems, &CostRewardItem::itemDesignId, &CostRewardItem::count);
    if (other.userAbilityDelta && !userAbilityDelta) {
        userAbilityDelta = Clone(*other.userAbilityDelta);
    } else if (other.userAbilityDelta) {
        auto& ability = *userAbilityDelta;
        ability.inventoryCapacity = WrapAdd(ability.inventoryCapacity, other.userAbilityDelta->inventoryCapacity);
        ability.buildingCapacity = WrapAdd(ability.buildingCapacity, other.userAbilityDelta->buildingCapacity);
    }
    MergeIds(unlockedResearchDesignIds, other.unlockedResearchDesignIds);
    MergeIds(unlockedBuildingDesignIds, other.unlockedBuildingDesignIds);
    MergeIds(unlockedCosmeticDesignIds, other.unlockedCosmeticDesignIds);
    MergeIds(finishedStoryLineMissionDesignIds, other.finishedStoryLineMissionDesignIds);
    if (!other.tenantHappinessRewards.empty())
        MergeRows(tenantHappinessRewards, other.tenantHappinessRewards, &TenantHappinessReward::tenantDesignId,
                  &TenantHappinessReward::happiness);
    MergeIds(spiritDesignIds, other.spiritDesignIds);
}

std::vector<std::pair<Text, int64_t>> Consolidate(const List<CostRewardItem>& items) {
    std::vector<std::pair<Text, int64_t>> sums;
    for (const auto& item : items) {
        if (!item) continue;
        const auto known =
            std::find_if(sums.begin(), sums.end(), [&](const auto& sum) { return sum.first == item->itemDesignId; });
        if (known == sums.end()) sums.emplace_back(item->itemDesignId, item->count);
        else known->second = WrapAdd(known->second, item->count);
    }
    return sums;
}

Ref<CostRewardObject> Subtract(const Ref<CostRewardObject>& a, const Ref<CostRewardObject>& b) {
    if (!b || b->allItems.IsAbsent()) return a;
    auto result = WithoutItems();
    if (a)
        for (const auto& [id, count] : Consolidate(a->allItems)) Add(*result, id, WrapSubtract(count, b->Count(id)));
    return result;
}

Ref<CostRewardObject> Subtract(const Ref<CostRewardObject>& cost, const List<ZVUserItem>& owned) {
    auto result = WithoutItems();
    if (!cost || owned.IsAbsent()) return result;
    for (const auto& [id, count] : Consolidate(cost->allItems)) {
        const auto stack = FindFirst(owned, [&id = id](const ZVUserItem& item) { return item.itemDesignId == id; });
        const int64_t missing = stack ? WrapSubtract(count, stack->count()) : count;
        if (missing > 0) Add(*result, id, missing);
    }
    return result;
}

Ref<CostRewardObject> Multiply(const Ref<CostRewardObject>& object, double factor) {
    if (ChangesNothing(factor)) return object;
    return Changed(object, [factor](int64_t count) { return Truncate<int64_t>(double(count) * factor); });
}

Ref<CostRewardObject> Divide(const Ref<CostRewardObject>& object, double divisor) {
    if (ChangesNothing(divisor)) return object;
    return Changed(object, [divisor](int64_t count) { return Truncate<int64_t>(double(count) / divisor); });
}

}  // namespace game
