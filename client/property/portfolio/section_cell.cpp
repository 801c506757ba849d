#include "client/cells/item_pictures.h"
#include "client/cells/items/item_cells.h"
#include "client/cells/portrait.h"
#include "client/cells/rewards/gift_box.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/colour_tables.h"
#include "client/frame/open_panel.h"
#include "client/frame/rules.h"
#include "client/frame/text/translate.h"
#include "client/map/hud/rent_totals.h"
#include "client/net/api_controller.h"
#include "client/net/current.h"
#include "client/net/data_controller.h"
#include "client/property/portfolio/section_list.h"
#include "design/designs.h"
#include "design/tables/building_design.h"
#include "model/others/market.h"
#include "model/user/user.h"

namespace client {

using namespace engine;
using namespace game;
using Self = DivisionSectionScrollCellController;

void Self::Bind(Binder& binder) {
    RoomCell::Bind(binder);
    BIND(binder, addressText_, sqmText, collectingRentText, assignTenantButton, auctionButton, rentSlot_, fullRentGlow,
         tenantRewardButton, sendItemButton_, putinItemButton, rentButtonAnimator, rentButtonAnimationSprites,
         propertyImage, rarityUIController, giftBox, giftEffects, rentColor_, reachLimitDailyRentColor);
    BIND(binder, &Self::CellClicked, &Self::CollectRentPressed, &Self::AssignTenantPressed,
         &Self::TenantEventButtonPressed, &Self::TenantRewardButtonPressed, &Self::UpgradeButtonPressed,
         &Self::AuctionButtonPressed, &Self::SendItemButtonClicked);
}

DivisionSectionScrollPanelController& Self::List() const {
    return static_cast<DivisionSectionScrollPanelController&>(*list_);
}

// ---- What it shows

void Self::Draw(const ZVBuildingDesign& design) {
    if (std::exchange(designShown_, design.buildingDesignId.str()) != design.buildingDesignId.str()) {
        rarityUIController->SetRarityColor(design.rarityType);
        propertyImage->ShowAsset(design.IconImageDesign(Rules()));
    }
    addressText_->SetText(Room().ShortCutAddress());
    sqmText->SetText(Fill("{0}m²", Room().DivisionArea(Rules())));
    upgradeButton->SetActive(Room().HasAvailableUpgrade(Rules()));
    auctionButton->SetActive(Room().IsInAuction());

    const bool isOpened = entry_->_ignoreTenantGiftUpdate;
    tenantRewardButton->GetObject().SetActive(!List().CurrentUserItem() && (isOpened || Room().HasTenantGiftReward()));
    tenantRewardButton->SetInteractable(!isOpened);
    for (const auto& effect : giftEffects) effect->SetActive(!isOpened);

    DrawRent();
    DrawActions();
    DrawSendButton();
    MarkForTutorial(*assignTenantButton);
}

void Self::DrawRent() {
    const bool isGuildHall = entry_->IsConglomerate(), isLet = Room().HasTenant() && !isGuildHall;
    const bool hasDaysRent = isLet && _lastRentAmount >= CountOf(entry_->DailyRent());
    fullRentGlow->SetActive(isLet && !IsCollecting() && (hasDaysRent || Room().IsRentalReachMaximum(Rules())));
    collectingRentText->GetObject().SetActive(IsCollecting());
    rentButtonCostRewardCellController->GetObject().SetActive(!IsCollecting());
    ShowTenantIcon(isLet && !IsCollecting());
    if (isGuildHall) rentShown_.Show(*rentButtonCostRewardCellController, Translate("Visit"));
    if (isLet) ShowRent(hasDaysRent ? reachLimitDailyRentColor : rentColor_);
}

void Self::DrawActions() {
    const bool isFree = !Room().IsInAuction() && !List().CurrentUserItem(), isGuildHall = entry_->IsConglomerate();
    const bool earns = isGuildHall || Room().HasTenant();
    rentSlot_->SetActive(isFree && earns);
    assignTenantButton->SetActive(isFree && !earns && Room().CanHaveTenant(Rules()));
    tenantEventButton->SetActive(isFree && earns && !isGuildHall && Room().HasTenantEvents(Rules()) &&
                                 !Room().HasTenantGiftReward());
}

void Self::DrawSendButton() {
    const auto& item = List().CurrentUserItem();
    const auto design = item ? item->ItemDesign(Rules()) : nullptr;
    sendItemButton_->GetObject().SetActive(design != nullptr);
    if (!design) return;
    const bool fits = List().Fits(Room());
    putinItemButton->UpdateToPutInItem(*design, Translate(fits ? "Send" : "Full"));
    sendItemButton_->SetInteractable(fits && !List().IsSending());
}

void Self::TimedUpdate() {
    UpdateUI();
    if (std::exchange(announcedAmount_, _lastRentAmount) == _lastRentAmount || _lastRentAmount <= 0) return;
    for (const auto& coin : rentButtonAnimationSprites)
        GetRewardSprite(*coin, *_lastRentCostRewardObject->allItems.Get().front());
    rentButtonAnimator->Trigger("IncomingCoins");
}

// ---- What it does

void Self::CellClicked() {
    if (TutorialAllows(TouchTargetType::PlayerDivision)) OpenSheet();
}

void Self::AuctionButtonPressed() {
    for (const auto& auction : DataController::Instance()->UserPropertyAuctions().All())
        if (auction->divisionId == Room().divisionId) return OpenPanelFor("PlaceBidMenuPanel", auction);
    AlertController::ShowBasicAlert("Auction Unavailable",
                                    "This auction is currently unavailable to view. Please check back later.");
}

// The box opens when the server has handed the gift over. By then the cell may be gone; the player is told anyway.
void Self::TenantRewardButtonPressed() {
    constexpr float kAlertDelay = 1.5f;  // seconds
    const auto gift = Room().HasTenantGiftReward() ? Room().GiftReward(Rules()) : nullptr;
    if (!gift || gift->allItems.empty() || entry_->_ignoreTenantGiftUpdate) return;
    if (AlertController::ShowNotEnoughSpaceAlert(gift,
                                                 "You don't have enough space in your inventory to collect these "
                                                 "gifts! Clear out some stuff then try again."))
        return;
    entry_->_ignoreTenantGiftUpdate = true;
    UpdateUI();
    const auto giver = Rules().GetDesigns().tenants.FindById(Room().lastTenantDesignId);
    const auto answered = [entry = entry_, gift, giver](bool isCollected, auto, bool success, int) {
        entry->_ignoreTenantGiftUpdate = success && isCollected;
        entry->Redraw();
        if (!entry->_ignoreTenantGiftUpdate) return;
        const auto* cell = static_cast<Self*>(entry->CellInSight());
        const auto* panel = cell ? cell->GetObject().FindInParents<MenuPanel>() : nullptr;
        if (!panel || !panel->IsShown() || !cell->GetObject().IsActiveInTree())
            return GiftBoxUIController::ShowThanks(giver.get(), entry->division.get(), *gift);
        cell->giftBox->OpenBoxWithTenantAvatar(giver, entry->division, gift, kAlertDelay,
                                               &DataController::Instance()->GetObject());
    };
    APIController::Instance()->CollectDivisionGift(entry_->division, {*DataController::Instance(), answered});
}

}  // namespace client
