#pragma once

#include "client/net/ads/ad_handler.h"

namespace client {

// Shows the videos of the device's service (engine/services/videos.h).
class RewardedVideoAdHandler : public AdHandler {
public:
    bool AdReady() const override;
    bool IsAdShowing() const override { return isShowing_; }
    void InitializeAds() override;
    void SDKInitialized() override;
    void RequestRewardBasedVideo() override;
    void ShowVideoAd(const std::string& purpose) override;

private:
    bool isShowing_ = false;
};

}  // namespace client
