#include "api/account/quorbit_account_service.h"
#include "client/net/account/account_panels.h"
#include "client/net/sign_in_services.h"
#include "client/testing/session_stage.h"
#include "engine/ui/text/password_input.h"

using namespace client;
using namespace engine;

namespace {

struct AccountStage : SessionStage {
    explicit AccountStage(LoginMenuPanel::PanelMode mode = LoginMenuPanel::PanelMode::Register) {
        LoginMenuPanel::Open(mode);
        Frames(30);
    }
    void Write(const std::string& input, const std::string& text) {
        Get<TextInput>(input).SetText("");
        Tap(input);
        Type(text);
        Frames(1);
    }
    void Push(const std::string& button) {
        Tap(button);
        Frames(30);
    }
    bool CanConfirm() { return RectOf("confirmButton").interactable; }
    bool IsOpen() const { return MenuPanelController::GetOpenMenuPanelOfType<LoginMenuPanel>(); }
    std::string OnlyAlert() {
        REQUIRE(AlertsShown(*this).size() == 1);
        const std::string texts = AlertsShown(*this).front();
        AlertController::Instance().DismissAllAlerts();
        Frames(30);
        return texts;
    }
};

struct EmailStage : AccountStage {
    EmailStage() : AccountStage(LoginMenuPanel::PanelMode::EmailRegister) {}
};
struct LoginStage : AccountStage {
    LoginStage() : AccountStage(LoginMenuPanel::PanelMode::Login) {}
};

}  // namespace

TEST_CASE_FIXTURE(AccountStage, "the forms lie on the choice that leads to them, and all go once there is an account") {
    const auto open = [] { return HierarchyController::GetHierarchyElements<LoginMenuPanel>().size(); };
    for (const char* way : {"registerByEmail", "loginExistingText"}) {
        Push(way);
        CHECK(open() == 2);
        Press("Escape");
        Frames(60);
        CHECK(open() == 1);
    }
    Push("registerByEmail");
    Player().RegisterQuorID("q");
    Frames(30);
    CHECK(open() == 0);
}

TEST_CASE_FIXTURE(EmailStage, "registering by e-mail") {
    Write("registerEmailInput", "no address");
    Write("registerPasswordInput", "sésame");
    CHECK(Get<PasswordInput>("registerPasswordInput").Shown() == "••••••");
    for (const char* differing : {"Sésame", "sésame "}) {
        Write("registerPasswordVerifyInput", differing);
        CHECK_FALSE(CanConfirm());
    }
    Write("registerPasswordVerifyInput", "sésame");
    Push("confirmButton");
    CHECK(Contains(OnlyAlert(), "Invalid Email"));

    Write("registerEmailInput", "mira@example.com ");
    SUBCASE("while the request is under way the panel stays") {
        Push("confirmButton");
        Press("Escape");
        Push("confirmButton");
        CHECK(IsOpen());
        CHECK(server.Count(api::createQuorIdAndBindEmail) == 1);
        CHECK_FALSE(Contains(server.requests.back().body, "same"));
    }
    SUBCASE("refused, then accepted") {
        server.Refuse(api::createQuorIdAndBindEmail, "Taken.");
        Push("confirmButton");
        CHECK(Contains(OnlyAlert(), "Taken."));
        server.Accept(api::createQuorIdAndBindEmail, R"({"quorId":"q"})");
        Push("confirmButton");
        CHECK(Contains(OnlyAlert(), "Registration Successful"));
        CHECK(AuthController::IsLoggedIntoQuorID());
        CHECK_FALSE(IsOpen());
    }
}

TEST_CASE_FIXTURE(LoginStage, "logging in to another account reloads the game") {
    Write("loginEmailInput", "mira@example.com");
    CHECK_FALSE(CanConfirm());
    Write("loginPasswordInput", "sesame");
    server.Accept(api::quorIdEmailLogin);
    Push("confirmButton");
    CHECK(scene.reloads == 1);
}

TEST_CASE_FIXTURE(LoginStage, "the login form links a social account, or goes on with the game that it belongs to") {
    server.Accept(api::quorIdFirebaseTokenLogin);
    SUBCASE("free") {
        server.Accept(api::createQuorIdAndBindFirebaseToken, R"({"quorId":"q"})");
        Push("loginSocial");
        CHECK(Contains(OnlyAlert(), "Login Successful!"));
        CHECK(server.Count(api::quorIdFirebaseTokenLogin) == 0);
    }
    SUBCASE("taken") {
        server.Refuse(api::createQuorIdAndBindFirebaseToken, "Taken.");
        Push("loginSocial");
        CHECK(AlertsShown(*this).empty());
        CHECK(scene.reloads == 1);
    }
}

TEST_CASE_FIXTURE(AccountStage, "every end of the social login gives the button back") {
    using Login = SignIn::Login::Outcome;
    const std::pair<Login, const char*> failures[] = {{Login::Cancelled, nullptr},
                                                      {Login::Error, "Error logging in with Facebook: "},
                                                      {Login::Empty, "Unknown error when logging in"},
                                                      {Login::Nothing, "Unknown error when logging in"}};
    for (const auto& [outcome, alert] : failures) {
        services.signIn.answer.outcome = outcome;
        Push("registerSocial");
        CHECK((alert ? Contains(OnlyAlert(), alert) : AlertsShown(*this).empty()));
    }
    services.signIn.answer.outcome = Login::Success;
    services.signIn.identityAnswer = {SignIn::Identity::Outcome::TokenFailed, "", "expired"};
    Push("registerSocial");
    CHECK(Contains(OnlyAlert(), "(Error:4): expired"));

    services.signIn.identityAnswer = {};
    server.Refuse(api::createQuorIdAndBindFirebaseToken, "Taken.");
    Push("registerSocial");
    CHECK(Contains(OnlyAlert(), "Taken."));

    server.Accept(api::createQuorIdAndBindFirebaseToken,
                  R"({"quorId":"q","platformUserInfoMapping":{"facebook.com":{"signInProvider":"facebook.com"}}})");
    Push("registerSocial");
    CHECK(Contains(OnlyAlert(), "Login Successful!"));
    CHECK(AuthController::IsLoggedIntoFacebook());
    CHECK(Player().GetAuthPlatformString() == "facebook.com");  // for the account's own page
    CHECK_FALSE(IsOpen());
}
