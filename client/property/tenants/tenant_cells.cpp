#include "client/property/tenants/tenant_cells.h"

#include <algorithm>
#include <ranges>

#include "client/cells/tenant_sprites.h"
#include "client/frame/feature_manager.h"
#include "client/frame/lists/children.h"
#include "client/frame/rules.h"
#include "client/frame/text/formatting.h"
#include "client/map/guide/tutorial_object.h"
#include "client/property/tenants/eviction_alert.h"
#include "design/costs/cost_reward_string.h"
#include "design/formulas/formulas.h"
#include "design/tables/building_design.h"
#include "model/division/lease.h"
#include "model/user/user_side_tables.h"

namespace client {

using namespace engine;
using namespace game;

// ---- A line of news

void TenantEventCell::UpdateUI(const std::string& text, TenantEventCellType type, const CostRewardObject* reward) {
    const bool isUnderWay = type == TenantEventCellType::Normal;
    GetObject().alpha = isUnderWay ? 1 : 0.5f;
    descriptionText->SetText(text);
    icon->GetObject().SetActive(type != TenantEventCellType::TextOnly);
    icon->SetPicture(isUnderWay ? alertIcon : completeIcon);
    const int32_t happiness = isUnderWay && reward ? reward->Happiness() : 0;
    happinessText->GetObject().SetActive(happiness != 0);
    happinessText->SetText(Fill("{0}{1}", happiness > 0 ? "+" : "", happiness));
}

// ---- The mood

void TenantHappinessUIController::UpdateTenantHappiness(const ZVSingleUserTenant& tenant) {
    constexpr float kOtherMood = 15, kOwnMood = 20;  // points
    const auto share = static_cast<float>(tenant.happiness / ZVTenantDesign::FullRateHappinessCount);
    unhappyBar->SetFillPercentage(std::clamp(-share, 0.f, 1.f));
    happyBar->SetFillPercentage(std::clamp(share, 0.f, 1.f));
    unhappyNum->SetText(tenant.happiness < 0 ? std::to_string(tenant.happiness) : "");
    happyNum->SetText(tenant.happiness < 0 ? "" : std::to_string(tenant.happiness));
    for (int band = 0; const auto& face : emoji) {
        const bool isOwn = band++ == TenantHappinessSpriteTable::Band(tenant.happiness);
        face->GetRect()->SetPreferred({kOwnMood, isOwn ? kOwnMood : kOtherMood});
        face->alpha = isOwn ? 1 : 0.5f;
    }
}

// ---- The tenant

void TenantCandidateCellController::Bind(Binder& binder) {
    ScrollCell::Bind(binder);
    BIND(binder, acceptButton, nameText, descriptionText, durationText, typeIcon, happinessEmojiImage,
         tenantProfileImage, starPopulator, tagCellController, tenantHappinessUiController, giftsContainer_,
         evictButton, tenantEventContainer, giftsCostRewardCellController, evictButtonCostRewardCellController,
         rentalFeeCellController, rarityUiController, tenantEventCell,
         &TenantCandidateCellController::EvictTenantPressed);
}

void TenantCandidateCellController::UpdateCell(const Ref<const ITenant>& entry, int) {
    TenantDesign = entry->ZvTenantDesign(Rules());
    Division = entry->ZvDivision() ? Ref<const ZVDivision>(entry, entry->ZvDivision()) : nullptr;
    ZVUserTenant* tenants = Rules().UserTenant();
    UserTenant =
        tenants ? tenants->FindByTenantDesignId(TenantDesign->tenantDesignId) : std::make_shared<ZVSingleUserTenant>();
    UpdateUI();
}

void TenantCandidateCellController::UpdateUI() {
    rarityUiController->SetRarityColor(TenantDesign->rarityType);
    ApplyImageOn(*tenantProfileImage, *TenantDesign, Division.get());
    nameText->SetText(NameOfTenant(*TenantDesign, Division.get()));
    descriptionText->SetText(Translate(TenantDesign->tenantDesignDescription));
    typeIcon->SetPicture(TenantTypeSpriteTable::GetSpriteForTenantType(TenantDesign->tenantType));
    starPopulator->Populate(static_cast<int>(TenantDesign->rarityType));
    tagCellController->UpdateTags(*TenantDesign);

    acceptButton->GetObject().SetActive(!IsInUse());
    acceptButton->SetInteractable(true);
    TutorialRequiredObject::Mark(acceptButton->GetObject(), TutorialGuideAction::TapOnFirstTenant);
    evictButton->SetActive(IsInUse());
    if (IsInUse()) evictButtonCostRewardCellController->UpdateRewards(EvictionCost()->allItems);

    ShowMood();
    ShowGifts();
    UpdateTenantEvents();
}

void TenantCandidateCellController::ShowLease(const ZVDivision& division) {
    const auto lease =
        IsInUse() ? std::chrono::floor<std::chrono::seconds>(division.tenantLeavingDate.Time() - Rules().UtcNow())
                  : LeaseOf(Rules(), division, *TenantDesign);
    if (IsInUse() && lease.count() <= 0) return durationText->SetText(Translate("Lease Up"));
    durationText->SetText("<hint>" + Translate(IsInUse() ? "Remaining Lease:" : "Lease:") + "</hint> " +
                          TextBlock::Escape(ToDaysAndHoursString(lease, IsInUse())));
}

void TenantCandidateCellController::ShowMood() {
    const bool isSeen = SeesTenantHappiness();
    tenantHappinessUiController->GetObject().SetActive(isSeen && IsInUse());
    tenantHappinessUiController->UpdateTenantHappiness(*UserTenant);
    happinessEmojiImage->GetObject().SetActive(isSeen && !IsInUse());
    happinessEmojiImage->SetPicture(TenantHappinessSpriteTable::GetSpriteForTenantHappiness(UserTenant->happiness));
}

void TenantCandidateCellController::ShowGifts() {
    const auto gifts = CostRewardStringHelper::ExtractFromString(
        Rules(), ZVExtensions::CollateCostRewardStrings(TenantDesign->additionalRewards));
    const auto items = gifts->ItemRewards();
    const auto cash = gifts->CashRewardItem();
    giftsContainer_->SetActive(SeesTenantGifts() && (cash || !items.empty()));  // other currencies are a surprise
    giftsCostRewardCellController->UpdateRewards(items);
    if (cash) giftsCostRewardCellController->UpdateReward(*cash, {}, false);
}

void TenantCandidateCellController::UpdateRent(const ZVDivision& division) {
    ShowLease(division);
    const auto design = division.BuildingDesign(Rules());
    Ref<CostRewardObject> rent;
    Formulas::DailyRentalValueOf(Rules(), division, design.get(), rent, 1);
    rent = Multiply(rent, TenantDesign->TenantRentalModifier(Rules(), division, *UserTenant));
    CostRewardStyle style;
    if (FeatureManager::ShowRentalCapacity && design) {
        rent = Multiply(rent, design->DailyRentHoldingModifier());
        style.appendText = "/" + SecondsToShortDateTimeString(design->rentHoldingCapacityInSeconds);
    }
    rentalFeeCellController->UpdateRewards(rent->allItems, style);
}

// What is going on, then what has been, the latest first.
void TenantCandidateCellController::UpdateTenantEvents() {
    DestroyChildObjects(*tenantEventContainer);
    tenantEventContainer->SetActive(false);
    if (!IsInUse()) return;
    for (const Text& id : Division->ongoingTenantEventDesignIds) {
        const auto design = TenantDesign->FindTenantEventDesignById(Rules(), id);
        if (!design || design->tenantEventType != TenantEventType::DivisionEvent) continue;
        if (const auto& event = design->tenantDivisionEventDesign)
            AddEvent(Translate(event->tenantEventDescription), TenantEventCellType::Normal,
                     event->CostRewardObject(Rules()).get());
    }
    for (const auto& finished : Division->currentTenantFinishedEvents.Get() | std::views::reverse) {
        const auto design = finished->TenantEventDesign(Rules());
        if (!design) continue;
        if (design->tenantEventType == TenantEventType::LogEvent)
            AddEvent(finished->FinishedEventString(Rules()), TenantEventCellType::Complete);
        const auto& event = design->tenantDivisionEventDesign;
        if (design->tenantEventType != TenantEventType::DivisionEvent || !event) continue;
        AddEvent(Translate(event->completePopupSaying), TenantEventCellType::TextOnly);
        AddEvent(Translate(event->tenantEventDescription), TenantEventCellType::Complete);
    }
}

void TenantCandidateCellController::AddEvent(const std::string& text, TenantEventCellType type,
                                             const CostRewardObject* reward) {
    tenantEventContainer->SetActive(true);
    Object& row = *GetRect().GetScreen().templates.Create(tenantEventCell.name, *tenantEventContainer);
    row.Find<TenantEventCell>()->UpdateUI(text, type, reward);
}

}  // namespace client
