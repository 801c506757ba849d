#include "client/net/account/login_buttons.h"

#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/open_panel.h"
#include "client/net/account/account_panels.h"
#include "client/net/api_controller.h"
#include "client/net/data_controller.h"
#include "client/net/sign_in_services.h"
#include "model/user/user.h"

using namespace engine;
using base::Translate;

namespace client {

void QuorIDLoginButton::Bind(Binder& binder) { BIND(binder, button, registerMode, &QuorIDLoginButton::ButtonClicked); }

void QuorIDLoginButton::OnEnable() {
    UpdateUI();
    if (const auto data = DataController::Instance())
        _modelUpdateTracker.AddTracker(data->CurrentUserRecord(), [this] { UpdateUI(); });
    Run(_modelUpdateTracker.CheckEnumerator());
}

void QuorIDLoginButton::UpdateUI() {
    if (AuthController::IsLoggedIntoQuorID()) button->SetText(Translate("Manage Account"));
    else button->SetText(registerMode ? Translate("Email") : Translate("Login/Register"));
}

void QuorIDLoginButton::ButtonClicked() {
    using enum LoginMenuPanel::PanelMode;
    if (AuthController::IsLoggedIntoQuorID()) OpenPanel("QuorIDMenuPanel");
    else LoginMenuPanel::Open(registerMode ? EmailRegister : Register);
}

void FacebookLoginButton::Bind(Binder& binder) {
    QuorIDLoginButton::Bind(binder);
    BIND(binder, linkedIcon, logsIn_);
}

void FacebookLoginButton::UpdateUI() {
    const bool isLinked = AuthController::IsLoggedIntoFacebook();
    button->SetInteractable(!isSigningIn_ && !(isLinked && AuthController::IsLoggedIntoQuorID()));
    button->SetText(isLinked ? Translate("Facebook Linked") : Translate("Login with Facebook"));
    if (linkedIcon) linkedIcon->SetActive(isLinked);
}

void FacebookLoginButton::ButtonClicked() {
    isSigningIn_ = true;
    UpdateUI();
    const auto answered = [self = Handle(*this)](const std::string& message, bool success, int errorCode) {
        if (self) {
            self->isSigningIn_ = false;
            self->UpdateUI();
        }
        const bool isToldAlready = APIController::Instance()->failureAlerts.IsShown();  // the game server refused
        if (success)
            AlertController::ShowBasicAlert(
                Translate("Login Successful!"),
                Translate("You've successfully logged in with Facebook. Your account is now linked."));
        else if (errorCode != static_cast<int>(AuthErrors::UserCanceled) && !isToldAlready)
            AlertController::ShowErrorAlert(Translate("Login Error"), message);
    };
    // The player may close the panel meanwhile, and still has to hear how it went.
    const PlainHandler handler{*APIController::Instance(), answered};
    logsIn_ ? AuthController::LoginToLinkedAccount(handler) : AuthController::FacebookLogin(handler);
}

}  // namespace client
