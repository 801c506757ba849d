#include "client/economy/online_store/bank_menu_panel.h"

#include "client/cells/cost_reward_cells.h"
#include "client/economy/online_store/festive_widgets.h"
#include "client/economy/online_store/iap_manager.h"
#include "client/economy/online_store/promotions.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/feature_manager.h"
#include "client/frame/open_panel.h"
#include "client/frame/rules.h"
#include "client/frame/text/formatting.h"
#include "design/config/default_config.h"
#include "design/costs/cost_reward_string.h"

using namespace engine;
using namespace game;

namespace client {

// ---- Gems

void OnlineStoreGemsCell::Bind(Binder& binder) {
    BaseScrollCellController::Bind(binder);
    BIND(binder, storeButton, titleText, amountText, heap);
}

void OnlineStoreGemsCell::UpdateCell(const SaleBundleRef& bundle, int) {
    SaleBundle = bundle;
    storeButton->Show(bundle->lastPartOfProductId.str(), true);
    titleText->SetText(Translate(bundle->iapName.str()));
    const auto reward = CostRewardStringHelper::ExtractFromString(Rules(), bundle->rewardString);
    const int64_t gems = reward ? reward->Gem() : 0;
    amountText->SetText(ToGroupedString(gems));
    heap->SetAmount(gems);
}

// The list first puts up the indicator, in front of which the shop then asks.
void OnlineStoreGemsCell::CellClicked() {
    ScrollCell::CellClicked();
    storeButton->Buy();
}

std::vector<SaleBundleRef> OnlineStoreSaleScrollController::GetData() {
    const auto& sale = Rules().Config().inAppSale;
    if (!sale || sale->saleSessions.size() < 2) return {};
    return sale->saleSessions.Get()[1]->saleBundles.Get();
}

void OnlineStoreSaleScrollController::CellClicked(BaseScrollCellController& cell) {
    IAPManager::Instance()->CurrentSaleBundle = static_cast<OnlineStoreGemsCell&>(cell).SaleBundle;
    AlertController::ShowFullScreenIndicatorBlockAlert();
}

// ---- Memberships

void MembershipCell::Bind(Binder& binder) {
    BaseScrollCellController::Bind(binder);
    BIND(binder, storeButton, titleText, subTitle);
}

void MembershipCell::UpdateCell(const SaleBundleRef& bundle, int) {
    SaleBundle = bundle;
    storeButton->Show(bundle->lastPartOfProductId.str(), false);
    titleText->SetText(Translate(bundle->iapName.str()));
    subTitle->SetText(Translate(bundle->subTitle.str()));
}

std::vector<SaleBundleRef> MembershipScrollController::GetData() {
    return Rules().Config().GetAvailableMembershipSubscription(Rules());
}

void MembershipScrollController::CellClicked(BaseScrollCellController& cell) {
    const SaleBundleRef bundle = static_cast<MembershipCell&>(cell).SaleBundle;
    if (auto* panel = OpenPanel<MembershipDetailPanel>("MembershipDetailsPanel")) panel->UpdateUI(bundle);
}

void MembershipDetailPanel::Bind(Binder& binder) {
    MenuPanel::Bind(binder);
    BIND(binder, storeButton, rewards, &MembershipDetailPanel::PurchaseOnclick, &MembershipDetailPanel::OpenTermsURL,
         &MembershipDetailPanel::OpenPrivacyPolicyURL);
}

void MembershipDetailPanel::UpdateUI(const SaleBundleRef& bundle) {
    bundle_ = bundle;
    storeButton->Show(bundle->lastPartOfProductId.str(), true);
    if (const auto reward = CostRewardStringHelper::ExtractFromString(Rules(), bundle->rewardString))
        rewards->UpdateRewards(reward->allItems);
}

void MembershipDetailPanel::PurchaseOnclick() {
    if (!IsShown()) return;
    IAPManager::Instance()->CurrentSaleBundle = bundle_;
    AlertController::ShowFullScreenIndicatorBlockAlert();
    storeButton->Buy();
    CloseMenu();
}

void MembershipDetailPanel::OpenTermsURL() { App::Current().device.OpenLink(Configuration::WebSite() + "/eula/"); }

void MembershipDetailPanel::OpenPrivacyPolicyURL() {
    App::Current().device.OpenLink(Configuration::WebSite() + "/privacy-policy/");
}

// ---- The store

void BankMenuPanel::Bind(Binder& binder) {
    MenuPanel::Bind(binder);
    BIND(binder, purchaseButtonsCanvasGroup, specialOfferScrollController, saleScrollController,
         membershipScrollController);
}

void BankMenuPanel::OnEnable() {
    const auto manager = IAPManager::Instance();
    if (!manager) return;
    manager->purchaseStarted.Connect(*this, [this] { SetButtonInteractable(false); });
    manager->purchaseCompleted.Connect(*this, [this](const std::string& product) { PurchaseCompletedEvent(product); });
    manager->purchaseFailed.Connect(
        *this, [this](const std::string& product, Purchases::Failure reason) { PurchaseFailedEvent(product, reason); });
}

void BankMenuPanel::OnDisable() {
    const auto manager = IAPManager::Instance();
    if (!manager) return;
    manager->purchaseStarted.Disconnect(*this);
    manager->purchaseCompleted.Disconnect(*this);
    manager->purchaseFailed.Disconnect(*this);
}

void BankMenuPanel::PurchaseCompletedEvent(const std::string&) {
    specialOfferScrollController->UpdateUI();
    saleScrollController->UpdateUI();
    membershipScrollController->UpdateUI();
    SetButtonInteractable(true);
}

void BankMenuPanel::PurchaseFailedEvent(const std::string&, Purchases::Failure) { SetButtonInteractable(true); }

void BankMenuPanel::SetButtonInteractable(bool interactable) {
    purchaseButtonsCanvasGroup->GetRect()->interactable = interactable;
}

}  // namespace client
