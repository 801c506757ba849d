#pragma once

#include "engine/services/purchases.h"
#include "engine/services/push_messages.h"
#include "engine/services/remote_config.h"
#include "engine/services/reports.h"
#include "engine/services/sign_in.h"
#include "engine/services/videos.h"

namespace engine {

// What the game uses of other companies. Each one is a stand-in on this machine, with the operations of the real thing.
struct Services {
    Services(MainQueue& queue, const std::filesystem::path& folder, const std::string& device)
        : remoteConfig(queue, folder),
          signIn(queue, device),
          pushMessages(queue, device),
          analytics(folder),
          crashReports(folder),
          videos(queue),
          purchases(queue) {}

    RemoteConfig remoteConfig;
    SignIn signIn;
    PushMessages pushMessages;
    Analytics analytics;
    CrashReports crashReports;
    Videos videos;
    Purchases purchases;
};

}  // namespace engine
