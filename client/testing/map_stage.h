#pragma once

#include <chrono>
#include <optional>
#include <thread>

#include "api/property/place_service.h"
#include "client/map/hud/hud_arrival.h"
#include "client/map/main_scene_controller.h"
#include "client/map/map_scene.h"
#include "client/map/player/player_manager.h"
#include "client/net/connection_manager.h"
#include "client/testing/client_stage.h"
#include "client/testing/fake_server.h"

// The map scene with a made-up player, after the camera has landed. Nothing is drawn, and the server knows no place.
struct MapStage : ClientStage {
    static constexpr engine::LatLng kStart = client::MainScene::kStart;

    client::DataController& data = client::UseSampleData();
    client::ConnectionManager& connection = *client::ConnectionManager::Instance();
    FakeServer server;

    explicit MapStage(bool hasGPS = true) {
        server.Accept(api::queryRegionDataRequest);
        location.PutAt(kStart.latitude, kStart.longitude);
        location.Start();
        connection.hasGPS = hasGPS;
        client::HaveReadNews(settings, data.UtcNow());
        scenes.Load("MainScene");
        WaitFor([] { return client::MainSceneController::instance.Exists(); });
        connection.ResetCellIds();
        WaitFor([this] { return connection.IsLoaded() && !Scene().flyin->IsShown(); });
        WaitFor([] { return City().IsComplete() && City().Roads(); });
        Wait(3);  // the position is followed from now on
    }

    static client::MainSceneController& Controller() { return *client::MainSceneController::instance; }
    static client::MainScene& Scene() { return *Controller().GetObject().Find<client::MainScene>(); }
    static client::PlayerManager& Player() { return *client::PlayerManager::Instance(); }
    static engine::Map& City() { return *Controller().mapController->mapService; }
    // Metres east and south of the start, wherever the map's origin is.
    static engine::Vec3 Walked() { return Scene().player->position - City().ToScene(kStart); }
    static engine::LatLng FromStart(engine::Vec3 metres) { return City().ToLatLng(City().ToScene(kStart) + metres); }

    void Wait(double seconds) { Frames(static_cast<int>(std::lround(seconds / kFrame))); }
    template <class Condition> void WaitFor(Condition condition) {
        const auto end = std::chrono::steady_clock::now() + std::chrono::minutes(2);
        while (!condition()) {
            REQUIRE(std::chrono::steady_clock::now() < end);
            Frames(1);
            std::this_thread::yield();
        }
    }
};
