#include "client/social/profile/journal.h"

#include "base/game_time.h"
#include "client/frame/rules.h"
#include "client/net/current.h"
#include "client/net/data_controller.h"
#include "model/user/user_audits.h"

using namespace engine;
using namespace game;

namespace client {

namespace {

double SecondsAgo(const ZVUserAudit& entry) try {
    const int64_t seconds = -base::DateTimeHelper::ToSeconds(entry.recordDate.Time(), Rules().UtcNow());
    return static_cast<double>(std::max<int64_t>(seconds, 0));
} catch (const std::invalid_argument&) {
    return 0;
}

}  // namespace

void JournalCellController::Bind(Binder& binder) {
    EnhancedScrollCellController::Bind(binder);
    BIND(binder, dateText, contentText);
}

void JournalCellController::UpdateUI() {
    const ZVUserAudit& entry = *cellData->modelData;
    dateText->SetText(base::DateTimeHelper::ToReadableDateString(SecondsAgo(entry), false, true, true) +
                      Translate(" ago"));
    contentText->SetText(entry.ToString(Rules()));
}

void JournalScrollPanelController::UpdateJournal(const std::vector<Ref<ZVUserAudit>>& entries) {
    data = entries;
    Run(Reload());
}

Routine JournalScrollPanelController::Reload() {
    co_await EndOfFrame();
    ReloadData();
}

void ProfileJournalTab::UpdateUI(UpdatingIndicator& indicator) {
    const auto entries = ZVUserAudit::GetShowableAudits(DataController::Instance()->UserAudits());
    if (!entries.empty()) {
        Hide(indicator);
        return _journalScrollPanelController->UpdateJournal(entries);
    }
    ShowEmpty(indicator, Translate("No Journal entries"));
    _journalScrollPanelController->ClearAllCells();
}

}  // namespace client
