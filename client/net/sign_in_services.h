// The outside services that know the player: remote configuration, push messages, and signing in with a social network.
#pragma once

#include <string>

#include "client/frame/game_scene_controller.h"
#include "client/net/handlers.h"

namespace client {

// Error codes of a sign-in. A refusal of the game server comes with the server's own code.
enum class AuthErrors { None = 0, UserCanceled = 1, SDKError = 2, APIError = 3 };

class FirebaseController : public SingletonBehaviour<FirebaseController> {
public:
    using IdentityHandler = HandlerRef<DownloadObjectCompletionHandler<std::string>>;

    void InitFirebase();  // fetches the remote configuration; at each start of the loading scene
    // Tells the game server where push messages reach this device: once in a run, when both token and player are known.
    void LogFirebaseToken();
    // Turns the token of a social login into an identity token, which the game server can check.
    void IncomingAuthRequest(const std::string& credential, IdentityHandler handler);

private:
    bool isListening_ = false;
    std::string _firebaseToken;
    bool _sentFirebaseTokenLog = false;
};

class AuthController {
public:
    static constexpr const char* FacebookProviderId = "facebook.com";

    static bool IsLoggedIntoQuorID();
    static bool IsLoggedIntoFacebook();
    // Links the social account to the player's own account, which is created if there is none. Always answers.
    static void FacebookLogin(PlainHandler handler);
    // The same, unless the social account is linked to another game: then this device goes on with that one.
    static void LoginToLinkedAccount(PlainHandler handler);
};

}  // namespace client
