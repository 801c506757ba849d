// A page of the player's own profile. The floor that has its list derives from this, and makes the class the root of
// the page's template: ProfileInventoryTab, ProfileJournalTab, ProfileResearchTab or ProfileAchievementsTab.
//
//     void ProfileJournalTab::UpdateUI(UpdatingIndicator& indicator) {
//         const auto entries = ...;
//         list_->UpdateJournal(entries);
//         entries.empty() ? ShowEmpty(indicator, Translate("No Journal entries")) : Hide(indicator);
//     }
#pragma once

#include "client/frame/widgets/updating_indicator.h"

namespace client {

class ProfileTab : public engine::Component {
public:
    // When the tab is chosen, when the player's record has changed, and for "Try Again". All tabs share the indicator,
    // so an answer that comes when this tab is no longer active has to leave it alone.
    // As it is here, it tells the player that the page is still being built.
    virtual void UpdateUI(UpdatingIndicator& indicator);

protected:
    static void Hide(UpdatingIndicator& indicator) { indicator.GetObject().SetActive(false); }
    static void ShowLoading(UpdatingIndicator& indicator) { Show(indicator, UpdatingIndicator::State::Loading); }
    static void ShowEmpty(UpdatingIndicator& indicator, const std::string& text);
    static void ShowError(UpdatingIndicator& indicator, const std::string& text);

private:
    static void Show(UpdatingIndicator& indicator, UpdatingIndicator::State state);
};

}  // namespace client
