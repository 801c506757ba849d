#include "client/economy/rewards/daily_reward_panel.h"

#include "base/game_time.h"
#include "client/cells/cost_reward_cells.h"
#include "client/cells/item_pictures.h"
#include "client/frame/alerts/alert_elements.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/audio/sound_manager.h"
#include "client/frame/colour_tables.h"
#include "client/frame/rules.h"
#include "client/map/hud/main_scene_ui_controller.h"
#include "client/net/api_controller.h"
#include "design/config/default_config.h"
#include "design/tables/item_design.h"
#include "model/user/daily_rewards.h"
#include "model/user/user.h"

using namespace engine;
using namespace game;
using namespace std::chrono;

namespace client {

namespace {

year_month_day DayOf(UtcTime time) { return floor<days>(time); }
year_month MonthOf(UtcTime time) { return DayOf(time).year() / DayOf(time).month(); }
unsigned NumberOf(UtcTime time) { return unsigned(DayOf(time).day()); }

}  // namespace

// ---- A day

void DailyRewardDateGridCell::Bind(Binder& binder) {
    BIND(binder, canvasGroup, currentDayImage, strikeImage, itemImage, dayText, freeLabel, costLabel,
         costRewardCellController, moneySprite, &DailyRewardDateGridCell::Click);
}

bool DailyRewardDateGridCell::CanUserAfford() const {
    const ZVUser* player = Rules().CurrentUser();
    return !purchaseCostRewardObject || (player && player->HasEnoughResources(Rules(), purchaseCostRewardObject));
}

bool DailyRewardDateGridCell::HasUserCollected() const {
    const ZVUser* player = Rules().CurrentUser();
    return player && HasCollected(player->collectedDailyReward.get(), myDate);
}

void DailyRewardDateGridCell::SetInteractable(bool interactable) {
    canvasGroup->GetRect()->interactable = interactable;
}

void DailyRewardDateGridCell::UpdateCellDate(UtcTime newDay, UtcTime today) {
    myDate = newDay;
    currentDate = today;
    UpdateUI();
}

// Days of the month before keep their place, so that the first stands under its weekday.
void DailyRewardDateGridCell::UpdateUI() {
    dayText->SetText(std::to_string(NumberOf(myDate)));
    const bool isBefore = MonthOf(myDate) < MonthOf(currentDate);
    canvasGroup->alpha = isBefore ? 0 : 1;
    if (isBefore) return;
    if (MonthOf(myDate) > MonthOf(currentDate)) return GetObject().SetActive(false);

    const bool isCollected = HasUserCollected();
    const auto reward = DailyRewardOf(Rules().Config(), myDate);
    rewardObject = reward ? reward->CostRewardObject(Rules()) : nullptr;
    ShowDay(NumberOf(myDate) < NumberOf(currentDate), NumberOf(myDate) == NumberOf(currentDate), isCollected);
    ShowReward(isCollected);
}

void DailyRewardDateGridCell::ShowDay(bool isPast, bool isToday, bool isCollected) {
    const bool isFree = isToday && !isCollected;
    const bool hasPrice = isPast && !isCollected && rewardObject;
    dayText->SetColour(isFree ? Colour() : isPast ? _disabledTextColor : _enabledTextColor);
    currentDayImage->SetColour(isFree ? _todayBoxColor : Colour{0});
    freeLabel->SetActive(isFree && rewardObject);
    costLabel->SetActive(hasPrice);
    strikeImage->SetActive(isCollected);
    purchaseCostRewardObject = hasPrice ? Rules().Config().CollectPastDailyRewardCostRewardObject(Rules()) : nullptr;
    if (purchaseCostRewardObject) costRewardCellController->UpdateRewards(purchaseCostRewardObject->allItems);
}

void DailyRewardDateGridCell::ShowReward(bool isCollected) {
    itemImage->GetObject().alpha = !isCollected && rewardObject ? 1 : 0;
    if (isCollected || !rewardObject) return;
    const auto items = rewardObject->ItemRewards();
    const auto design = items.empty() ? nullptr : items.Get().front()->ZvItemDesign(Rules());
    if (design) ApplyItemOn(*itemImage, *design);
    else ShowPicture(*itemImage, moneySprite);
}

// ---- The month

void DailyRewardMenuPanel::Bind(Binder& binder) {
    MenuPanel::Bind(binder);
    BIND(binder, dateTitleText, grid, dateCell);
}

void DailyRewardMenuPanel::OnCreate() {
    constexpr int kCells = 6 * 7;
    MenuPanel::OnCreate();
    for (int i = 0; i < kCells; ++i) GetRect().GetScreen().templates.Create(dateCell.name, *grid);
    allDateGridCells = GetObject().FindInTree<DailyRewardDateGridCell>(true);
}

// From the Sunday on which or after which the month begins.
void DailyRewardMenuPanel::OnStart() {
    const UtcTime now = Rules().UtcNow();
    const year_month_day today = DayOf(now);
    dateTitleText->SetText(Fill(
        "{0} {1}", base::DateTimeHelper::ConvertMonthToShortString(int(unsigned(today.month()))), int(today.year())));
    const UtcTime first = now - days(NumberOf(now) - 1);
    const auto weekday = std::chrono::weekday(floor<days>(first)).c_encoding();
    for (int i = 0; auto* cell : allDateGridCells) {
        cell->clicked = [this](DailyRewardDateGridCell& clicked) { DailyRewardClicked(clicked); };
        cell->GetObject().SetActive(true);
        cell->UpdateCellDate(first + days(i++ - int(weekday)), now);
    }
}

void DailyRewardMenuPanel::DailyRewardClicked(DailyRewardDateGridCell& cell) {
    const UtcTime now = Rules().UtcNow();
    if (DayOf(now) != DayOf(cell.currentDate)) return OnStart();  // a new day has begun, with other prices
    if (cell.HasUserCollected() || MonthOf(cell.myDate) != MonthOf(now) || NumberOf(cell.myDate) > NumberOf(now))
        return;
    if (AlertController::ShowNotEnoughSpaceAlert(DailyRewardFor(Rules(), cell.myDate),
                                                 Translate("You don't have enough inventory space for this reward")))
        return;
    const auto cost = cell.purchaseCostRewardObject;
    if (!cell.CanUserAfford())
        return AlertController::ShowNotEnoughResourcesAlert(
            *cost, Translate("You need more gems to claim this reward! Would you like to visit the bank?"));
    if (!cost || cost->Value(Rules()) < 1) return PurchaseConfirmed(cell);

    AlertController::ShowOptionAlert([&](ZVAlertPanel& alert) {
        AddTexts(alert, Translate("Buy this reward?"), Translate("Are you sure you to buy this reward?"));
        AddCostRewardActionElement(alert, Translate("Buy"), *cost, [panel = Handle(this), cell = Handle(cell), &alert] {
            if (panel && cell) panel->PurchaseConfirmed(*cell);
            alert.DismissAlert();
        });
        AddDismissActionElement(alert, Translate("Cancel"));
    });
}

void DailyRewardMenuPanel::PurchaseConfirmed(DailyRewardDateGridCell& cell) {
    cell.SetInteractable(false);
    const auto reward = DailyRewardFor(Rules(), cell.myDate);
    const auto answered = [reward, cell = Handle(cell)](const std::string&, bool success, int) {
        if (!cell) return;
        const auto hud = MainSceneUIController::instance;
        if (success && hud && reward) hud->StartFlyingResourceAnimation(cell->GetRect(), *reward, false);
        if (success) SoundManager::PlayCashRegisterSound();
        cell->SetInteractable(true);
        cell->UpdateUI();
    };
    APIController::Instance()->CollectDailyReward(int32_t(NumberOf(cell.myDate)), {*this, answered});
    SoundManager::PlayCollectNewsRewardSound();
}

}  // namespace client
