#include <doctest/doctest.h>

#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/analytics_manager.h"
#include "client/testing/session_stage.h"

using namespace client;

TEST_CASE_FIXTURE(SessionStage, "the statistics name a player who has a name, and hear of each error shown") {
    const auto heard = [this](auto report) {
        const std::size_t before = services.analytics.Latest().size();
        report();
        const auto& all = services.analytics.Latest();
        return std::vector(all.begin() + static_cast<std::ptrdiff_t>(before), all.end());
    };
    using Lines = std::vector<std::string>;
    CHECK(heard([] { AnalyticsManager::LogLoginEvent("u1", "", "hash"); }) == Lines{"event login", "user u1"});
    CHECK(heard([] { AnalyticsManager::LogLoginEvent("u1", "Mira", "hash"); }) ==
          Lines{"event login", "user u1", "property Username=Mira"});
    CHECK(heard([] { AnalyticsManager::LogTutorialPhaseEvent(game::TutorialPhase::TapOnLeaderboard); }) ==
          Lines{"event tutorial_phase value=TapOnLeaderboard", "property TutorialPhase=TapOnLeaderboard"});
    CHECK(heard([] {
              for (const char* text : {"One", "Two"}) AlertController::ShowErrorAlert("Oops", text);
          }) == Lines{"event server_error value=One", "event server_error value=Two"});
}
