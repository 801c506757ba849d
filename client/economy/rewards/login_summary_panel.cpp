#include "client/economy/rewards/login_summary_panel.h"

#include "client/cells/cost_reward_cells.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/audio/sound_manager.h"
#include "client/frame/rules.h"
#include "client/map/hud/main_scene_ui_controller.h"
#include "client/map/main_scene_controller.h"
#include "client/map/map_messages.h"
#include "client/net/api_controller.h"
#include "client/net/connection_manager.h"
#include "client/net/current.h"
#include "design/formulas/formulas.h"
#include "model/lists.h"
#include "model/user/user.h"
#include "model/user/user_items.h"

using namespace engine;
using namespace game;

namespace client {

namespace {

// Null outside the map scene.
MapMessages* Messages() {
    const auto scene = MainSceneController::instance;
    return scene ? scene->GetObject().Find<MapMessages>() : nullptr;
}

// A line that is lost in the middle of collecting ends in a new login, which must not count as the player's return.
void SetDue(bool isDue) {
    if (const auto connection = ConnectionManager::Instance()) connection->isGreetingDue = isDue;
}

void Fly(const Rect& from, const CostRewardObject& reward) {
    if (const auto hud = MainSceneUIController::instance) hud->StartFlyingResourceAnimation(from, reward, true);
}

}  // namespace

void DailyRewardSummaryMenuPanel::Bind(Binder& binder) {
    MenuPanel::Bind(binder);
    BIND(binder, rentCostRewardController, productCostRewardController, interestCostRewardController, rentInfoBar,
         productsInfoBar, collectButton, collectBtText, collectCompleteTick, collectBtShadowModifier, adsButton,
         textDoubleIncome, frameEmpty, &DailyRewardSummaryMenuPanel::CollectButtonOnClick);
}

void DailyRewardSummaryMenuPanel::OnStart() {
    if (auto* messages = Messages())
        messages->DoubleRewardsCollectedDelegate.Connect(
            *this, [this](const List<ZVUserItem>& items) { DoubleRewardsCollected(items); });
    SetDue(false);
    if (!CurrentPlayer()) return;
    _preCurrency = CurrentPlayer()->Cash();
    _divisions = Rules().CurrentUserDivisions();
    _preCollectCostRewardObject = ZVDivisionExtensions::TotalRent(Rules(), _divisions);
    ShowRent();
    ShowInterest();
}

// The news follow.
void DailyRewardSummaryMenuPanel::OnDisable() {
    if (auto* messages = Messages()) messages->DoubleRewardsCollectedDelegate.Disconnect(*this);
    const auto hud = MainSceneUIController::instance;
    if (hud && SoundManager::Instance()) hud->ShowNews(true);
}

void DailyRewardSummaryMenuPanel::ShowRent() {
    const auto& rent = _preCollectCostRewardObject;
    const auto cash = rent ? rent->CashRewardItem() : nullptr;
    if (cash) rentCostRewardController->AnimateReward(*cash);
    else rentInfoBar->SetActive(false);
    const auto products = rent ? rent->ItemRewards() : List<CostRewardItem>();
    if (!products.empty()) productCostRewardController->UpdateReward(*products.Get().front());
    else productsInfoBar->SetActive(false);
}

void DailyRewardSummaryMenuPanel::ShowInterest() {
    const ZVUser& player = *CurrentPlayer();
    const double rate = player.userAbility ? player.userAbility->bankInterestRatePerDay : 0;
    const int64_t after = Formulas::SavingAfterBankInterest(player.Savings(), rate,
                                                            player.lastInterestCollectDate.Time(), Rules().UtcNow(), 1);
    interestNum = after - player.Savings();
    interestCostRewardController->AnimateReward({"cash", interestNum});
}

// ---- Collecting

void DailyRewardSummaryMenuPanel::CollectButtonOnClick() {
    SetCollecting(true);
    SetDue(true);
    const auto collected = [this](const Ref<CostRewardObject>& reward) {
        if (!collectButton->GetObject().IsActive()) return;  // a video has doubled it meanwhile
        if (!reward) return SetCollecting(false);
        SetDue(false);
        collected_ = reward->Cash();
        CountRentTo(collected_);
        Fly(collectButton->GetRect(), *reward);
        collectBtText->GetObject().SetActive(false);
        collectCompleteTick->SetActive(true);
        Run(CloseWhenSeen());
    };
    APIController::Instance()->CollectDailyRentalSummaryReward({*this, collected});
}

void DailyRewardSummaryMenuPanel::SetCollecting(bool isCollecting) {
    adsButton->GetRect()->interactable = !isCollecting;
    Animator::Of(*adsButton).Set("State", isCollecting ? 1 : 0);
    collectButton->SetInteractable(!isCollecting);
    collectBtShadowModifier->SetActive(!isCollecting);
    collectBtText->SetText(isCollecting ? "Collecting..." : Translate("Collect"));
}

// Nothing is left to tap.
Routine DailyRewardSummaryMenuPanel::CloseWhenSeen() {
    co_await Seconds(2);
    if (collectButton->GetObject().IsActive()) HandleClose();  // a video has not doubled it meanwhile
}

// Tenants who have stayed on beyond their lease pay for that time, too, which nobody knows before they are asked.
void DailyRewardSummaryMenuPanel::CountRentTo(int64_t cash) {
    if (cash <= 0) return;  // it has been paid already
    rentInfoBar->SetActive(true);
    rentCostRewardController->AnimateReward({"cash", cash});
}

// ---- Doubling

void DailyRewardSummaryMenuPanel::DoubleRewardsCollected(const List<ZVUserItem>& updatedItems) {
    if (updatedItems.empty()) {
        if (CurrentPlayer() && CurrentPlayer()->userType == UserType::Administrator)
            AlertController::ShowBasicAlert("Oops!", "rewardItems is null or count == 0");
        return;
    }
    const auto cash = FindFirst(updatedItems, [](const ZVUserItem& item) { return item.itemDesignId == "cash"; });
    const int64_t income = cash ? cash->count() - _preCurrency : 0;
    CountRentTo(income);
    interestCostRewardController->AnimateReward({"cash", 2 * interestNum});
    collectButton->SetInteractable(false);
    collectButton->GetObject().SetActive(false);
    collectBtShadowModifier->SetActive(false);
    adsButton->SetActive(false);
    frameEmpty->SetActive(false);
    textDoubleIncome->SetActive(true);
    SetDue(false);

    if (!cash) return;
    GetRect().Rebuild();  // the coins start where the buttons have been, and leave the text that took their place free
    CostRewardObject gain;
    gain.SetCount("cash", income - collected_);
    Fly(*textDoubleIncome->GetRect(), gain);
}

}  // namespace client
