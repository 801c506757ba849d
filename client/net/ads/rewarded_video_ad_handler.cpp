#include "client/net/ads/rewarded_video_ad_handler.h"

#include "client/frame/feature_manager.h"
#include "client/frame/rules.h"
#include "client/net/ads/ad_manager.h"
#include "engine/app.h"
#include "model/user/user.h"

namespace client {

namespace {
engine::Videos& Service() { return engine::App::Current().services.videos; }
}  // namespace

bool RewardedVideoAdHandler::AdReady() const { return Service().IsReady(); }

void RewardedVideoAdHandler::InitializeAds() {
    SDKInitialized();  // this service needs no time for it
    if (const auto manager = AdManager::Instance()) manager->StartCheckForUserCoroutine();
}

void RewardedVideoAdHandler::SDKInitialized() {
    engine::Videos& service = Service();
    service.loaded.Connect(*this, [this] { onRewardedVideoLoadedEvent.Raise(Configuration::AdUnitId()); });
    service.failedToLoad.Connect(*this, [this](const std::string& error) {
        onRewardedVideoFailedEvent.Raise(Configuration::AdUnitId(), error);
    });
    service.failedToPlay.Connect(*this, [this](const std::string& error) {
        isShowing_ = false;
        onRewardedVideoFailedToPlayEvent.Raise(error);
    });
    service.closed.Connect(*this, [this] {
        isShowing_ = false;
        onRewardedVideoClosedEvent.Raise(Configuration::AdUnitId());
    });
    service.earned.Connect(*this, [this] {
        isShowing_ = false;
        onRewardedVideoCompleteEvent.Raise(Configuration::AdUnitId());
    });
}

void RewardedVideoAdHandler::RequestRewardBasedVideo() {
    const game::ZVUser* player = Rules().CurrentUser();
    if (player && !AdReady()) Service().Request(player->userId.str());
}

void RewardedVideoAdHandler::ShowVideoAd(const std::string& purpose) {
    if (!AdReady()) return;
    isShowing_ = true;
    Service().Show(purpose);
}

}  // namespace client
