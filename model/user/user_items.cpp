#include "model/user/user_items.h"

#include "design/designs.h"
#include "design/names/vocabulary.h"
#include "design/tables/item_design.h"
#include "model/lists.h"
#include "model/others/market.h"
#include "model/rule_context.h"
#include "model/user/user.h"

namespace game {

Ref<ZVUserItem> FindByItemDesignId(const Dict<ZVUserItem>& items, std::string_view itemDesignId) {
    for (const auto& [id, stack] : items)
        if (stack && std::string_view(stack->itemDesignId) == itemDesignId) return stack;
    return nullptr;
}

Ref<ZVUserItem> FindByUserItemId(const Dict<ZVUserItem>& items, std::string_view userItemId) {
    const Ref<ZVUserItem>* stack = items.Find(userItemId);
    return stack ? *stack : nullptr;
}

Ref<const ZVItemDesign> ZVUserItem::ItemDesign(const RuleContext& context) const {
    return context.GetDesigns().items.FindById(itemDesignId);
}

#define ATTRIBUTE(Getter, field)                                   \
    int32_t ZVUserItem::Getter(const RuleContext& context) const { \
        const auto design = ItemDesign(context);                   \
        return design ? design->field : 0;                         \
    }
ATTRIBUTE(Comfort, comfort)
ATTRIBUTE(Commerce, commerce)
ATTRIBUTE(Entertainment, entertainment)
ATTRIBUTE(Food, food)
ATTRIBUTE(Industry, industry)
ATTRIBUTE(Luxury, luxury)
ATTRIBUTE(Technology, technology)
#undef ATTRIBUTE

RarityType ZVUserItem::GetRarityType(const RuleContext& context) const {
    const auto design = ItemDesign(context);
    return design ? design->rarityType : RarityType::None;
}

bool ZVUserItem::IsOwnItem(const RuleContext& context) const {
    const ZVUser* user = context.CurrentUser();
    return user && user->GetUserItemByIUserItemId(userItemId);
}

bool ZVUserItem::IsSpecialItem() const { return SpecialItemDesignIds::IsSpecialItem(itemDesignId); }

Ref<Record> ZVUserItem::AsSent() const {
    if (!reserved) return nullptr;
    auto sent = Clone(*this);
    sent->storedCount = count();
    return sent;
}

void ZVUserItemsOnSale::AddMarketPlaceItem(const Ref<ZVMarketPlaceItem>& item) {
    if (item) Merge(marketPlaceItems, item, &ZVMarketPlaceItem::marketSaleId);
}

}  // namespace game
