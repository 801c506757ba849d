#include "client/map/hud/level_up_presenter.h"

#include "client/frame/alerts/alert_elements.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/analytics_manager.h"
#include "client/frame/feature_manager.h"
#include "client/frame/text/translate.h"
#include "client/map/hud/level_up_alerts.h"
#include "client/map/hud/main_scene_ui_controller.h"
#include "client/map/player/player_manager.h"
#include "client/net/account/account_panels.h"
#include "client/net/channels/message_manager.h"
#include "model/user/user_items.h"

using namespace engine;

namespace client {

namespace {

constexpr int kReviewLevel = 5, kRegisterLevel = 6;

}  // namespace

void LevelUpPresenter::OnStart() {
    const auto messages = MessageManager::Instance();
    if (!messages) return;
    messages->OnNewLevelUpMessageReceived.Connect(*this, [this](const Message& message) {
        if (hasArrived_) Add(message);  // otherwise it is among the unread ones
    });
    MainSceneUIController::instance->arrived.Connect(*this, [this, messages] {
        hasArrived_ = true;
        for (const Message& message : messages->InboxMessageFilterProcess(game::InBoxMessageType::LevelUp, true))
            Add(message);
    });
}

// An answer and a channel may both bring the same message.
void LevelUpPresenter::Add(const Message& message) {
    if (!known_.insert(message->inBoxMessageId.str()).second) return;
    waiting_.push_back(message);
    if (!showing_) showing_ = Run(ShowLevelUpPanels());
}

bool LevelUpPresenter::IsBuying() {
    return awaited_ || (PlayerManager::Instance() && PlayerManager::Instance()->isPosing);
}

Routine LevelUpPresenter::ShowLevelUpPanels() {
    co_await NextFrame();  // not in the middle of the merge that has brought the message
    while (!waiting_.empty()) {
        while (IsBuying()) co_await NextFrame();
        const Message message = waiting_.front();
        waiting_.pop_front();
        OnLevelUpMessage(message);
        co_await Seconds(kSecondsApart);
    }
}

void LevelUpPresenter::OnLevelUpMessage(const Message& message) {
    int level = 0;
    const bool isNumber = engine::ParseText(message->argument.str(), level);
    const auto reward = LevelUpReward(message->rewardString.str());
    const Handle<MainSceneUIController> hud = MainSceneUIController::instance;
    const auto flyReward = [hud, reward] {
        if (hud) hud->StartFlyingResourceAnimation(hud->GetRect(), *reward);
    };
    AlertController::Instance().ShowAlert<FullScreenLvlUpController>(
        "FullScreenLevelUpPanel", [&](FullScreenLvlUpController& alert) {
            alert.SetUpFullScreenLvlUpPanel(message->argument.str(), message->rewardString.str());
            alert.CloseAction = flyReward;
        });
    MessageManager::Instance()->ArchiveMessage(*message);
    if (!isNumber) return;
    if (level == kRegisterLevel) ShowRegisterPrompt();
    if (level == kReviewLevel) ShowReviewPrompt();
    AnalyticsManager::LogLevelUpEvent(level);
}

void LevelUpPresenter::ShowRegisterPrompt() {
    AlertController::ShowOptionAlert([](ZVAlertPanel& alert) {
        AddTitleElement(alert, Translate("Register Account"));
        AddDescriptionElement(alert, Translate("Register an account to avoid losing progress"));
        AddOptionActionElement(alert, Translate("Register"), [&alert] {
            LoginMenuPanel::Open(LoginMenuPanel::PanelMode::Login);
            alert.DismissAlert();
        });
        AddDismissActionElement(alert, Translate("No"));
    });
}

void LevelUpPresenter::ShowReviewPrompt() {
    AlertController::ShowOptionAlert([](ZVAlertPanel& alert) {
        alert.DefaultIconType = AlertIconType::LovePig;
        AddDescriptionElement(alert, Translate("Do you enjoy Velmora Dravik?"));
        AddOptionActionElement(alert, Translate("Yes, I do!"), [&alert] {
            App::Current().device.OpenLink(Configuration::AppStoreLink());
            alert.DismissAlert();
        });
        AddDismissActionElement(alert, Translate("No, I don't."));
    });
}

}  // namespace client
