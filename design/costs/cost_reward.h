// The value of every price, cost, reward, rent and gift: counted items, currencies among them, and effects that
// cannot be counted.
#pragma once

#include "base/record.h"
#include "model/enums.h"

namespace game {

class RuleContext;
struct TenantHappinessReward;
struct ZVItemDesign;
struct ZVUserAbility;
struct ZVUser;
struct ZVUserItem;

struct CostRewardItem : Record {
    FIELDS(CostRewardItem, Record,
        (Text,    itemDesignId)
        (int64_t, count)
    )
    CostRewardItem() = default;
    CostRewardItem(Text id, int64_t count);
    // "cash", "gem" or "influence"; without an id for all others.
    CostRewardItem(CurrencyType currency, int64_t count);

    // Null when unknown.
    Ref<const ZVItemDesign> ZvItemDesign(const RuleContext& context) const;
    // All but cash, gems and influence.
    bool IsItemReward() const;
};

// Owns its lists and items: no operation leaves two objects sharing one.
struct CostRewardObject : Record {
    FIELDS(CostRewardObject, Record,
        (List<CostRewardItem>,        allItems)  // an id may occur more than once
        (Ref<ZVUserAbility>,          userAbilityDelta)
        (List<Text>,                  unlockedResearchDesignIds)
        (List<Text>,                  unlockedBuildingDesignIds)
        (List<Text>,                  unlockedCosmeticDesignIds)
        (List<Text>,                  finishedStoryLineMissionDesignIds)
        (List<TenantHappinessReward>, tenantHappinessRewards)
        (List<Text>,                  spiritDesignIds)
    )

    bool HasItems() const { return !allItems.empty(); }
    int64_t GetCostRewardItemCount() const;

    // The sum over all items with the id.
    int64_t Count(std::string_view itemDesignId) const;
    // Changes the first item with the id only, or adds one.
    void SetCount(std::string_view itemDesignId, int64_t count);
    int64_t Cash() const { return Count("cash"); }
    int64_t Savings() const { return Count("savings"); }
    int64_t Gem() const { return Count("gem"); }
    int64_t Xp() const { return Count("xp"); }
    int64_t ResearchPoint() const { return Count("researchpoint"); }
    int64_t InfluencePoint() const { return Count("influence"); }

    // The first item with the id; null when there is none.
    Ref<CostRewardItem> FindItem(std::string_view itemDesignId) const;
    Ref<CostRewardItem> CashRewardItem() const { return FindItem("cash"); }
    Ref<CostRewardItem> SavingsRewardItem() const { return FindItem("savings"); }
    Ref<CostRewardItem> GemRewardItem() const { return FindItem("gem"); }
    Ref<CostRewardItem> XPRewardItem() const { return FindItem("xp"); }

    // Without the currencies; absent when allItems is.
    List<CostRewardItem> ItemRewards() const;

    int32_t Happiness() const;
    void MultiplyHappiness(double modifier);

    // Of one piece of each entry, whatever its count.
    int32_t Spaces(const RuleContext& context) const;
    // Takes them out and returns them.
    List<CostRewardItem> RemoveItemsThatTakeSpace(const RuleContext& context);
    // In cash.
    double Value(const RuleContext& context) const;
    // "5 Chair, 2 Gems"
    std::string ToString(const RuleContext& context) const;

    // Adds the other. Of its ability change, only inventory and building capacity are added to a present one.
    void Merge(const CostRewardObject& other);
};

// The sums by id, in order of first appearance.
std::vector<std::pair<Text, int64_t>> Consolidate(const List<CostRewardItem>& items);

// a - b. Either may be null; the result is new, or a itself where b has no items.
Ref<CostRewardObject> Subtract(const Ref<CostRewardObject>& a, const Ref<CostRewardObject>& b);
// What the player lacks to pay the cost.
Ref<CostRewardObject> Subtract(const Ref<CostRewardObject>& cost, const List<ZVUserItem>& owned);
// Items only, truncated; the object itself where the factor is 1.
Ref<CostRewardObject> Multiply(const Ref<CostRewardObject>& object, double factor);
Ref<CostRewardObject> Divide(const Ref<CostRewardObject>& object, double divisor);

// A way to make an item from others.
struct CombineDetail : Record {
    FIELDS(CombineDetail, Record,
        (Text, combineFormula)
        (Text, targetItemDesignId)
    )
};

}  // namespace game
