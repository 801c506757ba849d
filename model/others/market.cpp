#include "model/others/market.h"

#include "design/costs/cost_reward.h"
#include "model/rule_context.h"

namespace game {

Ref<CostRewardItem> ZVMarketPlaceItem::PriceCostRewardItem() const {
    return std::make_shared<CostRewardItem>(currencyType, price);
}

void ZVMarketPlaceItem::UpdatePurchaseState(PurchaseState state) {
    purchaseState = state;
    ++ModelVersion;
}

std::string ZVPropertyAuction::PriceString() const {
    const std::string price = std::to_string(currentBidPrice);
    return currencyType == CurrencyType::Cash ? "$" + price : price + " gems";
}

}  // namespace game
