#include "client/net/account/account_panels.h"

#include "base/texts.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/feature_manager.h"
#include "client/net/account/login_buttons.h"
#include "client/net/api_controller.h"
#include "client/net/data_controller.h"
#include "client/net/sign_in_services.h"
#include "design/names/storage_names.h"
#include "model/user/user.h"

using namespace engine;
using base::Translate;

namespace client {

namespace {

// Keyboards of phones like to add a blank.
std::string AddressIn(const TextInput& input) { return std::string(base::Trimmed(input.Text())); }

std::string Fact(std::string_view label, const std::string& value) {
    return TextBlock::Escape(Translate(label)) + ": <b>" + TextBlock::Escape(value) + "</b>";
}

}  // namespace

// ---- Registering and logging in

void LoginMenuPanel::Open(PanelMode mode) {
    const auto* top = dynamic_cast<LoginMenuPanel*>(MenuPanelController::GetVisibleMenuPanel());
    if (top && top->currentPanelMode == mode) return;
    MenuPanelContainer& container = *GameSceneController::CurrentUIController().GetMenuPanelContainer();
    if (Object* panel = MenuPanelController::OpenMenuPanel("LoginMenuPanel", container, true))
        panel->Find<LoginMenuPanel>()->SetPanelMode(mode);
}

void LoginMenuPanel::Bind(Binder& binder) {
    MenuPanel::Bind(binder);
    BIND(binder, quorIDBanner, descriptionText, registerORText, loginORText, receiveMarketingEmailsText, confirmButton,
         loginExistingText, registerNewText_, registerUIContainer, registerEmailUIContainer, loginUIContainer,
         loginSocialUIContainer, tick, registerEmailInput, registerPasswordInput, registerPasswordVerifyInput,
         loginEmailInput, loginPasswordInput, receiveMarketingEmails);
    BIND(binder, &LoginMenuPanel::InputStateChanged, &LoginMenuPanel::ActionButtonPressed,
         &LoginMenuPanel::LoginPressed, &LoginMenuPanel::RegisterPressed);
}

void LoginMenuPanel::OnCreate() {
    MenuPanel::OnCreate();
    for (const auto& input : {registerEmailInput, loginEmailInput}) input->SetPlaceholder(Translate("Email"));
    for (const auto& input : {registerPasswordInput, loginPasswordInput}) input->SetPlaceholder(Translate("Password"));
    registerPasswordVerifyInput->SetPlaceholder(Translate("Confirm password"));
    receiveMarketingEmailsText->SetText(Translate("Receive marketing emails."));
    for (const auto& label : {registerORText, loginORText}) label->SetText(Translate("OR"));
    loginExistingText->SetText(Translate("Login to Existing Account"));
    registerNewText_->SetText(Translate("Register a New Account"));
    SetPanelMode(currentPanelMode);
    if (const auto data = DataController::Instance())
        _modelUpdateTracker.AddTracker(data->CurrentUserRecord(), [this] { UserModelUpdated(); });
}

void LoginMenuPanel::SetPanelMode(PanelMode mode) {
    if (blockClosing) return;
    currentPanelMode = mode;
    const auto show = [this](std::string_view title, std::string_view description, std::string_view confirm) {
        quorIDBanner->SetTitleText(Translate(title));
        descriptionText->SetText(Translate(description));
        confirmButton->SetText(Translate(confirm));
    };
    if (mode == PanelMode::Login) show("LOGIN", "Login to an existing account.", "Login");
    else if (mode == PanelMode::Register) show("REGISTER", "Register to avoid losing your account.", "Register");
    else show("QuorID EMAIL", "Register using email/password below.", "Register");

    registerUIContainer->SetActive(mode == PanelMode::Register);
    registerEmailUIContainer->SetActive(mode == PanelMode::EmailRegister);
    loginUIContainer->SetActive(mode == PanelMode::Login);
    loginSocialUIContainer->SetActive(mode == PanelMode::Login);
    confirmButton->GetObject().SetActive(mode != PanelMode::Register);
    InputStateChanged();
}

bool LoginMenuPanel::IsFilledIn() const {
    switch (currentPanelMode) {
        case PanelMode::Login: return !loginEmailInput->Text().empty() && !loginPasswordInput->Text().empty();
        case PanelMode::EmailRegister:
            return !registerEmailInput->Text().empty() && !registerPasswordInput->Text().empty() &&
                   registerPasswordInput->Text() == registerPasswordVerifyInput->Text();
        default: return false;
    }
}

void LoginMenuPanel::InputStateChanged() {
    confirmButton->SetInteractable(!blockClosing && IsFilledIn());
    tick->SetActive(receiveMarketingEmails->IsOn());
}

void LoginMenuPanel::SetWaiting(bool isWaiting) {
    blockClosing = isWaiting;
    InputStateChanged();
}

void LoginMenuPanel::ActionButtonPressed() {
    if (blockClosing || !IsFilledIn()) return;
    currentPanelMode == PanelMode::Login ? Login() : Register();
}

void LoginMenuPanel::RegisterPressed() {
    const bool isOnChoice = MenuPanelController::GetOpenMenuPanelOfType<LoginMenuPanel>() != this;
    isOnChoice ? CloseMenu() : SetPanelMode(PanelMode::Register);
}

void LoginMenuPanel::Register() {
    const std::string email = AddressIn(*registerEmailInput);
    if (!game::SesEmailHelper::IsValidEmail(email))
        return AlertController::ShowBasicAlert(Translate("Invalid Email"),
                                               Translate("Please enter a valid email address."));
    SetWaiting(true);
    const auto answered = [this](const std::string&, bool success, int) {
        SetWaiting(false);
        if (!success) return;
        CloseMenu();
        AlertController::ShowBasicAlert(Translate("Registration Successful"),
                                        Translate("You've successfully registered a QuorID account!"));
    };
    APIController::Instance()->CreateAndBindToQuorId(email, registerPasswordInput->Text(),
                                                     receiveMarketingEmails->IsOn(), {*this, answered});
}

void LoginMenuPanel::Login() {
    SetWaiting(true);
    const auto answered = [this](const std::string&, bool success, int) {
        SetWaiting(false);
        if (success)
            GameSceneController::CurrentSceneController().ReloadGame();  // the device now leads to that account
    };
    APIController::Instance()->QuorIdEmailLogin(AddressIn(*loginEmailInput), loginPasswordInput->Text(),
                                                {*this, answered});
}

void LoginMenuPanel::UserModelUpdated() {
    if (!AuthController::IsLoggedIntoQuorID()) return;
    blockClosing = false;
    CloseMenu();
}

void LoginMenuPanel::CloseMenu() {
    if (blockClosing) return;
    _modelUpdateTracker.Cleanup();  // else it would close a second time while it leaves the screen
    MenuPanel::CloseMenu();
}

// The back key has taken it from the stack already.
void LoginMenuPanel::RemovedFromHierarchy() {
    if (blockClosing) HierarchyController::AddToHierarchy(*this);
    else MenuPanel::RemovedFromHierarchy();
}

// ---- The own account

void QuorIDMenuPanel::Bind(Binder& binder) {
    MenuPanel::Bind(binder);
    BIND(binder, quorIDBanner, usernameText, emailText, socialTitleText, logOutButton, facebookLoginButton,
         &QuorIDMenuPanel::LogOutClicked);
}

void QuorIDMenuPanel::OnEnable() {
    quorIDBanner->SetTitleText(Translate("MANAGE ACCOUNT"));
    socialTitleText->SetText(Translate("Link to social account:"));
    logOutButton->SetText(Translate("Logout"));
    const auto data = DataController::Instance();
    if (!data || !data->CurrentUser()) return;
    Fill();
    _modelUpdateTracker.AddTracker(data->CurrentUserRecord(), [this] { Fill(); });
    Run(_modelUpdateTracker.CheckEnumerator());
}

void QuorIDMenuPanel::Fill() {
    const game::ZVUser& player = *DataController::Instance()->CurrentUser();
    const std::string linked = player.GetAuthPlatformString();
    usernameText->SetText(Fact("Username", player.userName.empty() ? "—" : player.userName.str()));
    emailText->SetText(player.email.empty() ? Fact("Linked", linked) : Fact("QuorID Email", player.email.str()));
    emailText->GetObject().SetActive(!player.email.empty() || !linked.empty());
}

void QuorIDMenuPanel::LogOutClicked() { AlertController::ShowLogoutAlert(); }

// ---- Settings

void SettingsMenuPanel::Bind(Binder& binder) {
    MenuPanel::Bind(binder);
    BIND(binder, quorIDBanner, newAccountButton_, versionText, &SettingsMenuPanel::NewAccountPressed);
}

void SettingsMenuPanel::OnCreate() {
    MenuPanel::OnCreate();
    quorIDBanner->SetTitleText(Translate("SETTINGS"));
    newAccountButton_->SetText(Translate("New Account"));
    versionText->SetText(Translate("Version {0}", Configuration::AppVersion()));
}

void SettingsMenuPanel::NewAccountPressed() { AlertController::ShowLogoutAlert(); }

}  // namespace client
