#include "client/social/profile/profile_menu_panel.h"

#include "client/cells/profile_tab.h"
#include "client/frame/alerts/alert_elements.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/audio/sound_manager.h"
#include "client/frame/open_panel.h"
#include "client/frame/rules.h"
#include "client/frame/text/translate.h"
#include "client/map/hud/user_info_bar.h"
#include "client/net/api_controller.h"
#include "client/net/current.h"
#include "client/net/data_controller.h"
#include "design/config/default_config.h"
#include "design/config/player_defaults.h"
#include "design/costs/cost_reward.h"
#include "model/user/user.h"

using namespace engine;

namespace client {

namespace {

base::Ref<game::CostRewardItem> InfluencePerCode() {
    return std::make_shared<game::CostRewardItem>("influence", Rules().Config().userDefault->respectRewardPerCode);
}

}  // namespace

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
         &ProfileMenuPanel::SettingsButtonClicked, &ProfileMenuPanel::HelpButtonClicked,
         &ProfileMenuPanel::RedeemButtonClicked, &ProfileMenuPanel::ShareButtonClicked);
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

// --- Referral codes

void ProfileMenuPanel::RedeemButtonClicked() {
    AlertController::ShowOptionAlert([this](ZVAlertPanel& alert) {
        alert.DefaultIconType = AlertIconType::Gift;
        AddDescriptionElement(alert, Translate("Enter referral code to earn Influence."));
        AddRedeemActionElement(alert, "Redeem", [&alert, panel = Handle(this)](TextInput& input) {
            if (panel)
                APIController::Instance()->AddInfluenceCode(
                    input.Text(),
                    {*panel, [panel](auto, bool success, int) { panel->HandleAddingInfluenceCode(success); }});
            alert.DismissAlert();
        });
        AddDescriptionElement(alert, Translate("Referral codes are single use."));
        AddDismissActionElement(alert, Translate("Cancel"));
    });
}

void ProfileMenuPanel::HandleAddingInfluenceCode(bool success) {
    if (!success) return AlertController::ShowBasicAlert("Redeem failed", Translate("Invalid code."));
    game::CostRewardObject reward;
    reward.allItems = {InfluencePerCode()};
    AlertController::ShowRewardAlert(reward, Translate("Code successfully redeemed!"));
}

void ProfileMenuPanel::ShareButtonClicked() {
    const game::ZVUser* player = CurrentPlayer();
    if (!player) return;
    const std::string code = player->influenceCode.str();
    AlertController::ShowOptionAlert([&](ZVAlertPanel& alert) {
        alert.DefaultIconType = AlertIconType::Share;
        AddDescriptionElement(alert,
                              Translate("Sharing your referral code with a friend will give you both Influence."));
        AddCostRewardCenterElement(alert, "", *InfluencePerCode());
        AddDescriptionElement(alert, Translate("{0}: {1}", Translate("Your Referral Code"), code));
        AddCopyLinkElement(alert, APIController::InfluenceDeepLink() + code);
        AddButtonImageAlertActionElement(alert, Translate("Redeem"), AlertIconStyle::Redeem,
                                         [&alert, panel = Handle(this)] {
                                             if (panel) panel->RedeemButtonClicked();
                                             alert.DismissAlert();
                                         });
        AddDismissActionElement(alert, Translate("Cancel"));
    });
}

}  // namespace client
