#include "client/economy/online_store/promotions.h"

#include "base/game_time.h"
#include "client/cells/cost_reward_cells.h"
#include "client/cells/item_pictures.h"
#include "client/economy/online_store/bank_menu_panel.h"
#include "client/economy/online_store/iap_manager.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/open_panel.h"
#include "client/frame/rules.h"
#include "client/frame/text/formatting.h"
#include "client/net/api_controller.h"
#include "client/net/current.h"
#include "design/config/default_config.h"
#include "design/costs/cost_reward_string.h"
#include "model/user/user.h"

using namespace engine;
using namespace game;

namespace client {

// ---- What card and panel show alike

void OfferView::BindOffer(Binder& binder) {
    BIND(binder, foreground, storeButton, leftTimeText, timerContainer, IAPPriceText, nonIAPPriceContainer,
         nonIAPPriceSprite, nonIAPPriceText);
}

void OfferView::ShowOffer(Component& owner, SaleBundleRef bundle, CostRewardCellController& rewards, bool canBuy) {
    SaleBundle = std::move(bundle);
    ShowPrice(canBuy);
    ShowTimer(owner);
    ShowRewards(rewards);
    if (picture_) picture_->Invalidate();
    picture_ = AssetBundlerLoader::Show(*foreground, SaleBundle->BackgroundDesign(Rules()));
}

// A card may have shown another kind of price before.
void OfferView::ShowPrice(bool canBuy) {
    const auto cost = CostRewardStringHelper::ExtractFromString(Rules(), SaleBundle->costString);
    const bool isPaidInGame = !SaleBundle->IsIapPurchase() && cost && cost->HasItems();
    nonIAPPriceContainer->SetActive(isPaidInGame);
    IAPPriceText->GetObject().SetActive(!isPaidInGame);
    storeButton->Show(SaleBundle->lastPartOfProductId.str(), canBuy);
    if (SaleBundle->IsIapPurchase()) return;
    IAPPriceText->SetText("FREE");
    if (!isPaidInGame) return;
    const CostRewardItem& price = *cost->allItems.Get().front();
    nonIAPPriceText->SetText(ToFormattedString(price.count));
    GetRewardSprite(*nonIAPPriceSprite, price);
}

void OfferView::ShowRewards(CostRewardCellController& row) const {
    const auto reward = CostRewardStringHelper::ExtractFromString(Rules(), SaleBundle->rewardString);
    if (!reward) return row.UpdateRewards({});
    row.UpdateRewards(reward->ItemRewards());
    for (const auto& money : {reward->CashRewardItem(), reward->GemRewardItem()})
        if (money) row.UpdateReward(*money, {}, false);
}

void OfferView::ShowTimer(Component& owner) {
    constexpr int64_t kYear = 31'536'000;
    const bool endsSoon = base::DateTimeHelper::ToSeconds(SaleBundle->expiredDate.Time(), Rules().UtcNow()) < kYear;
    timerContainer->SetActive(endsSoon);
    if (!endsSoon) return;
    if (isTimerRunning) ShowTimeLeft();
    else timer_ = owner.Run(CountDown());
}

// False once the offer has ended.
bool OfferView::ShowTimeLeft() {
    const int64_t left = base::DateTimeHelper::ToSeconds(SaleBundle->expiredDate.Time(), Rules().UtcNow());
    leftTimeText->SetText(left <= 0 ? Translate("Expired")
                                    : base::DateTimeHelper::ToReadableDateString(double(left), true, true, true));
    return left > 0;
}

// Goes on with whatever offer is shown by then.
Routine OfferView::CountDown() {
    isTimerRunning = true;
    while (ShowTimeLeft()) co_await Seconds(1);
    isTimerRunning = false;
}

void OfferView::StopTimer() {
    if (timer_) timer_->Stop();
    isTimerRunning = false;
}

// ---- The card

void PromotionCell::Bind(Binder& binder) {
    BaseScrollCellController::Bind(binder);
    BindOffer(binder);
    BIND(binder, background1, background2, background3, extraInfoText, titleText, subTitle, costRewardCellController);
}

void PromotionCell::UpdateCell(const SaleBundleRef& bundle, int) {
    titleText->SetText(Translate(bundle->iapName.str()));
    extraInfoText->SetText(Translate(bundle->additionalValueInfo.str()));
    extraInfoText->GetObject().SetActive(!bundle->additionalValueInfo.empty());
    subTitle->SetText(Translate(bundle->subTitle.str()));
    const Colour colours[] = {ZVColor::ColorConvertFromString(bundle->backgroundRGB.str()),
                              ZVColor::ColorConvertFromString(bundle->backgroundRGB2.str()),
                              ZVColor::ColorConvertFromString(bundle->backgroundRGB3.str()),
                              ZVColor::ColorConvertFromString(bundle->backgroundRGB4.str())};
    ColourBox* const boxes[] = {background1.Get(), background2.Get(), background3.Get()};
    for (int i = 0; i < 3; ++i) {
        boxes[i]->top = colours[i];
        boxes[i]->bottom = colours[i + 1];
    }
    ShowOffer(*this, bundle, *costRewardCellController, false);
}

// ---- The panel

void PromotionDetailPanel::Bind(Binder& binder) {
    MenuPanel::Bind(binder);
    BindOffer(binder);
    BIND(binder, rewardController, title, description, upperGradient, colorBG,
         &PromotionDetailPanel::PurchaseBtOnclick);
}

void PromotionDetailPanel::UpdateUI(const SaleBundleRef& bundle) {
    title->SetText(Translate(bundle->iapName.str()));
    description->SetText(Translate(bundle->iapDescription.str()));
    if (bundle->backgroundRGB != bundle->backgroundRGB4) {
        colorBG->SetColour(ZVColor::ColorConvertFromString(bundle->backgroundRGB.str()).Faded(0.8f));
        upperGradient->top = ZVColor::ColorConvertFromString(bundle->backgroundRGB4.str());
        upperGradient->bottom = Colour().Faded(0.5f);
    }
    ShowOffer(*this, bundle, *rewardController, true);
    foreground->SetColour(Colour().Faded(0.5f));
}

// The shop's own question comes last, in front of the indicator. What has no space would lie in the street for a day.
void PromotionDetailPanel::PurchaseBtOnclick() {
    if (!IsShown()) return;
    const auto reward = CostRewardStringHelper::ExtractFromString(Rules(), SaleBundle->rewardString);
    if (AlertController::ShowNotEnoughSpaceAlert(reward,
                                                 Translate("You don't have enough inventory space for this offer")))
        return;
    IAPManager::Instance()->CurrentSaleBundle = SaleBundle;
    if (PurchasedOnClicked) PurchasedOnClicked(SaleBundle);
    storeButton->Buy();
    CloseMenu();
}

// ---- The list

std::vector<SaleBundleRef> OnlineStoreSpecialOfferScrollController::GetData() {
    return Rules().Config().GetAvailablePromotion(Rules());
}

void OnlineStoreSpecialOfferScrollController::CellClicked(BaseScrollCellController& cell) {
    const SaleBundleRef bundle = static_cast<PromotionCell&>(cell).SaleBundle;
    auto* panel = OpenPanel<PromotionDetailPanel>("PromotionDetailsPanel");
    if (!panel) return;
    panel->UpdateUI(bundle);
    panel->PurchasedOnClicked = [list = Handle(this)](const SaleBundleRef& bought) {
        if (list) list->NonIAPButtonOnclick(bought);
    };
}

void OnlineStoreSpecialOfferScrollController::NonIAPButtonOnclick(const SaleBundleRef& bundle) {
    AlertController::ShowFullScreenIndicatorBlockAlert();
    if (bundle->IsIapPurchase()) return;
    const auto answered = [this](bool success) {
        SetStoreInteractable(true);
        if (success) UpdateUI();
    };
    SetStoreInteractable(false);  // a tap takes the indicator away
    APIController::Instance()->NonIAPPurchase(*bundle, {*this, answered});
}

void OnlineStoreSpecialOfferScrollController::SetStoreInteractable(bool interactable) {
    if (auto* store = GetObject().FindInParents<BankMenuPanel>()) store->SetButtonInteractable(interactable);
}

}  // namespace client
