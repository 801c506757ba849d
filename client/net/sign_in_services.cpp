#include "client/net/sign_in_services.h"

#include "api/account/quorbit_account_service.h"
#include "client/frame/feature_manager.h"
#include "client/net/api_controller.h"
#include "client/net/current.h"
#include "client/net/data_controller.h"
#include "model/user/user.h"

using namespace engine;
using base::Translate;

namespace client {

namespace {

Services& Outside() { return App::Current().services; }

std::string WhyNot(const SignIn::Identity& identity) {
    using enum SignIn::Identity::Outcome;
    switch (identity.outcome) {
        case LoginCancelled: return Translate("Unknown error when authenticating (Error:1)");
        case LoginFailed: return Translate("Error when authenticating (Error:2): {0}", identity.error);
        case TokenCancelled: return Translate("Unknown error when authenticating (Error:3)");
        default: return Translate("Error when authenticating (Error:4): {0}", identity.error);
    }
}

void Fail(const PlainHandler& handler, const std::string& message, AuthErrors error) {
    handler->Invoke(message, false, static_cast<int>(error));
}

enum class Purpose { Link, LinkOrLogIn };

void Link(const std::string& token, const SignIn::Login& login, const PlainHandler& handler,
          APIController::ErrorHandler errorHandler = {}) {
    APIController& api = *APIController::Instance();
    if (AuthController::IsLoggedIntoQuorID())
        api.BindFirebaseAuthTokenToQuorId(token, login.token, login.expires, handler, std::move(errorHandler));
    else api.CreateQuorIdAndBindFirebaseAuthToken(token, login.token, login.expires, handler, std::move(errorHandler));
}

// One that cannot be linked may be linked already, to a game that this player has lost.
void LinkOrLogIn(const std::string& token, const SignIn::Login& login, const PlainHandler& handler) {
    APIController& api = *APIController::Instance();
    const auto loggedIn = [handler](const std::string& message, bool success, int code) {
        if (success) GameSceneController::CurrentSceneController().ReloadGame();
        else handler->Invoke(message, false, code);
    };
    const auto linked = [&api, token, loggedIn, handler](const std::string& message, bool success, int code) {
        if (success) handler->Invoke(message, true, code);
        else api.QuorIdFirebaseAuthTokenLogin(token, {api, loggedIn});
    };
    Link(token, login, {api, linked}, [](const auto&) {});
}

void Finalise(const SignIn::Login& login, Purpose purpose, const PlainHandler& handler) {
    if (!handler->AttachedObject) return;
    const auto identified = [login, purpose, handler](const std::string& token, const std::string& message,
                                                      bool success, int code) {
        if (!success) handler->Invoke(message, false, code);
        else if (purpose == Purpose::Link) Link(token, login, handler);
        else LinkOrLogIn(token, login, handler);
    };
    FirebaseController::Instance()->IncomingAuthRequest(login.token, {*handler->AttachedObject, identified});
}

void SignInTo(Purpose purpose, const PlainHandler& handler) {
    if (const SignIn::Login* login = Outside().signIn.Current()) return Finalise(*login, purpose, handler);
    Outside().signIn.LogIn({"public_profile", "email", "user_friends"}, [purpose, handler](const SignIn::Login& login) {
        switch (login.outcome) {
            case SignIn::Login::Outcome::Success: return Finalise(login, purpose, handler);
            case SignIn::Login::Outcome::Error:
                return Fail(handler, Translate("Error logging in with Facebook: ") + login.error, AuthErrors::SDKError);
            case SignIn::Login::Outcome::Cancelled:
                return Fail(handler, Translate("Login Canceled"), AuthErrors::UserCanceled);
            default:
                return Fail(handler, Translate("Unknown error when logging in with Facebook. Try again later."),
                            AuthErrors::SDKError);
        }
    });
}

}  // namespace

// ---- The backend

void FirebaseController::InitFirebase() {
    FeatureManager::FetchRemoteConfig();
    if (std::exchange(isListening_, true)) return;
    Outside().pushMessages.Listen(WhileExists(*this, [this](const std::string& token) {
        _firebaseToken = token;
        LogFirebaseToken();
    }));
}

void FirebaseController::LogFirebaseToken() {
    const auto api = APIController::Instance();
    if (_sentFirebaseTokenLog || _firebaseToken.empty() || !SignedInUser()) return;
    _sentFirebaseTokenLog = true;
    api->SetFirebaseToken(_firebaseToken);
}

void FirebaseController::IncomingAuthRequest(const std::string& credential, IdentityHandler handler) {
    Outside().signIn.Identify(credential, [handler](const SignIn::Identity& identity) {
        if (identity.outcome == SignIn::Identity::Outcome::Success)
            handler->Invoke(identity.token, Translate("Login Successful"), true, -1);
        else handler->Invoke(WhyNot(identity), false, static_cast<int>(AuthErrors::SDKError));
    });
}

// ---- The player's accounts

bool AuthController::IsLoggedIntoQuorID() { return SignedInUser() && !SignedInUser()->quorId.empty(); }

bool AuthController::IsLoggedIntoFacebook() {
    const auto data = DataController::Instance();
    return data && data->PlatformUserInfoMapping().Find(FacebookProviderId);
}

void AuthController::FacebookLogin(PlainHandler handler) { SignInTo(Purpose::Link, handler); }
void AuthController::LoginToLinkedAccount(PlainHandler handler) { SignInTo(Purpose::LinkOrLogIn, handler); }

}  // namespace client
