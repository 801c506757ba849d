#include "client/economy/rewards/ad_boost_menu_panel.h"
#include "client/economy/rewards/daily_reward_panel.h"
#include "client/economy/rewards/login_summary_panel.h"
#include "client/frame/module.h"

using namespace engine;

namespace client {

void AddBoostSamples(Samples& samples);
void AddRewardSamples(Samples& samples);

namespace {

void RegisterComponents(Templates& templates) {
    templates.Register<AdBoostMenuPanel>("AdBoostMenuPanel");
    templates.Register<DailyRewardDateGridCell>("DailyRewardDateGridCell");
    templates.Register<DailyRewardMenuPanel>("DailyRewardMenuPanel");
    templates.Register<DailyRewardSummaryMenuPanel>("DailyRewardSummaryMenuPanel");
}

}  // namespace

Module RewardsModule() { return {.components = RegisterComponents, .samples = {AddBoostSamples, AddRewardSamples}}; }

}  // namespace client
