#pragma once

#include <memory>

#include "client/frame/game_scene_controller.h"
#include "client/net/ads/ad_handler.h"

namespace client {

// Rewarded videos, for the rest of the game. Without a handler there are none. The server grants what they earn, by a
// message of its own.
class AdManager : public SingletonBehaviour<AdManager> {
public:
    using Owner = AdHandler::Owner;

    inline static std::unique_ptr<AdHandler> currentAdHandler;

    void SingletonAwake() override;
    void OnStart() override { InitializeAds(); }
    void OnDestroy() override;
    // Asks for the first video once there is a player.
    void StartCheckForUserCoroutine() { Run(CheckForUser()); }

    bool AdReady() const { return currentAdHandler && currentAdHandler->AdReady(); }
    bool IsAdShowing() const { return currentAdHandler && currentAdHandler->IsAdShowing(); }
    void InitializeAds() { Tell(&AdHandler::InitializeAds); }
    void SDKInitialized() { Tell(&AdHandler::SDKInitialized); }
    void RequestRewardBasedVideo() { Tell(&AdHandler::RequestRewardBasedVideo); }
    void ShowVideoAd(const std::string& purpose) { Tell(&AdHandler::ShowVideoAd, purpose); }

    void SetOnRewardedVideoFailed(const Owner& owner, AdHandler::ToldOfFailure callback) {
        Tell(&AdHandler::SetOnRewardedVideoFailed, owner, callback);
    }
    void SetOnRewardVideoLoadedEvent(const Owner& owner, AdHandler::Told callback) {
        Tell(&AdHandler::SetOnRewardVideoLoadedEvent, owner, callback);
    }
    void SetOnRewardVideoFailedToPlayEvent(const Owner& owner, AdHandler::Told callback) {
        Tell(&AdHandler::SetOnRewardVideoFailedToPlayEvent, owner, callback);
    }
    void SetOnRewardVideoClosedEvent(const Owner& owner, AdHandler::Told callback) {
        Tell(&AdHandler::SetOnRewardVideoClosedEvent, owner, callback);
    }
    void SetOnRewardVideoCompleteEvent(const Owner& owner, AdHandler::Told callback) {
        Tell(&AdHandler::SetOnRewardVideoCompleteEvent, owner, callback);
    }
    void RemoveOnRewardedVideoFailed(const Owner& owner) { Tell(&AdHandler::RemoveOnRewardedVideoFailed, owner); }
    void RemoveOnRewardVideoLoadedEvent(const Owner& owner) { Tell(&AdHandler::RemoveOnRewardVideoLoadedEvent, owner); }
    void RemoveOnRewardVideoFailedToPlayEvent(const Owner& owner) {
        Tell(&AdHandler::RemoveOnRewardVideoFailedToPlayEvent, owner);
    }
    void RemoveOnRewardVideoClosedEvent(const Owner& owner) { Tell(&AdHandler::RemoveOnRewardVideoClosedEvent, owner); }
    void RemoveOnRewardVideoCompleteEvent(const Owner& owner) {
        Tell(&AdHandler::RemoveOnRewardVideoCompleteEvent, owner);
    }

private:
    template <class Operation, class... Values> void Tell(Operation operation, const Values&... values) {
        if (currentAdHandler) (currentAdHandler.get()->*operation)(values...);
    }
    engine::Routine CheckForUser();
};

}  // namespace client
