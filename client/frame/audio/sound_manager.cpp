#include "client/frame/audio/sound_manager.h"

#include "client/frame/feature_manager.h"
#include "client/frame/rules.h"
#include "design/asset_design.h"
#include "engine/world.h"

using namespace engine;

namespace client {

void SoundManager::SingletonAwake() {
    sounds_ = App::Current().sounds;
    SettingsChanged();
}

void SoundManager::SettingsChanged() {
    if (!sounds_) return;
    sounds_->SetVolume(Sounds::kMusic, _maxMusicVolume);
    sounds_->SetVolume(Sounds::kEffects, _maxSoundVolume);
}

void SoundManager::PlaySoundByKey(std::string_view assetDesignKey) {
    if (Instance() && Instance()->sounds_) Instance()->sounds_->Play(std::string(assetDesignKey));
}

void SoundManager::PlaySoundById(std::string_view assetDesignId) {
    if (const auto asset = Rules().GetDesigns().assets.FindById(assetDesignId)) PlaySoundByKey(asset->assetDesignKey);
}

// --- Sounds that go on

void SoundManager::Loop(Sounds::Player player, const char* key) {
    if (Instance() && Instance()->sounds_) Instance()->sounds_->Repeat(player, key);
}

void SoundManager::StartCityAmbientLoop() { Loop(Sounds::kAmbience, "Quiet City Atmos LOOP"); }
void SoundManager::StartSpeechLoop() { Loop(Sounds::kEffects, "Speech Text LOOP"); }
void SoundManager::StartSignatureLoop() { Loop(Sounds::kEffects, "Signature LOOP"); }

void SoundManager::StopLoopingSound() {
    if (!Instance() || !Instance()->sounds_) return;
    Instance()->sounds_->Stop(Sounds::kEffects);
    Instance()->sounds_->Stop(Sounds::kAmbience);
}

// --- Music

namespace {

struct MusicSet {
    const char *theme, *bass;
};

MusicSet ChosenMusic() {
    if (FeatureManager::Music == "halden") return {"zvwhalden", "zvwhaldenbase"};
    if (FeatureManager::Music == "kingdom") return {"zvwdaytimelayerfull", "zvwdaytimelayer1"};
    return {"zvtheme", "zvthemebase"};
}

}  // namespace

void SoundManager::PlayAlone(const char* music) {
    if (!Instance() || !Instance()->sounds_) return;
    Instance()->sounds_->Repeat(Sounds::kMusic, music);
    Instance()->sounds_->Stop(Sounds::kBass);
}

void SoundManager::PlayLoadingMusic() {
    PlayAlone("loadingMusic");
    FadeInMainMusic();
}

void SoundManager::PlayOnboardingMusic() { PlayAlone("onboardingoggfull"); }

void SoundManager::PlayTimeOfDayBackgroundMusic() {
    if (Instance() && Instance()->sounds_) Instance()->Run(Instance()->ChangeMusic());
}

Routine SoundManager::ChangeMusic() {
    sounds_->Fade(Sounds::kMusic, 0, kFade, true);
    co_await Seconds(kFade);
    const MusicSet music = ChosenMusic();
    sounds_->Repeat(Sounds::kMusic, music.theme);
    sounds_->Repeat(Sounds::kBass, music.bass);
    FadeInMainMusic();
    StartCityAmbientLoop();
}

void SoundManager::Blend(bool isWhole) {
    if (!Instance() || !Instance()->sounds_) return;
    const float volume = Instance()->_maxMusicVolume;
    Instance()->sounds_->Fade(Sounds::kMusic, isWhole ? volume : 0, kFade);
    Instance()->sounds_->Fade(Sounds::kBass, isWhole ? 0 : volume, kFade);
}

}  // namespace client
