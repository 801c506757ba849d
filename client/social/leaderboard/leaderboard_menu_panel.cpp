#include "client/social/leaderboard/leaderboard_menu_panel.h"

#include "api/account/user_service.h"
#include "api/social/leader_board_service.h"
#include "client/frame/text/translate.h"
#include "client/frame/widgets/updating_indicator.h"
#include "client/net/api_controller.h"
#include "client/net/current.h"
#include "client/net/data_controller.h"
#include "client/net/tutorial.h"
#include "model/user/user_ability.h"

using namespace engine;
using game::LeaderBoardType;
using Rows = base::List<game::ZVLeaderBoardUserData>;

namespace client {

namespace {

constexpr int64_t kNoHighlight = -1, kRowsOfBoard = 100;

}  // namespace

// --- The list

// Only the last board that was asked for is shown, however late an earlier one comes.
void LeaderboardScrollviewController::UpdateLeaderboard(LeaderBoardType type, int64_t rankToHighlight,
                                                        UpdatedAction action) {
    highlightedRank = rankToHighlight;
    data.clear();
    ReloadData();
    updatedAction = std::move(action);
    if (downloadObject) downloadObject->Invalidate();
    const ListHandler<game::ZVLeaderBoardUserData> handler(
        *this, [this](const Rows& rows, const std::string&, bool success, int) { LeaderboardReceived(rows, success); });
    downloadObject = handler;
    APIController::Instance()->QueryLeaderboard(type, handler);
}

void LeaderboardScrollviewController::LeaderboardReceived(const Rows& rows, bool success) {
    if (success) data = rows.Get();
    std::ranges::stable_sort(data, std::greater(), [](const auto& row) { return row->score; });
    ReloadData();
    constexpr int kFirstBelowTop = 3;  // the first two are in sight anyway
    if (highlightedRank >= kFirstBelowTop && highlightedRank <= std::ssize(data))
        SnapToDataIndex(int(highlightedRank) - 2);
    updatedAction(success, int(data.size()));
}

// --- The panel

void LeaderboardMenuPanel::Bind(Binder& binder) {
    MenuPanel::Bind(binder);
    BIND(binder, leaderboardScrollviewController, countryButtonText, suburbButtonText, updatingIndicator,
         tabPanelController);
}

void LeaderboardMenuPanel::OnEnable() { TellTutorial(TutorialPlayerAction::TapOnLeaderboard); }

// With the first board on which the player stands.
void LeaderboardMenuPanel::OnStart() {
    tabPanelController->areaFilterDelegate.Connect(*this, [this](int tab) { LeaderboardButtonClicked(tab); });
    const auto& ranks = DataController::Instance()->UserRank();
    const game::UserRank none, &rank = ranks && ranks->userRank ? *ranks->userRank : none;
    const auto open = [&](int tab, int64_t highlight) {
        tabPanelController->ChangeTab(tab);
        UpdateLeaderboard(static_cast<LeaderBoardType>(tab + 1), highlight);
    };
    if (rank.globalRank <= kRowsOfBoard) open(0, rank.globalRank);
    else if (rank.countryRank <= kRowsOfBoard) open(1, rank.countryRank);
    else if (rank.suburbRank > kRowsOfBoard) UpdateLeaderboard(LeaderBoardType::Global, kNoHighlight);
    else open(2, rank.suburbRank);
    countryButtonText->SetText(rank.country.str());
    suburbButtonText->SetText(rank.suburb.str());
}

void LeaderboardMenuPanel::LeaderboardButtonClicked(int tab) {
    UpdateLeaderboard(static_cast<LeaderBoardType>(tab + 1), kNoHighlight);
}

void LeaderboardMenuPanel::UpdateLeaderboard(LeaderBoardType type, int64_t highlightRank) {
    updatingIndicator->GetObject().SetActive(true);
    updatingIndicator->SetState(UpdatingIndicatorState::Loading);
    const auto updated = [this, type](bool success, int rowCount) {
        if (success && rowCount > 0) return updatingIndicator->GetObject().SetActive(false);
        if (success) {
            updatingIndicator->EmptyString = Translate("No leaderboard data at this time");
            return updatingIndicator->SetState(UpdatingIndicatorState::EmptyData);
        }
        updatingIndicator->ErrorString = Translate("Failed to load leaderboard");
        updatingIndicator->ReloadPressedAction = [this, type] { UpdateLeaderboard(type, kNoHighlight); };
        updatingIndicator->SetState(UpdatingIndicatorState::Error);
    };
    leaderboardScrollviewController->UpdateLeaderboard(type, highlightRank, updated);
}

}  // namespace client
