// The alerts about the player's account, and about other players.
#include "client/frame/alerts/alert_elements.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/net/account/account_panels.h"
#include "client/net/api_controller.h"
#include "client/net/current.h"
#include "client/net/data_controller.h"
#include "engine/app.h"
#include "model/user/user.h"

using namespace engine;
using base::Translate;

namespace client {

namespace {

bool IsRegistered() { return SignedInUser() && !SignedInUser()->quorId.empty(); }

void OpenLogin() { LoginMenuPanel::Open(LoginMenuPanel::PanelMode::Login); }

void LogOut() {
    PlainHandler waiting;
    AlertController::ShowOptionAlert([&](ZVAlertPanel& alert) {
        AddTitleElement(alert, Translate("Logging Out..."));
        waiting = {alert, [&alert](const std::string&, bool, int) { alert.DismissAlert(); }};
        alert.CloseAction = [waiting] { waiting->Invalidate(); };  // its object may be another alert by then
    });
    App::Current().PreparePicture("loadingEvening");  // which follows the answer at once
    APIController::Instance()->SendLogoutRequest(waiting);
}

void ShowVerificationSent() {
    AlertController::ShowOptionAlert([](ZVAlertPanel& alert) {
        AddTexts(
            alert, Translate("Verification Email Sent"),
            Translate(
                "We just sent you an email containing the verification link. Be sure to also check your spam folder."));
        AddClosingOption(alert, Translate("I've clicked the link"),
                         [] { GameSceneController::CurrentSceneController().ReloadGame(); });
        AddDismissActionElement(alert, Translate("Cancel"));
    });
}

void Block(const std::string& userId, const std::string& title, const std::string& message) {
    AlertController::ShowBasicAlert(title, message);
    DataController::Instance()->BlockUser(userId);
}

}  // namespace

// --- The account

bool AlertController::ShowRegisterAlert() {
    if (IsRegistered() && SignedInUser()->isEmailVerified) return false;
    ShowOptionAlert([](ZVAlertPanel& alert) {
        if (IsRegistered()) {
            AddTexts(alert, Translate("Email Verification Required"),
                     Translate("You need to verify your account email before you can do this"));
            AddClosingOption(alert, Translate("Verify Email"), ShowVerifyEmailLinkAlert);
        } else {
            AddTexts(alert, Translate("Registration Required"),
                     Translate("You need to register your account before you can do this"));
            AddClosingOption(alert, Translate("Register"), OpenLogin);
        }
        AddDismissActionElement(alert, Translate("Ok"));
    });
    return true;
}

void AlertController::ShowVerifyEmailLinkAlert() {
    APIController& api = *APIController::Instance();
    api.SendEmailVerificationLink({api, [](const std::string&, bool success, int) {
                                       if (success) ShowVerificationSent();  // a failure has an alert of its own
                                   }});
}

void AlertController::ShowLogoutAlert() {
    ShowOptionAlert([](ZVAlertPanel& alert) {
        AddTexts(alert, Translate("Logout?"),
                 IsRegistered()
                     ? Translate("Are you sure you want to logout?")
                     : Translate("By logging out all progress will be lost. Are you sure you want to do this?"));
        AddOptionActionElement(alert, Translate("Logout"), [&alert] {
            alert.DismissAlert();
            LogOut();
        });
        AddDismissActionElement(alert, Translate("Cancel"));
    });
}

// --- Other players

void AlertController::ShowReportUserAlert(const game::ZVUser& user) {
    ShowReportUserAlert(user.userName.str(), user.userId.str());
}

void AlertController::ShowReportUserAlert(const std::string& username, const std::string& userId) {
    ShowOptionAlert([&](ZVAlertPanel& alert) {
        AddTexts(alert, Translate("User: {0}", username), Translate("What would you like to do?"));
        AddClosingOption(alert, Translate("Ignore User"), [=] {
            Block(userId, Translate("User Ignored"), Translate("You'll no longer see messages from {0}", username));
        });
        AddClosingOption(alert, Translate("Report Abuse"), [=] { ShowReportAbuseAlert(username, userId); });
        AddDismissActionElement(alert, Translate("Cancel"));
    });
}

// The server takes no reports: whatever the reason, the player is blocked on this device.
void AlertController::ShowReportAbuseAlert(const std::string& username, const std::string& userId) {
    const auto report = [=] {
        Block(userId, Translate("User Reported"), Translate("{0} has been reported!", username));
    };
    ShowOptionAlert([&](ZVAlertPanel& alert) {
        AddTexts(alert, Translate("Report Abuse"), Translate("What would you like to report {0} for?", username));
        for (const char* reason : {"Spam", "Abusive Behaviour", "Offensive Username"})
            AddClosingOption(alert, Translate(reason), report);
        AddDismissActionElement(alert, Translate("Cancel"));
    });
}

}  // namespace client
