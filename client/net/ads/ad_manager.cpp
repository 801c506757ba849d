#include "client/net/ads/ad_manager.h"

#include "client/net/ads/rewarded_video_ad_handler.h"
#include "client/net/data_controller.h"
#include "model/user/user.h"

namespace client {

void AdManager::SingletonAwake() { currentAdHandler = std::make_unique<RewardedVideoAdHandler>(); }

void AdManager::OnDestroy() {
    if (!Instance()) currentAdHandler.reset();  // a second manager destroys itself while the first one stays
}

engine::Routine AdManager::CheckForUser() {
    co_await engine::Until([] {
        const auto data = DataController::Instance();
        const game::ZVUser* player = data ? data->CurrentUser() : nullptr;
        return player && !player->userId.empty();
    });
    RequestRewardBasedVideo();
}

}  // namespace client
