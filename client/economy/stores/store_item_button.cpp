#include "client/economy/stores/store_item_button.h"

#include "client/cells/item_pictures.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/rules.h"
#include "client/frame/text/formatting.h"
#include "client/net/current.h"
#include "design/costs/cost_reward_string.h"
#include "design/tables/item_design.h"
#include "model/user/user.h"

namespace client {

using namespace engine;

namespace {
constexpr Colour kTooDear{0xF05656FF}, kWhite{0xFFFFFFFF};
}  // namespace

bool StoreItemButton::IsAffordable() const {
    const game::ZVUser* player = CurrentPlayer();
    return player && item_ && player->HasEnoughResources(Rules(), item_->costString);
}

void StoreItemButton::Show(const base::Ref<game::ZVStoreItem>& item) {
    if (item_ != item) isBuying_ = false;
    item_ = item;
    costObject = game::CostRewardStringHelper::ExtractFromString(Rules(), item->costString);
    priceText->SetText(Translate("N/A"));
    if (costObject && !costObject->allItems.empty()) {
        const game::CostRewardItem& price = *costObject->allItems.Get()[0];
        priceText->SetText(ToFormattedString(price.count));
        if (price.itemDesignId == "cash") buyButton->SetKind(*cashKind);
        if (price.itemDesignId == "gem") buyButton->SetKind(*gemKind);
        GetRewardSprite(*priceIcon, price);
    }
    UpdateButtonColor();
}

void StoreItemButton::UpdateButtonColor() {
    const bool isInStock = IsInStock();
    buyButton->SetInteractable(isInStock && !isBuying_);
    priceIcon->GetObject().SetActive(isInStock);
    priceText->SetColour(isInStock && !IsAffordable() ? kTooDear : kWhite);
    if (isInStock) return;
    buyButton->SetKind(*soldOutKind);
    priceText->SetText("Sold Out");
}

// Asks the player's purse now: it may have filled since the button was drawn.
void StoreItemButton::BuyClicked() {
    const game::ZVUser* player = CurrentPlayer();
    const auto design = item_ ? item_->ItemDesign(Rules()) : nullptr;
    if (!player || !design || isBuying_ || !IsInStock()) return;
    if (player->VipBuyableCheck(Rules(), *design)) return AlertController::ShowOnlyVIPPurchaseAlert();
    if (!IsAffordable()) return AlertController::ShowNotEnoughResourcesAlert(*costObject);
    isBuying_ = true;
    UpdateButtonColor();
    pressed.Raise();
}

void StoreItemButton::EndPurchase() {
    isBuying_ = false;
    if (item_) UpdateButtonColor();
}

void StoreItemButton::Bind(Binder& binder) {
    BIND(binder, buyButton, priceText, priceIcon, cashKind, gemKind, soldOutKind, pressed,
         &StoreItemButton::BuyClicked);
}

}  // namespace client
