#pragma once

#include <functional>
#include <string>

#include "engine/signal.h"

namespace client {

// Whoever shows rewarded videos. The callbacks go with their owner, or are taken back by it.
class AdHandler : public engine::Mortal {
public:
    using Owner = engine::Mortal;
    using Told = std::function<void(std::string)>;
    using ToldOfFailure = std::function<void(std::string adUnitId, std::string error)>;

    virtual ~AdHandler() = default;

    virtual bool AdReady() const = 0;
    virtual bool IsAdShowing() const = 0;
    virtual void InitializeAds() = 0;
    virtual void SDKInitialized() = 0;
    virtual void RequestRewardBasedVideo() = 0;
    virtual void ShowVideoAd(const std::string& purpose) = 0;  // tells the server what the player is to get

    void SetOnRewardedVideoFailed(const Owner& owner, ToldOfFailure callback) {
        onRewardedVideoFailedEvent.Connect(owner, callback);
    }
    void SetOnRewardVideoLoadedEvent(const Owner& owner, Told adUnitId) {
        onRewardedVideoLoadedEvent.Connect(owner, adUnitId);
    }
    void SetOnRewardVideoFailedToPlayEvent(const Owner& owner, Told error) {
        onRewardedVideoFailedToPlayEvent.Connect(owner, error);
    }
    void SetOnRewardVideoClosedEvent(const Owner& owner, Told adUnitId) {
        onRewardedVideoClosedEvent.Connect(owner, adUnitId);
    }
    void SetOnRewardVideoCompleteEvent(const Owner& owner, Told adUnitId) {
        onRewardedVideoCompleteEvent.Connect(owner, adUnitId);
    }
    void RemoveOnRewardedVideoFailed(const Owner& owner) { onRewardedVideoFailedEvent.Disconnect(owner); }
    void RemoveOnRewardVideoLoadedEvent(const Owner& owner) { onRewardedVideoLoadedEvent.Disconnect(owner); }
    void RemoveOnRewardVideoFailedToPlayEvent(const Owner& owner) {
        onRewardedVideoFailedToPlayEvent.Disconnect(owner);
    }
    void RemoveOnRewardVideoClosedEvent(const Owner& owner) { onRewardedVideoClosedEvent.Disconnect(owner); }
    void RemoveOnRewardVideoCompleteEvent(const Owner& owner) { onRewardedVideoCompleteEvent.Disconnect(owner); }

protected:
    engine::Event<std::string, std::string> onRewardedVideoFailedEvent;  // to load
    engine::Event<std::string> onRewardedVideoLoadedEvent, onRewardedVideoFailedToPlayEvent, onRewardedVideoClosedEvent,
        onRewardedVideoCompleteEvent;
};

}  // namespace client
