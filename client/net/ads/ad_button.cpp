#include "client/net/ads/ad_button.h"

#include "base/translate.h"
#include "client/net/ads/ad_manager.h"
#include "client/net/ads/watched_videos.h"
#include "engine/parse_name.h"

using namespace engine;
using base::Translate;

namespace client {

namespace {

// In the order of AdButtonIntent.
constexpr const char* kPurposes[] = {"",
                                     AdsPurpose::ChargeDrone,
                                     AdsPurpose::IncreaseRental,
                                     AdsPurpose::RentalBoost,
                                     AdsPurpose::InstantPigReward,
                                     AdsPurpose::LoginDoubleReward};

}  // namespace

bool ParseText(const std::string& text, AdButton::AdButtonIntent& intent) { return ParseName(text, kPurposes, intent); }

void AdButton::Bind(Binder& binder) {
    BIND(binder, playButtonText, playButton, readyToPlayString, loadingString, loadErrorString, adIntent,
         watchAdClickedEvent, adsEffect, adsTextAnimator, &AdButton::PlayVideoButtonPressed);
}

void AdButton::OnCreate() {
    if (adIntent != AdButtonIntent::None) Purpose = kPurposes[static_cast<int>(adIntent)];
    const auto ads = AdManager::Instance();
    if (!ads) return;
    ads->SetOnRewardedVideoFailed(*this, [this](const auto& unit, const auto& error) { AdFailedToLoad(unit, error); });
    if (!ads->AdReady()) ads->RequestRewardBasedVideo();
}

void AdButton::CheckForAdReady() {
    if (adFailedToLoad_) return;
    if (!WatchedVideos::MayEarn(Purpose)) {
        isAdReady_ = false;
        return ShowAsUnavailable();
    }
    if (isAdReady_) return;
    const auto ads = AdManager::Instance();
    isAdReady_ = ads && ads->AdReady();
    playButton->SetInteractable(isAdReady_);
    playButtonText->SetText(Translate(isAdReady_ ? readyToPlayString : loadingString));
    EnableAnimationEffect(true);
    if (pendingLoad_ && isAdReady_) {
        pendingLoad_ = false;
        PlayVideoButtonPressed();
    }
}

void AdButton::PlayVideoButtonPressed() {
    const auto ads = AdManager::Instance();
    if (!ads) return;
    if (ads->AdReady()) {
        watchAdClickedEvent.Raise();
        ads->ShowVideoAd(Purpose);
        EnableAnimationEffect(false);
    } else {
        pendingLoad_ = true;
        isAdReady_ = false;
        ads->RequestRewardBasedVideo();
    }
}

void AdButton::AdFailedToLoad(const std::string&, const std::string&) {
    adFailedToLoad_ = true;
    ShowAsUnavailable();
}

void AdButton::ShowAsUnavailable() {
    playButton->SetInteractable(false);
    playButtonText->SetText(Translate(loadErrorString));
    EnableAnimationEffect(false);
}

void AdButton::EnableAnimationEffect(bool isOn) {
    if (adsEffect) adsEffect->SetActive(isOn);
    if (adsTextAnimator) adsTextAnimator->SetEnabled(isOn);
}

}  // namespace client
