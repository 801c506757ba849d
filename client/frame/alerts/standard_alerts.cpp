// Messages and questions. Alerts with prices and rewards are in cells/, those about the account in net/account/.
#include "client/frame/alerts/standard_alerts.h"

#include "base/texts.h"
#include "client/frame/alerts/alert_elements.h"
#include "client/frame/analytics_manager.h"
#include "client/frame/audio/sound_manager.h"
#include "client/frame/component_extensions.h"
#include "client/frame/open_panel.h"

using namespace engine;
using base::Translate;

namespace client {

// --- Messages

void AlertController::ShowOptionAlert(const std::function<void(ZVAlertPanel&)>& configAction) {
    Instance().ShowAlert("ZVAlertPanel", configAction);
}

void AlertController::ShowBasicAlert(const std::string& title, const std::string& content, Action dismissAction) {
    SoundManager::PlayErrorSound();
    ShowBasicAlert(title, content, "", {}, std::move(dismissAction));
}

void AlertController::ShowBasicAlert(const std::string& title, const std::string& content, const std::string& icon,
                                     std::optional<Colour> iconColor, Action dismissAction) {
    ShowOptionAlert([&](ZVAlertPanel& alert) {
        AddTexts(alert, title, content);
        alert.IconSprite = icon;
        alert.SetIconColor(iconColor.value_or(Colour()));
        AddDismissActionElement(alert, Translate("Ok"), dismissAction);
    });
}

void AlertController::ShowErrorAlert(const std::string& title, const std::string& content, Action dismissAction) {
    ShowBasicAlert(title, content, std::move(dismissAction));
    AnalyticsManager::LogServerErrorEvent(content);
}

void AlertController::ShowCollapsibleAlert(const std::string& title, const std::string& shortContent,
                                           const std::string& collapsibleLabel, const std::string& fullContent,
                                           Action dismissAction) {
    SoundManager::PlayErrorSound();
    ShowOptionAlert([&](ZVAlertPanel& alert) {
        AddTexts(alert, title, shortContent);
        AddCollapsibleTextElement(alert, fullContent, collapsibleLabel, "CollapsibleTextElement");
        AddDismissActionElement(alert, Translate("Ok"), dismissAction);
    });
}

void AlertController::ShowFullScreenIndicatorBlockAlert() {
    Instance().ShowAlert<FullScreenUpdateIndicatorAlert>("FullScreenUpdatingIndicator");
}

// --- Location

void AlertController::ShowGPSWaitAlert(const std::function<void(ZVAlertPanel&)>& initAction) {
    Instance().ShowAlert<ZVAlertPanel>("GPSAlertPanel", [&](ZVAlertPanel& alert) {
        AddTexts(alert, Translate("GPS Location"), Translate("Waiting for GPS to activate..."));
        alert.UserDismissible = false;
        alert.DefaultIconType = AlertIconType::None;
        if (initAction) initAction(alert);
    });
}

void AlertController::ShowGPSPrompt(Action dismissAction) {
    Instance().ShowAlert<ZVAlertPanel>("GPSAlertPanel", [&](ZVAlertPanel& alert) {
        AddTexts(alert, Translate("GPS Location"),
                 Translate("Velmora Dravik is a real world investment simulation game. GPS access is required to play. "
                           "Please allow Location Permissions when prompted."));
        alert.DefaultIconType = AlertIconType::None;
        AddDismissActionElement(alert, Translate("Ok"), dismissAction);
    });
}

// --- Questions

void AlertController::ShowResearchAlert(const std::string& title, const std::string& description) {
    ShowOptionAlert([&](ZVAlertPanel& alert) {
        AddTexts(alert, title, description);
        AddClosingOption(alert, Translate("View Research"), [] {
            constexpr int kResearchTab = 2;
            if (auto* door = dynamic_cast<ProfileDoor*>(&GameSceneController::CurrentUIController()))
                door->ProfileButtonClicked([](Object* panel) {
                    if (auto* profile = panel->Find<OpensOnTab>()) profile->initTabIndex = kResearchTab;
                });
        });
        AddDismissActionElement(alert, Translate("Cancel"));
    });
}

void AlertController::ShowQuitAlert() {
    ShowOptionAlert([](ZVAlertPanel& alert) {
        AddTexts(alert, Translate("Exit"), Translate("Are you sure you want to quit the game?"));
        AddClosingOption(alert, Translate("Yes"), GracefulQuit);
        AddDismissActionElement(alert, Translate("No"));
    });
}

}  // namespace client
