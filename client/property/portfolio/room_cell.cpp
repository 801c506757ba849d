#include "client/property/portfolio/room_cell.h"

#include "base/repeatable_run.h"
#include "client/cells/portrait.h"
#include "client/frame/open_panel.h"
#include "client/frame/rules.h"
#include "client/frame/text/translate.h"
#include "client/frame/widgets/stars.h"
#include "client/map/guide/main_scene_guide_manager.h"
#include "client/map/guide/tutorial_object.h"
#include "client/map/hud/main_scene_ui_controller.h"
#include "client/map/hud/rent_totals.h"
#include "client/net/current.h"
#include "client/property/tenants/tenant_application_menu_panel.h"
#include "design/tables/building_design.h"

namespace client {

using namespace engine;
using namespace game;

std::string SuburbOf(const ZVDivision& division) { return division.address ? division.address->suburb.str() : ""; }

void RoomCell::AmountRow::Show(CostRewardCellController& row, const CostRewardObject& value,
                               const CostRewardStyle& style, std::optional<Colour> colour) {
    std::string key = colour ? std::to_string(colour->rgba) : "";
    for (const auto& item : value.allItems) key += " " + item->itemDesignId.str() + "=" + std::to_string(item->count);
    if (std::exchange(shown_, key) == key) return;
    colour ? row.UpdateRewardsWithColor(*colour, value.allItems, style) : row.UpdateRewards(value.allItems, style);
}

void RoomCell::AmountRow::Show(CostRewardCellController& row, const std::string& text) {
    if (std::exchange(shown_, text) != text) row.UpdateReward(text);
}

RoomCell::RoomCell(int leastSeconds, int mostSeconds)
    : period_(leastSeconds + static_cast<int>(base::FreshSeed() % (mostSeconds - leastSeconds + 1u))) {}

void RoomCell::Bind(Binder& binder) {
    BIND(binder, card_, typeText, starsPopulator, upgradeButton, tenantEventButton, rentCollectButton,
         rentButtonCostRewardCellController, rentCollectButtonTenantIcon);
}

void RoomCell::UpdateCell(RoomList& list, EntryRef entry) {
    if (entry_ && entry_->cell.Get() == this) entry_->cell = {};
    list_ = list;
    entry_ = std::move(entry);
    entry_->cell = *this;
    UpdateUI();
}

Routine RoomCell::StartTimedCellUpdate() {
    for (;;) {
        co_await Seconds(period_);
        if (entry_ && !IsCollecting()) TimedUpdate();
    }
}

void RoomCell::UpdateUI() {
    const auto design = entry_ && CurrentPlayer() ? Room().BuildingDesign(Rules()) : nullptr;
    card_->SetActive(design != nullptr);
    if (!design) return;
    _lastRentCostRewardObject = list_->IsReadOnly() ? std::make_shared<CostRewardObject>() : entry_->RentNow();
    _lastRentAmount = CountOf(_lastRentCostRewardObject);
    // The last collection of a lease also sees the tenant off, even if it brings nothing.
    const bool isFull = Room().HasTenant() && Room().IsRentalReachMaximum(Rules());
    rentCollectButton->SetInteractable(!IsCollecting() && (_lastRentAmount > 0 || isFull || entry_->IsConglomerate()));
    typeText->SetText(Translate(design->buildingDesignName));
    const std::tuple<int, int, int> stars{design->level, Room().divisionSubLevel, design->maxSubLevel};
    if (std::exchange(starsShown_, stars) != stars)
        starsPopulator->PopulateStars(design->level, Room().divisionSubLevel, design->maxSubLevel);
    Draw(*design);
}

void RoomCell::ShowRent(std::optional<Colour> colour) {
    if (_lastRentAmount == 0 && rentCollectButton->GetRect().interactable)
        return rentShown_.Show(*rentButtonCostRewardCellController, Translate("Collect"));
    rentShown_.Show(*rentButtonCostRewardCellController, *_lastRentCostRewardObject, {}, colour);
}

void RoomCell::ShowTenantIcon(bool isShown) {
    const auto tenant = isShown && Room().HasTenant() ? Room().TenantDesign(Rules()) : nullptr;
    rentCollectButtonTenantIcon->GetObject().SetActive(tenant != nullptr);
    if (!tenant) return;
    const std::string who = Room().RealTenantDesignId().str();
    if (std::exchange(tenantShown_, who) != who) ApplyImageOn(*rentCollectButtonTenantIcon, *tenant, &Room());
}

void RoomCell::MarkForTutorial(Object& assignButton) {
    using enum TutorialGuideAction;
    TutorialRequiredObject::Mark(*card_, TapOnDivisionCell);
    if (assignButton.IsActive()) TutorialRequiredObject::Mark(assignButton, TapOnSelectTenantButton);
    if (Object& collect = rentCollectButton->GetObject(); collect.IsActiveInTree())
        TutorialRequiredObject::Mark(collect, TapCollectRental);
}

void RoomCell::CollectRentPressed() { list_->CollectRent(entry_); }

void RoomCell::OpenSheet() {
    if (const auto hud = MainSceneUIController::instance) hud->ZVPlaceClicked(entry_->division);
}

void RoomCell::OpenTenantPanel() { TenantApplicationMenuPanel::OpenFor(entry_->division); }

void RoomCell::OpenUpgradePanel() {
    OpenPanelFor("UpgradeDivisionMenuPanel", entry_->division);
    TellGuides();
}

}  // namespace client
