#include "client/social/conglomerate/conglomerate_lists.h"

#include "client/frame/text/formatting.h"
#include "client/frame/widgets/updating_indicator.h"
#include "client/net/api_controller.h"
#include "client/social/conglomerate/conglomerate_icons.h"
#include "client/social/conglomerate/conglomerate_menu_panel.h"

using namespace engine;
using State = client::UpdatingIndicatorState;

namespace client {

namespace {

// The first three, then everybody else.
constexpr Colour kRankColours[] = {{0xFFE30BFF}, {0x8AE6FFFF}, {0xFFBE8FFF}, {0x2FE0E1FF}};
constexpr int kStripes = 3;

void Show(UpdatingIndicator& indicator, State state) {
    indicator.GetObject().SetActive(state != State::None);
    indicator.SetState(state);
}

void Forget(AssetHandler& loading) {
    if (loading) loading->Invalidate();
}

}  // namespace

// --- Search

void ConglomerateSearchCell::Bind(Binder& binder) {
    EnhancedScrollCellController::Bind(binder);
    BIND(binder, conglomerateNameText, founderText_, conglomerateIcon, applyButton,
         &ConglomerateSearchCell::JoinButtonPressed);
}

void ConglomerateSearchCell::UpdateUI() {
    const game::ZVConglomerate& conglomerate = *cellData->modelData;
    Forget(loading_);
    conglomerateNameText->SetText(conglomerate.conglomerateName.str());
    founderText_->SetText(conglomerate.ownerUserName.str());
    loading_ = ShowConglomerateIcon(*conglomerateIcon, conglomerate.iconAssetDesignId);
    applyButton->SetInteractable(ShouldEnableApplyButton);
}

void ConglomerateSearchCell::OnDisable() { Forget(loading_); }

void ConglomerateSearchCell::JoinButtonPressed() { ShowConglomerate(cellData->modelData->conglomerateId.str()); }

void ConglomerateSearchScrollerController::Bind(Binder& binder) {
    EnhancedScrollPanelController::Bind(binder);
    BIND(binder, indicator, isRecommendingMode);
}

void ConglomerateSearchScrollerController::OnStart() {
    EnhancedScrollPanelController::OnStart();
    indicator->ReloadPressedAction = [this] { SearchWithQuery(lastQuery); };
    if (isRecommendingMode) SearchWithQuery("");
}

void ConglomerateSearchScrollerController::SearchWithQuery(const std::string& query) {
    results.clear();
    lastQuery = query;
    ReloadData();
    Show(*indicator, State::Loading);
    if (searching_) searching_->Invalidate();
    const ListHandler<game::ZVConglomerate> handler(
        *this, [this](const auto& found, const std::string&, bool success, int) { ResultsReceived(found, success); });
    searching_ = handler;
    APIController::Instance()->SearchConglomerate(query, handler);
}

void ConglomerateSearchScrollerController::ResultsReceived(const base::List<game::ZVConglomerate>& found,
                                                           bool success) {
    Show(*indicator, !success ? State::Error : found.empty() ? State::EmptyData : State::None);
    if (!success) return;
    results = found.Get();
    ReloadData();
}

// --- The best

void ConglomerateLeaderboardCell::Bind(Binder& binder) {
    EnhancedScrollCellController::Bind(binder);
    BIND(binder, conglomerateNameText, conglomeratePositionText, conglomerateScoreText, membersText_, conglomerateIcon,
         conglomerateIconMask, conglomeratePositionStripe);
}

void ConglomerateLeaderboardCell::UpdateUI() {
    const game::ZVLeaderBoardConglomerateData& row = *cellData->modelData;
    Forget(loading_);
    conglomerateNameText->SetText(row.conglomerateName.str());
    conglomeratePositionText->SetText(base::Fill("#{0}", dataIndex + 1));
    conglomerateScoreText->SetText(ToFormattedString(row.score));
    membersText_->SetText(base::Fill("{0}/{1}", row.memberCount, row.memberCapacity));
    const Colour colour = kRankColours[std::min(dataIndex, kStripes)];
    conglomeratePositionStripe->GetObject().SetActive(dataIndex < kStripes);
    conglomeratePositionStripe->SetColour(colour);
    conglomerateIconMask->SetColour(colour);
    loading_ = ShowConglomerateIcon(*conglomerateIcon, row.iconAssetDesignId);
}

void ConglomerateLeaderboardCell::OnDisable() { Forget(loading_); }

void ConglomerateLeaderboardScrollerController::Bind(Binder& binder) {
    EnhancedScrollPanelController::Bind(binder);
    BIND(binder, indicator);
}

void ConglomerateLeaderboardScrollerController::OnStart() {
    EnhancedScrollPanelController::OnStart();
    UpdateData();
    indicator->ReloadPressedAction = [this] { UpdateData(); };
}

void ConglomerateLeaderboardScrollerController::UpdateData() {
    Show(*indicator, State::Loading);
    const auto received = [this](const auto& rows, const std::string&, bool success, int) {
        Show(*indicator, !success ? State::Error : rows.empty() ? State::EmptyData : State::None);
        if (!success || rows.empty()) return;
        leaderBoardConglomerateData = rows.Get();
        ReloadData();
    };
    APIController::Instance()->QueryConglomerateLeaderboard({*this, received});
}

}  // namespace client
