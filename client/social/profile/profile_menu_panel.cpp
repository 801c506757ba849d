#include "client/social/profile/profile_menu_panel.h"

#include "client/cells/profile_tab.h"
#include "client/frame/audio/sound_manager.h"
#include "client/frame/open_panel.h"
#include "client/frame/text/translate.h"
#include "client/map/hud/user_info_bar.h"
#include "client/net/current.h"

using namespace engine;

namespace client {

// --- The tabs

void ProfileTabPanelController::Bind(Binder& binder) {
    BaseTabPanelController::Bind(binder);
    BIND(binder, updatingIndicator);
}

void ProfileTabPanelController::OnStart() {
    BaseTabPanelController::OnStart();
    if (CurrentPlayer())
        _modelUpdateTracker.AddTracker(DataController::Instance()->CurrentUserRecord(),
                                       [this] { UpdateUI(SelectedTab()); });
}

void ProfileTabPanelController::ChangeTab(int index) {
    BaseTabPanelController::ChangeTab(index);
    if (index == SelectedTab()) TabChanged(index);
}

void ProfileTabPanelController::UpdateUI(int index) {
    const Object* content = index >= 0 ? ContentOf(index) : nullptr;
    auto* tab = content ? content->Find<ProfileTab>() : nullptr;
    if (!tab || !CurrentPlayer()) return;
    updatingIndicator->ReloadPressedAction = [this, index] { UpdateUI(index); };
    tab->UpdateUI(*updatingIndicator);
}

// --- The panel

void ProfileMenuPanel::Bind(Binder& binder) {
    MenuPanel::Bind(binder);
    BIND(binder, userInfoBar, locationText, propertiesText, profileTabPanelController,
         &ProfileMenuPanel::SettingsButtonClicked, &ProfileMenuPanel::HelpButtonClicked);
}

void ProfileMenuPanel::OnStart() {
    const game::ZVUser* player = CurrentPlayer();
    if (!player) return;
    const DataController& data = *DataController::Instance();
    userInfoBar->UpdateModel(data.CurrentUserRecord());
    locationText->SetText(player->city.str());
    locationText->GetObject().Parent()->SetActive(!player->city.empty());
    propertiesText->SetText(Translate("Properties: {0}", data.CurrentUserDivisions().size()));
    profileTabPanelController->ChangeTab(initTabIndex);
    if (IsTutorialRunning()) TellTutorial(TutorialPlayerAction::TapOnProfileButton);
}

void ProfileMenuPanel::HandleClose() {
    MenuPanel::HandleClose();
    SoundManager::FadeInMainMusic();
}

void ProfileMenuPanel::SettingsButtonClicked() { OpenPanel("SettingsMenuPanel"); }

void ProfileMenuPanel::HelpButtonClicked() {
    AlertController::ShowBasicAlert(Translate("Sorry"), Translate("This feature is coming soon!"));
}

}  // namespace client
