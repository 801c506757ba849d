#include "api/account/quorbit_account_service.h"
#include "client/app/samples.h"
#include "client/net/account/account_panels.h"
#include "client/net/account/login_buttons.h"
#include "client/net/sample_data.h"
#include "client/net/sign_in_services.h"
#include "model/user/user.h"

using namespace engine;

namespace client {

namespace {

// Over a shade, as the scene puts it, and after the player is there.
template <class Panel> Panel& Show(const std::string& name, Object& parent) {
    Object& shade = parent.AddChild("shade");
    shade.GetRect()->look = &App::Current().theme.GetLook("shade");
    Object& panel = *App::Current().templates.Create(name, parent);
    Animator::Of(panel).SetOn("PanelOpenInstant");
    return *panel.Find<Panel>();
}

void Write(LoginMenuPanel& panel, const std::string& input, const std::string& text) {
    panel.GetObject().FindByName(input)->Find<TextInput>()->SetText(text);
    panel.InputStateChanged();
}

void GiveAccount(DataController& data, bool isLinked) {
    game::BindEmailToQuorIdResponse answer;
    answer.quorId = "quor-1";
    if (isLinked)
        answer.platformUserInfoMapping.Edit()[AuthController::FacebookProviderId] =
            std::make_shared<game::OAuthPlatformUserInfo>();
    data.PopulateLoginData(answer);
    data.CurrentUser()->email = "mira.chen@example.com";
}

}  // namespace

void AddAccountSamples(Samples& samples) {
    using enum LoginMenuPanel::PanelMode;
    samples.Add("LoginMenuPanel register", [](Object& parent, const SampleTexts& texts) {
        UseSampleData(texts.person);
        Show<LoginMenuPanel>("LoginMenuPanel", parent).SetPanelMode(LoginMenuPanel::PanelMode::Register);
    });
    samples.Add("LoginMenuPanel email", [](Object& parent, const SampleTexts& texts) {
        UseSampleData(texts.person);
        auto& panel = Show<LoginMenuPanel>("LoginMenuPanel", parent);
        panel.SetPanelMode(EmailRegister);
        Write(panel, "registerEmailInput", "mira.chen@example.com");
        Write(panel, "registerPasswordInput", "long enough");
        Write(panel, "registerPasswordVerifyInput", "long enuf");
    });
    samples.Add("LoginMenuPanel login", [](Object& parent, const SampleTexts& texts) {
        UseSampleData(texts.person);
        auto& panel = Show<LoginMenuPanel>("LoginMenuPanel", parent);
        panel.SetPanelMode(Login);
        Write(panel, "loginEmailInput", "mira.chen@example.com");
        Write(panel, "loginPasswordInput", "long enough");
    });
    for (const bool isLinked : {false, true})
        samples.Add(isLinked ? "QuorIDMenuPanel linked" : "QuorIDMenuPanel",
                    [=](Object& parent, const SampleTexts& texts) {
                        GiveAccount(UseSampleData(texts.person), isLinked);
                        Show<QuorIDMenuPanel>("QuorIDMenuPanel", parent);
                    });
    samples.Add("SettingsMenuPanel", [](Object& parent, const SampleTexts& texts) {
        UseSampleData(texts.person);
        Show<SettingsMenuPanel>("SettingsMenuPanel", parent);
    });
}

}  // namespace client
