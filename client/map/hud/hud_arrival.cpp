#include "client/map/hud/hud_arrival.h"

#include "base/game_time.h"
#include "client/frame/audio/sound_manager.h"
#include "client/frame/open_panel.h"
#include "client/map/hud/main_scene_ui_controller.h"
#include "client/net/connection_manager.h"
#include "client/net/current.h"
#include "client/net/data_controller.h"
#include "design/costs/cost_reward.h"
#include "design/formulas/formulas.h"
#include "design/tables/calendar_news.h"
#include "model/division/division.h"
#include "model/user/user.h"

using namespace engine;

namespace client {

namespace {

constexpr const char *kSummaryPanel = "DailyRentalSummaryPanel", *kNewsPanel = "DailyNewsMenuPanel";
constexpr const char *kNewsDay = "NewsDay", *kLastNewsDate = "LastNewsDate";

bool WasAwayForLong() {
    constexpr int64_t kSeconds = 7200;
    const ConnectionManager& connection = *ConnectionManager::Instance();
    if (connection.hasArrived) return false;
    const game::UtcTime lastLogin = connection.LastLoginDateTime.Time();
    return base::DateTimeHelper::ToSeconds(DataController::Instance()->UtcNow(), lastLogin) >= kSeconds;
}

}  // namespace

void HaveReadNews(Settings& settings, base::UtcTime now) {
    settings.SetText(kNewsDay, base::DateTimeHelper::ToUtcDayId(now));
    settings.SetText(kLastNewsDate, base::Date(now).str());
}

void MainSceneUIController::FlyendDelegate() {
    if (!ShowDailyRentalSummaryPanel(true)) ShowNews(true);
    ConnectionManager::Instance()->hasArrived = true;
    arrived.Raise();
}

bool MainSceneUIController::shouldShowSummaryPanel() const {
    const game::ZVUser* player = CurrentPlayer();
    if (!player) return false;
    const DataController& data = *DataController::Instance();
    const auto rent = game::ZVDivisionExtensions::TotalRent(data, data.CurrentUserDivisions());
    if (rent && (rent->Cash() > 0 || !rent->ItemRewards().empty())) return true;
    const double rate = player->userAbility ? player->userAbility->bankInterestRatePerDay : 0;
    return player->Savings() != game::Formulas::SavingAfterBankInterest(
                                    player->Savings(), rate, player->lastInterestCollectDate.Time(), data.UtcNow(), 1);
}

bool MainSceneUIController::ShowDailyRentalSummaryPanel(bool showCheck) {
    if (showCheck && !(TutorialWouldAllow(TouchTargetType::Outside) && shouldShowSummaryPanel() && WasAwayForLong()))
        return false;
    OpenPanel(kSummaryPanel);
    return true;
}

bool MainSceneUIController::ShowNews(bool showCheck) {
    if (!CurrentPlayer() || !TutorialWouldAllow(TouchTargetType::Outside)) return false;
    const DataController& data = *DataController::Instance();
    Settings& settings = App::Current().settings;
    const std::string today = base::DateTimeHelper::ToUtcDayId(data.UtcNow());
    if (showCheck &&
        !game::ZVCalendarNews::ShouldShowNews(data, settings.Text(kNewsDay), today, settings.Text(kLastNewsDate)))
        return false;

    OpenPanel(kNewsPanel);
    settings.SetText(kNewsDay, today);
    if (const auto latest = game::ZVCalendarNews::LatestNews(data))
        settings.SetText(kLastNewsDate, latest->startDate.str());
    settings.Save();
    SoundManager::PlayNewsSound();
    return true;
}

}  // namespace client
