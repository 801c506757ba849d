// All music and every sound of the game:  SoundManager::PlayTapSound();
//
// A sound's key is its name in content/sounds.xml. In a game without sound, as in most tests, nothing breaks.
#pragma once

#include <string_view>

#include "client/frame/game_scene_controller.h"

namespace game {
struct ZVAssetDesign;
}

namespace client {

class SoundManager : public SingletonBehaviour<SoundManager> {
public:
    static void PlaySoundByKey(std::string_view assetDesignKey, bool loop = false);
    /// The sound of an asset design, such as a tenant's voice.
    static void PlaySoundById(std::string_view assetDesignId, bool loop = false);
    static void PlaySound(const game::ZVAssetDesign* design, bool loop = false);

    static void PlayClickMarkerSound() { PlaySoundByKey("Click Marker"); }
    static void PlayTenantsPageSound() { PlaySoundByKey("Tenants Page"); }
    static void PlayCoinX3Sound() { PlaySoundByKey("Coin X3"); }
    static void PlayCollectedItemSound() { PlaySoundByKey("Collected Item"); }
    static void PlayAcceptMissionSound() { PlaySoundByKey("Accept Mission"); }
    static void PlayCameraZoomSound() { PlaySoundByKey("Camera Zoom"); }
    static void PlayCarCrashSound() { PlaySoundByKey("Car Crash"); }
    static void PlayNewDiscoverySound() { PlaySoundByKey("New Discovery"); }
    static void PlayShopExitSound() { PlaySoundByKey("Shop Exit"); }
    static void PlayStampSound() { PlaySoundByKey("New Stamp"); }
    static void PlayPigSound() { PlaySoundByKey("Pig"); }
    static void PlayTapVanSound() { PlaySoundByKey("Tap Van"); }
    static void PlayErrorSound() { PlaySoundByKey("Error"); }
    static void PlayHelpClickSound() { PlaySoundByKey("Help Click"); }
    static void PlayMissionRewardSound() { PlaySoundByKey("Mission Reward"); }
    static void PlayLeaveShopSound() { PlaySoundByKey("Leave Shop"); }
    static void PlaySignatureCompleteSound() { PlaySoundByKey("New Signature"); }
    static void PlayCollectNewsRewardSound() { PlaySoundByKey("Collect News Reward"); }
    static void PlayGemStoreSound() { PlaySoundByKey("Gem Store"); }
    static void PlaySettingsSound() { PlaySoundByKey("Settings"); }
    static void PlayBuildingListSound() { PlaySoundByKey("Building List"); }
    static void PlayConfirmTenantSound() { PlaySoundByKey("Confirm Tenant"); }
    static void PlayItemClickSound() { PlaySoundByKey("Item Click"); }
    static void PlayEnterTaxiSound() { PlaySoundByKey("Enter Taxi"); }
    static void PlayLeaveTaxiSound() { PlaySoundByKey("Leave Taxi"); }
    static void PlayShopEntranceSound() { PlaySoundByKey("Shop Entrance"); }
    static void PlayNewsSound() { PlaySoundByKey("News"); }
    static void PlayBoostMenuSound() { PlaySoundByKey("Boost"); }
    static void PlayAfterBoostSound() { PlaySoundByKey("After Boost"); }
    static void PlayCollectCoinSound() { PlaySoundByKey("Collect Coin"); }
    static void PlayPickItemSound() { PlaySoundByKey("Collect Item"); }
    static void PlayCardSwipeSound() { PlaySoundByKey("Card Swipe"); }
    static void PlayBackTapSound() { PlaySoundByKey("Back Tap"); }
    static void PlayTapSound() { PlaySoundByKey("Main Tap"); }
    static void PlayClaimSound() { PlaySoundByKey("Claim"); }
    static void PlayResearchSound() { PlaySoundByKey("Research"); }
    static void PlayBabyBoySound() { PlaySoundByKey("Baby Boy"); }
    static void PlayBabyGirlSound() { PlaySoundByKey("Baby Girl"); }
    static void PlayGraduationSound() { PlaySoundByKey("Graduation"); }
    static void PlayPhoneRingSound() { PlaySoundByKey("Phone Ring"); }
    static void PlayLevelUpSound() { PlaySoundByKey("Level Up"); }
    static void PlayDroneCrashSound() { PlaySoundByKey("Drone Crash"); }
    static void PlayDoorBellSound() { PlaySoundByKey("Select Empty Property"); }
    static void PlayDoorBellOwnedPropertySound() { PlaySoundByKey("Select Owned Property"); }
    static void PlayEditPropertySound() { PlaySoundByKey("Edit Property"); }
    static void PlayUpgradePropertySound() { PlaySoundByKey("Upgrade Property"); }
    static void PlayCollectRentSound() { PlaySoundByKey("Collect Rent"); }
    static void PlayCashRegisterSound() { PlaySoundByKey("Register"); }
    static void PlayMenuPopupSound() { PlaySoundByKey("Menu Open"); }
    static void PlayPhoneMenuSound() { PlaySoundByKey("Phone Menu"); }
    static void PlayMenuTabSound() { PlaySoundByKey("In-Menu Tap"); }
    static void PlayMenuDismissSound() { PlaySoundByKey("Menu Close"); }
    static void PlayContractOpenSound() { PlaySoundByKey("Contract Open"); }
    static void PlayBuildingZoomSound() { PlaySoundByKey("Building Zoom"); }
    static void PlayDroneLaunchSound() { PlaySoundByKey("Drone Launch"); }
    static void PlayDroneMissSound() { PlaySoundByKey("Drone Miss"); }
    static void PlayFilterTapSound() { PlaySoundByKey("Filter Tap"); }
    static void PlayMajorBuildingUpgradeSound() { PlaySoundByKey("Major Building Upgrade"); }
    static void PlayMinorBuildingUpgradeSound() { PlaySoundByKey("Minor Building Upgrade"); }
    static void PlayQuickUpgradeSound() { PlaySoundByKey("Quick Upgrade"); }
    static void PlaySendMsgSound() { PlaySoundByKey("Send Msg"); }
    static void PlayTapTreeSound() { PlaySoundByKey("Tap Tree"); }

    // These go on until they are stopped.
    static void StartCityAmbientLoop();
    static void StartSpeechLoop() { PlaySoundByKey("Speech Text LOOP", true); }
    static void StartSignatureLoop() { PlaySoundByKey("Signature LOOP", true); }
    static void StopLoopingSound();  // all of them, the city too
    static void StopSpeechLoop() { StopLoopingSound(); }

    static void PlayLoadingMusic();
    static void PlayOnboardingMusic();
    /// The music of the map, and the sounds of the city.
    static void PlayTimeOfDayBackgroundMusic();
    // While a menu fills the screen, only the music's bass goes on.
    static void FadeInMainMusic() { Blend(false); }
    static void FadeOutMainMusic() { Blend(true); }

    void SettingsChanged();  // reads the stored volumes

    void SingletonAwake() override;

private:
    static void Blend(bool isBehindMenu);
    void PlayAlone(const char* music);
    engine::Routine ChangeMusic();

    engine::RoutineHandle changing_;
    float _maxMusicVolume = 1, _maxSoundVolume = 1;
    bool isBehindMenu_ = false;
};

}  // namespace client
