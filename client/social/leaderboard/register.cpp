#include "client/frame/module.h"
#include "client/social/leaderboard/leaderboard_cell.h"
#include "client/social/leaderboard/leaderboard_menu_panel.h"

namespace client {

void AddLeaderboardSamples(Samples& samples);

namespace {

void RegisterComponents(engine::Templates& templates) {
    templates.Register<LeaderboardMenuPanel>("LeaderboardMenuPanel");
    templates.Register<LeaderboardScrollCellController>("LeaderboardScrollCellController");
    templates.Register<LeaderboardScrollviewController>("LeaderboardScrollviewController");
    templates.Register<LeaderboardTabPanelController>("LeaderboardTabPanelController");
}

}  // namespace

Module LeaderboardModule() { return {.components = RegisterComponents, .samples = {AddLeaderboardSamples}}; }

}  // namespace client
