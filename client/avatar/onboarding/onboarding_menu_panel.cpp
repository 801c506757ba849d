#include "client/avatar/onboarding/onboarding_menu_panel.h"

#include "client/avatar/fitting/texture_to_png_helper.h"
#include "client/figure/poses.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/analytics_manager.h"
#include "client/frame/component_extensions.h"
#include "client/frame/open_panel.h"
#include "client/map/hud/main_scene_ui_controller.h"
#include "client/net/answer_handling.h"
#include "design/names/name_validators.h"
#include "model/user/user.h"

using namespace engine;
using namespace game;

namespace client {

namespace {

using Self = OnboardingMenuPanel;

constexpr float kPulse = 1.2f;
constexpr double kPulseSeconds = .2;

void ShowRefusal(const ApiResponseBase& answer) {
    // Where no answer came, the request routine makes one up, with its technical details.
    if (!answer.status || answer.status->info.str().find("Endpoint: ") != std::string::npos)
        return AlertController::ShowBasicAlert(Translate("Internal Error"),
                                               "An internal error occurred. Please contact support.");
    AlertController::ShowBasicAlert(Translate("Oops"),
                                    answer.status->code == ApiStatusCode::UserNameExists
                                        ? Translate("This username is already in use. Please try another one.")
                                        : answer.status->info.str());
}

}  // namespace

void Self::Bind(Binder& binder) {
    MenuPanel::Bind(binder);
    BIND(binder, panelCanvasGroup, suburbText, maleGenderToggle, femaleGenderButton, usernameInputField,
         usernameInputFieldImage, usernameInputFieldNormalColor, usernameInputFieldErrorColor, photo_,
         &Self::GenderButtonToggled, &Self::UsernameTextChanged, &Self::CustomiseButtonPressed,
         &Self::ConfirmButtonPressed);
}

void Self::OnStart() {
    photo_->GetStudio().Frame(models::kFace - Vec3(0, .06f, 0), models::kHeadSize * 1.5f, 6, 2);
    constexpr int kWidth = 256, kHeight = 48;  // a white picture takes any colour
    usernameInputFieldImage->SetSprite(
        Sprite::Make({kWidth, kHeight, std::vector<std::uint8_t>(4 * kWidth * kHeight, 255)}));
    maleGenderToggle->SetOn(true);
    UpdateModel();
    ShowSuburb();
}

// A hit by a thrown item brings the player's record as the server has it, which knows nothing of the card yet.
void Self::OnUpdate(const Frame& frame) {
    MenuPanel::OnUpdate(frame);
    if (IsShown() && CurrentPlayer() && CurrentPlayer()->genderType != _genderType) UpdateModel();
}

void Self::ShowSuburb() { suburbText->SetText(CurrentPlayer() ? CurrentPlayer()->suburb.str() : ""); }

void Self::GenderButtonToggled() {
    if (maleGenderToggle->IsOn()) GenderSelected(GenderType::Male);
    else if (femaleGenderButton->IsOn()) GenderSelected(GenderType::Female);
}

void Self::GenderSelected(GenderType gender) {
    if (std::exchange(_genderType, gender) != gender) UpdateModel();
}

// The figure on the map follows the record.
void Self::UpdateModel() {
    if (!CurrentPlayer()) return;
    answer_handling::ChangeUser([this](ZVUser& user) {
        user.genderType = _genderType;
        user.SetUserLookConfig(look_);
    });
    photo_->Characters().Show(_genderType, CurrentPlayer()->GetUserLookConfig());
}

void Self::CustomiseButtonPressed() {
    if (auto* editor = OpenPanel<CustomiseCharacterMenuPanel>("CustomiseCharacterMenuPanel"))
        editor->editConfirmedAction.Connect(*this, std::bind_front(&Self::EditConfirmedAction, this));
}

void Self::EditConfirmedAction(const UserLookConfig& look) {
    look_ = Clone(look);  // the editor goes on with its own
    UpdateModel();
}

bool Self::ValidateData() {
    if (!maleGenderToggle->IsOn() && !femaleGenderButton->IsOn()) {
        for (const auto& toggle : {maleGenderToggle, femaleGenderButton})
            Pulse(toggle->GetObject(), kPulse, kPulseSeconds);
        return false;
    }
    const std::string& name = usernameInputField->Text();
    std::string message;
    if (QuorbitValidator::UserNameValidator(name, message)) return true;
    if (name.empty()) {
        Pulse(*usernameInputField->GetObject().Parent(), kPulse, kPulseSeconds);
        PulseColor(*usernameInputFieldImage, usernameInputFieldErrorColor, usernameInputFieldNormalColor,
                   kPulseSeconds);
        GetRect().GetScreen().SetFocus(usernameInputField.Get());
    } else {
        AlertController::ShowBasicAlert("Invalid Username", message);
    }
    return false;
}

void Self::ConfirmButtonPressed() {
    const ZVUser* player = CurrentPlayer();
    if (!player || !ValidateData()) return;
    panelCanvasGroup->GetRect()->interactable = false;
    APIController::Instance()->OneStepSetAccount(
        _genderType, usernameInputField->Text(), player->suburb.str(), Clone(*player->GetUserLookConfig()),
        {*this, [this](std::string, bool success, int) { Answered(success); }}, ShowRefusal);
}

void Self::Answered(bool success) {
    panelCanvasGroup->GetRect()->interactable = true;
    if (!success || !CurrentPlayer()) return;
    TellTutorial(TutorialPlayerAction::ConfirmOnboarding);
    PortraitBooth::PhotographPlayer();
    MenuPanel::CloseMenu();
    AnalyticsManager::LogSelectUsernameEvent(CurrentPlayer()->userName.str());
}

// ---- The editor's panel

void CustomiseCharacterMenuPanel::Bind(Binder& binder) {
    MenuPanel::Bind(binder);
    BIND(binder, raceSelectController);
}

void CustomiseCharacterMenuPanel::OnCreate() {
    MenuPanel::OnCreate();
    raceSelectController->ConfirmBtOnClickDelegate.Connect(*this, [this] { ConfirmChanges(); });
    raceSelectController->BackBtOnClickDelegate.Connect(*this, [this] { HandleClose(); });
}

void CustomiseCharacterMenuPanel::ConfirmChanges() {
    editConfirmedAction.Raise(*raceSelectController->GetOutlookValues());
    CloseMenu();
    raceSelectController->ResetCameraDirection();
}

void OnboardingUsher::OnStart() {
    if (!MainSceneUIController::instance) return;
    MainSceneUIController::instance->arrived.Connect(*this, [] {
        // The tutorial opens it by itself.
        if (CurrentPlayer() && CurrentPlayer()->IsNewUser() && !IsTutorialRunning()) OpenPanel("OnboardingMenuPanel");
    });
}

}  // namespace client
