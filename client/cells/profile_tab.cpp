#include "client/cells/profile_tab.h"

#include "client/frame/text/translate.h"

namespace client {

void ProfileTab::UpdateUI(UpdatingIndicator& indicator) {
    ShowEmpty(indicator, Translate("Our builders are still working on this, so please look in again soon!"));
}

void ProfileTab::ShowEmpty(UpdatingIndicator& indicator, const std::string& text) {
    indicator.EmptyString = text;
    Show(indicator, UpdatingIndicator::State::EmptyData);
}

void ProfileTab::ShowError(UpdatingIndicator& indicator, const std::string& text) {
    indicator.ErrorString = text;
    Show(indicator, UpdatingIndicator::State::Error);
}

void ProfileTab::Show(UpdatingIndicator& indicator, UpdatingIndicator::State state) {
    indicator.SetState(state);
    indicator.GetObject().SetActive(true);
}

}  // namespace client
