#include "client/map/hud/user_info_bar.h"

#include "client/frame/text/translate.h"
#include "model/user/user.h"

using namespace engine;

namespace client {

void UserInfoBar::OnStart() {
    if (xpBar) xpBar->GetObject().SetActive(showXpBar);
    if (xpRing_) xpRing_->GetObject().SetActive(showXpBar);
}

void UserInfoBar::UpdateModel(base::Ref<const game::ZVUser> user) {
    _user = std::move(user);
    usernameText->SetText(_user ? _user->userName.str() : "");
    ShowLevel();
}

Routine UserInfoBar::KeepUpToDate() {
    for (;;) {
        ShowLevel();
        co_await Seconds(UpdatePeriod);
    }
}

void UserInfoBar::ShowLevel() {
    if (!_user) return;
    const game::UserXpObject xp = _user->UserXpObject();
    levelText->SetText(std::to_string(std::max(xp.currentLevel, 1)));
    if (!showXpBar) return;
    const int64_t gained = xp.xpProcessedForNextLevel, required = xp.xpRequiredForNextLevel;
    const float share = required > 0 ? static_cast<float>(gained) / static_cast<float>(required) : 0;
    if (xpBarText) xpBarText->SetText(Fill("{0}/{1}", gained, required));
    if (xpBar) xpBar->SetFillPercentage(share);
    if (xpRing_) xpRing_->SetShare(share);
}

}  // namespace client
