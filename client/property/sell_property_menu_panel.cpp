#include "client/property/sell_property_menu_panel.h"

#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/audio/sound_manager.h"
#include "client/frame/rules.h"
#include "client/map/hud/main_scene_ui_controller.h"
#include "client/net/api_controller.h"
#include "client/property/room_texts.h"
#include "client/property/tenants/eviction_alert.h"
#include "design/formulas/formulas.h"
#include "engine/world.h"
#include "model/division/room_value.h"

namespace client {

using namespace engine;
using namespace game;

namespace {

constexpr double kPageChange = 0.3;  // seconds

}  // namespace

// ---- The pages

void BaseSellPanel::InitUI(Ref<ZVDivision> division) {
    _division = std::move(division);
    divisionMiniProfile->UpdateUI(*_division);
    addressText->SetText(Spaced(_division->ReadableAddress()));
    if (const auto& card = _division->roomCard) divisionDetailsText->SetText(RoomName(card->floor, card->roomNumber));
}

bool BaseSellPanel::AwaitsDelivery() const {
    if (_division->GetDivisionDeliveryTrucks(Rules()).empty()) return false;
    AlertController::ShowBasicAlert(Translate("Sorry"), Translate("A delivery is still on its way to this property."));
    return true;
}

void BaseSellPanel::CheckForTenant(std::function<void(bool)> endAction) {
    if (!_division->HasTenant()) return endAction(true);
    ShowEvictionAlertForSale(Translate("In order to sell you must first evict the tenant."), PriceAtOnce(),
                             [page = Handle(this), endAction](bool agrees) {
                                 if (page) endAction(agrees);
                             });
}

void SellToDuzuroverPanel::Bind(Binder& binder) {
    BaseSellPanel::Bind(binder);
    BIND(binder, priceCostRewardCellController, sellButton, &SellToDuzuroverPanel::SellButtonClicked);
}

void SellToDuzuroverPanel::InitUI(Ref<ZVDivision> division) {
    BaseSellPanel::InitUI(std::move(division));
    price_ = Formulas::SellToSystemPriceCostRewardItem(Rules(), *_division);
    priceCostRewardCellController->UpdateReward(*price_);
}

void SellToDuzuroverPanel::SellButtonClicked() {
    if (AwaitsDelivery()) return;
    sellButton->SetInteractable(false);
    CheckForTenant([this](bool goesOn) {
        if (!goesOn) return sellButton->SetInteractable(true);
        APIController::Instance()->SellToDuzurover(*_division, true,
                                                   {*this, [this](auto, bool success, int) { SellComplete(success); }});
    });
}

void SellToDuzuroverPanel::SellComplete(bool success) {
    if (!success) return sellButton->SetInteractable(true);
    SoundManager::PlayCashRegisterSound();
    if (const auto hud = MainSceneUIController::instance) {
        CostRewardObject gain;
        gain.SetCount(price_->itemDesignId, price_->count);
        hud->StartFlyingResourceAnimation(sellButton->GetRect(), gain);
    }
    // The player may have left meanwhile, and going back would then close what lies below.
    if (GetObject().FindInParents<MenuPanel>()->IsShown()) MenuPanelController::GoBack();
}

// ---- At auction

void SellAtAuctionPanel::Bind(Binder& binder) {
    BaseSellPanel::Bind(binder);
    BIND(binder, panelCanvasGroup, numpadInputController, durationText, &SellAtAuctionPanel::InputConfirmed);
}

void SellAtAuctionPanel::OnStart() { durationText->SetText(Translate("Duration: {0}hr", _auctionDuration)); }

void SellAtAuctionPanel::InitUI(Ref<ZVDivision> division) {
    BaseSellPanel::InitUI(std::move(division));
    UpdateUI();
}

void SellAtAuctionPanel::UpdateUI() {
    const auto value = RoomValue(Rules(), *_division);
    _propertyValue = value ? value->Cash() : 0;
    numpadInputController->SetDefaultPrice(double(_propertyValue));
    numpadInputController->SetInfoText(Translate("The box shows the recommended price by default."));
    numpadInputController->SetValueLabelText(Translate("Reserve\nPrice"));
}

bool SellAtAuctionPanel::IsPriceAccepted(int64_t price) const {
    const CurrencyType currency = numpadInputController->GetCurrentCurrency();
    const double half = double(_propertyValue) / 2;
    if (currency == CurrencyType::Gem && price < 1) {
        AlertController::ShowBasicAlert(Translate("Invalid starting price"),
                                        Translate("Your selling price must be greater than zero"));
        return false;
    }
    if (currency == CurrencyType::Cash && (price < 1 || half > double(price))) {
        AlertController::ShowBasicAlert(
            Translate("Starting price too low"),
            Translate("Your selling price can't be less than half of the property value ({0})",
                      ToGroupedString(base::Truncate<int64_t>(std::ceil(half)))));
        return false;
    }
    return true;
}

void SellAtAuctionPanel::InputConfirmed() {
    if (!_division || AlertController::ShowRegisterAlert() || AwaitsDelivery()) return;
    const int64_t price = numpadInputController->GetCurrentValue();
    if (!IsPriceAccepted(price)) return;
    panelCanvasGroup->GetRect()->interactable = false;
    CheckForTenant([this, price](bool goesOn) {
        if (!goesOn) return SellComplete(false);
        APIController::Instance()->PutPropertyOnAuction(
            _division, _auctionDuration, numpadInputController->GetCurrentCurrency(), price, true,
            {*this, [this](auto, bool success, int) { SellComplete(success); }});
    });
}

void SellAtAuctionPanel::SellComplete(bool success) {
    if (!success) panelCanvasGroup->GetRect()->interactable = true;
    else if (GetObject().FindInParents<MenuPanel>()->IsShown()) MenuPanelController::GoBack();
}

// ---- The card around them

void SellPropertyMenuPanel::Bind(Binder& binder) {
    MenuPanel::Bind(binder);
    BIND(binder, container, optionPanel_, duzuroverBuyPriceCostRewardController, sellToDuzuroverPanel,
         sellAtAuctionPanel, &SellPropertyMenuPanel::ShowPanelClicked, &SellPropertyMenuPanel::ScaleToOptionsPanel);
}

void SellPropertyMenuPanel::OnStart() {
    if (division)
        duzuroverBuyPriceCostRewardController->UpdateReward(
            *Formulas::SellToSystemPriceCostRewardItem(Rules(), *division));
    ScaleToOptionsPanel(false);
}

void SellPropertyMenuPanel::ShowPanelClicked(int32_t panelIndex) {
    if (!division) return;
    if (panelIndex == 0) {
        sellToDuzuroverPanel->InitUI(division);
        ScaleToDuzuroverSellPanel(true);
    } else if (panelIndex == 1) {
        sellAtAuctionPanel->InitUI(division);
        ScaleToAuctionSellPanel(true);
    }
}

void SellPropertyMenuPanel::ShowPage(Object& page, bool shouldAnimate) {
    for (Object* other : {optionPanel_.Get(), &sellToDuzuroverPanel->GetObject(), &sellAtAuctionPanel->GetObject()})
        FadeCanvasGroup(*other, other == &page, shouldAnimate);
    ScaleTo(*page.GetRect(), shouldAnimate);
}

// A page takes touches only while it is fully there.
void SellPropertyMenuPanel::FadeCanvasGroup(Object& page, bool shown, bool shouldAnimate) {
    const auto arrive = [&page, shown] { page.GetRect()->interactable = shown; };
    page.GetRect()->interactable = false;
    page.GetRect()->touchThrough = !shown;
    if (shouldAnimate) {
        GetWorld().tweens.Animate(page, kAlpha, shown ? 1.f : 0.f, kPageChange, {.done = arrive});
    } else {
        page.alpha = shown;
        arrive();
    }
}

void SellPropertyMenuPanel::ScaleTo(Rect& page, bool shouldAnimate) {
    GetRect().Rebuild();
    Rect& frame = *container->GetRect();
    const auto setHeight = [&frame](float height) { frame.SetPreferred({-1, height}); };
    GetWorld().tweens.Cancel(scaling_);
    if (!shouldAnimate) return setHeight(page.Size().y);
    scaling_ = GetWorld().tweens.AnimateValue(*container, frame.Size().y, page.Size().y, kPageChange, setHeight);
}

}  // namespace client
