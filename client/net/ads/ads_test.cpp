#include <doctest/doctest.h>

#include "api/economy/video_service.h"
#include "client/net/ads/ad_button.h"
#include "client/net/ads/ad_manager.h"
#include "client/net/ads/watched_videos.h"
#include "client/testing/session_stage.h"

using namespace client;
using Texts = std::vector<std::string>;

namespace {

struct AdStage : SessionStage {
    AdStage() {
        services.videos.watched = [this](const std::string& customer, const std::string& purpose) {
            CHECK(customer == Player().userId.str());
            watched.push_back(purpose);
        };
        AlertController::ShowDroneRefillAlert();
        Frames(30);
    }
    engine::Button& Play() { return *LookForAdButton().GetObject().FindInTree<engine::Button>().at(0); }
    AdButton& LookForAdButton() { return *screen.Root().FindInTree<AdButton>().at(0); }
    std::string Caption() { return LookForAdButton().GetObject().FindInTree<engine::Label>().at(0)->Text(); }

    Texts watched;
};

}  // namespace

TEST_CASE_FIXTURE(AdStage, "a video left early earns nothing; the whole one does, and closes the drone's alert") {
    REQUIRE(Caption() == "Play Video");
    Play().clicked.Raise();
    Frames(60);
    CHECK(AdManager::Instance()->IsAdShowing());
    Press("Escape");
    Frames(30);
    CHECK(watched.empty());
    CHECK(AlertsShown(*this).empty());

    AlertController::ShowDroneRefillAlert();
    Frames(30);
    Play().clicked.Raise();
    Frames(8 * 60);
    CHECK(watched == Texts{"ChargeDrone"});
    CHECK_FALSE(AdManager::Instance()->IsAdShowing());
}

TEST_CASE_FIXTURE(AdStage, "a press without a video waits for one; a failed load ends every button") {
    services.videos.play = nullptr;
    services.videos.Show("elsewhere");  // another button has used the video
    Frames(2);
    Play().clicked.Raise();
    CHECK(watched == Texts{"elsewhere"});
    Frames(5);
    CHECK(watched == Texts{"elsewhere", "ChargeDrone"});

    services.videos.loadError = "none today";
    AlertController::ShowDroneRefillAlert();
    services.videos.Show("elsewhere");  // the next one cannot be had
    Frames(30);
    CHECK(Caption() == "Video Unavailable");
    CHECK_FALSE(Play().GetRect().interactable);
}

TEST_CASE_FIXTURE(SessionStage, "the server is told of a video until it has heard, each time the same") {
    const auto wait = [&](int seconds) {
        for (int i = 0; i < seconds; ++i) {
            WatchedVideos::TellServer();
            Step(1);
        }
    };
    server.Fail(api::videoWatched);
    WatchedVideos::Add(Player().userId.str(), "ChargeDrone");
    wait(5);
    REQUIRE(server.Count(api::videoWatched) == 1);
    const std::string told = server.requests.back().body;

    AlertController::Instance().DismissAllAlerts();
    server.Accept(api::videoWatched,
                  R"({"nextDate":")" + game::Date(data.UtcNow() + std::chrono::hours(12)).str() + "\"}");
    CHECK(WatchedVideos::MayEarn("ChargeDrone"));
    wait(60);
    CHECK_FALSE(WatchedVideos::MayEarn("ChargeDrone"));
    CHECK(server.Count(api::videoWatched) == 2);
    CHECK(server.requests.back().body == told);
    AlertController::ShowDroneRefillAlert();
    Frames(30);
    CHECK_FALSE(screen.Root()
                    .FindInTree<AdButton>()
                    .at(0)
                    ->GetObject()
                    .FindInTree<engine::Button>()
                    .at(0)
                    ->GetRect()
                    .interactable);
    AlertController::Instance().DismissAllAlerts();

    server.Answer(api::videoWatched, {web::Outcome::ProtocolError, 404, "", "Not found."});
    WatchedVideos::Add(Player().userId.str(), "RentalBoost");
    wait(60);
    CHECK(server.Count(api::videoWatched) == 3);  // this server does not know what that is
    CHECK(AlertsShown(*this).empty());
    CHECK(WatchedVideos::MayEarn("RentalBoost"));

    server.Refuse(api::videoWatched, "Come back tomorrow!");  // another device has used them up
    WatchedVideos::Add(Player().userId.str(), "InstantPigReward");
    wait(5);
    CHECK_FALSE(WatchedVideos::MayEarn("InstantPigReward"));
}
