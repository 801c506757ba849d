#include "client/app/samples.h"
#include "client/economy/rewards/daily_reward_panel.h"
#include "client/economy/rewards/login_summary_panel.h"
#include "client/net/sample_data.h"
#include "client/property/sample_building.h"
#include "model/user/daily_rewards.h"
#include "model/user/user.h"

using namespace std::chrono_literals;

namespace client {

void AddRewardSamples(Samples& samples) {
    samples.Add("DailyRewardPanel", [](DailyRewardMenuPanel& panel, const SampleTexts&) {
        const DataController& data = UseSampleData();
        auto& collected = data.CurrentUser()->collectedDailyReward =
            std::make_shared<game::ZVUserCollectedDailyReward>();
        for (int ago : {1, 2, 4}) game::AddCollected(*collected, data.UtcNow() - std::chrono::days(ago));
        ShowWithoutScene(panel);
    });
    samples.Add("DailyRentalSummaryPanel", [](DailyRewardSummaryMenuPanel& panel, const SampleTexts& texts) {
        SampleBuilding house("mmm", texts);
        for (int room : {1, 2, 3}) house.Let(1, room, 600min);
        ShowWithoutScene(panel);
    });
}

}  // namespace client
