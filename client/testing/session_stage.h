#pragma once

#include "client/frame/alerts/standard_alerts.h"
#include "client/net/connection_manager.h"
#include "client/testing/client_stage.h"
#include "client/testing/fake_server.h"
#include "client/testing/test_scene.h"
#include "model/user/user.h"

namespace client {
class APIController;
}

// A player in a scene, with a FakeServer.
struct SessionStage : ClientStage {
    SessionStage();
    game::ZVUser& Player() { return *data.CurrentUser(); }

    client::DataController& data;
    client::APIController& api;
    client::ConnectionManager& connection;
    TestScene& scene;
    FakeServer server;
};

inline bool Contains(const std::string& text, const std::string& part) { return text.find(part) != text.npos; }

// The texts of each alert on the screen, the folded ones too: "Oops|No room.|Ok|".
inline std::vector<std::string> AlertsShown(engine::App& app) {
    std::vector<std::string> alerts;
    for (const client::Alert* alert : app.screen.Root().FindInTree<client::Alert>()) {
        if (!alert->IsShown()) continue;
        std::string& texts = alerts.emplace_back();
        for (const auto* widget : alert->GetObject().FindInTree<engine::TextWidget>(true))
            texts += widget->Text() + '|';
    }
    return alerts;
}
