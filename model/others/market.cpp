/*
 * Works out prices and the seller's tax for trades between players, and records the state of a
 * purchase.
 */
#include "model/others/market.h"

#include <algorithm>

#include "design/config/default_config.h"
#include "design/costs/cost_reward.h"
#include "model/rule_context.h"
#include "model/user/user.h"

namespace game {

Ref<CostRewardItem> ZVMarketPlaceItem::PriceCostRewardItem() const {
    return std::make_shared<CostRewardItem>(currencyType, price);
}

double ZVMarketPlaceItem::TaxRate(const RuleContext& context) {
    const ZVUser* seller = context.CurrentUser();
    // Without a current user or abilities nothing is deducted.
    const double deducted = seller && seller->userAbility ? seller->userAbility->marketTaxDeductRate : 0;
    // A base of 0.1 less 0.03 leaves 0.07; a deduction above the base gives 0, not a negative tax.
    return std::clamp(context.Config().marketBaseTaxRate - deducted, 0., 1.);
}

void ZVMarketPlaceItem::UpdatePurchaseState(PurchaseState state) {
    purchaseState = state;
    // Comparing records ignores purchaseState, so the version is what marks the change.
    ++ModelVersion;
}

std::string ZVPropertyAuction::PriceString() const {
    const std::string price = std::to_string(currentBidPrice);
    return currencyType == CurrencyType::Cash ? "$" + price : price + " gems";
}

}  // namespace game
