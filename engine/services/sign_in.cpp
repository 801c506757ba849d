#include "engine/services/sign_in.h"

namespace engine {

void SignIn::LogIn(const std::vector<std::string>& /*permissions*/, std::function<void(Login)> done) {
    Login login = answer;
    if (login.outcome == Login::Outcome::Success) {
        using namespace std::chrono;
        login.token = "login-" + account_;
        login.expires = time_point_cast<milliseconds>(system_clock::now()) + hours(24);
        current_ = login;
    }
    queue_.Post([done = std::move(done), login] { done(login); });
}

void SignIn::Identify(const std::string& loginToken, std::function<void(Identity)> done) {
    Identity identity = identityAnswer;
    if (identity.outcome == Identity::Outcome::Success) identity.token = "identity-" + loginToken;
    queue_.Post([done = std::move(done), identity] { done(identity); });
}

}  // namespace engine
