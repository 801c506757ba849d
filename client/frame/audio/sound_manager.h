// All music and every sound of the game:  SoundManager::PlayTapSound();
//
// A sound is an asset design, whose key is its name in content/sounds.xml; only the loading music needs none. Before
// the designs are there, and in a game without sound, as in most tests, nothing is heard and nothing breaks.
#pragma once

#include <string_view>

#include "base/values.h"
#include "client/frame/audio/sound_keys.h"
#include "client/frame/game_scene_controller.h"

namespace game {
struct ZVAssetDesign;
}

namespace client {

class SoundManager : public SingletonBehaviour<SoundManager>, public SoundKeys {
public:
    // The designs and their loader lie on floors above, which set this.
    struct Source {
        using Use = std::function<void(const std::string& sound)>;  // not called if the asset cannot be had
        std::function<bool()> hasDesigns;
        std::function<void(base::Ref<const game::ZVAssetDesign> design, engine::Object& asker, Use use)> load;
    };
    inline static Source source;

    static void PlaySoundByKey(std::string_view assetDesignKey, bool loop = false);
    // The sound of an asset design, such as a tenant's voice.
    static void PlaySoundById(std::string_view assetDesignId, bool loop = false);
    static void PlaySound(base::Ref<const game::ZVAssetDesign> design, bool loop = false);

    static void PlayClickMarkerSound() { PlaySoundByKey(CLICK_MARKER_SOUND); }
    static void PlayTenantsPageSound() { PlaySoundByKey(TENANTS_PAGE_SOUND); }
    static void PlayCoinX3Sound() { PlaySoundByKey(COIN_X3_SOUND); }
    static void PlayCollectedItemSound() { PlaySoundByKey(COLLECTED_ITEM_SOUND); }
    static void PlayAcceptMissionSound() { PlaySoundByKey(ACCEPT_MISSION_SOUND); }
    static void PlayCameraZoomSound() { PlaySoundByKey(CAMERA_ZOOM_SOUND); }
    static void PlayCarCrashSound() { PlaySoundByKey(CAR_CRASH_SOUND); }
    static void PlayNewDiscoverySound() { PlaySoundByKey(NEW_DISCOVERY_SOUND); }
    static void PlayShopExitSound() { PlaySoundByKey(SHOP_EXIT_SOUND); }
    static void PlayStampSound() { PlaySoundByKey(STAMP_SOUND); }
    static void PlayPigSound() { PlaySoundByKey(PIG_SOUND); }
    static void PlayTapVanSound() { PlaySoundByKey(TAP_VAN_SOUND); }
    static void PlayErrorSound() { PlaySoundByKey(ERROR_SOUND); }
    static void PlayHelpClickSound() { PlaySoundByKey(HELP_CLICK_SOUND); }
    static void PlayMissionRewardSound() { PlaySoundByKey(MISSION_REWARD_SOUND); }
    static void PlayLeaveShopSound() { PlaySoundByKey(LEAVE_SHOP_SOUND); }
    static void PlaySignatureCompleteSound() { PlaySoundByKey(SIGNATURE_COMPLETE_SOUND); }
    static void PlayCollectNewsRewardSound() { PlaySoundByKey(COLLECT_NEWS_REWARD_SOUND); }
    static void PlayGemStoreSound() { PlaySoundByKey(GEM_STORE_SOUND); }
    static void PlaySettingsSound() { PlaySoundByKey(SETTINGS_SOUND); }
    static void PlayBuildingListSound() { PlaySoundByKey(BUILDING_LIST_SOUND); }
    static void PlayConfirmTenantSound() { PlaySoundByKey(CONFIRM_TENANT_SOUND); }
    static void PlayItemClickSound() { PlaySoundByKey(ITEM_CLICK_SOUND); }
    static void PlayEnterTaxiSound() { PlaySoundByKey(ENTER_TAXI_SOUND); }
    static void PlayLeaveTaxiSound() { PlaySoundByKey(LEAVE_TAXI_SOUND); }
    static void PlayShopEntranceSound() { PlaySoundByKey(SHOP_ENTRANCE_SOUND); }
    static void PlayNewsSound() { PlaySoundByKey(NEWS_SOUND); }
    static void PlayBoostMenuSound() { PlaySoundByKey(BOOST_SOUND); }
    static void PlayAfterBoostSound() { PlaySoundByKey(AFTER_BOOST_SOUND); }
    static void PlayCollectCoinSound() { PlaySoundByKey(COLLECT_COIN_SOUND); }
    static void PlayPickItemSound() { PlaySoundByKey(COLLECT_ITEM_SOUND); }
    static void PlayCardSwipeSound() { PlaySoundByKey(CARD_SWIPE_SOUND); }
    static void PlayBackTapSound() { PlaySoundByKey(BACK_TAP_SOUND); }
    static void PlayTapSound() { PlaySoundByKey(MAIN_TAP_SOUND); }
    static void PlayClaimSound() { PlaySoundByKey(CLAIM_SOUND); }
    static void PlayResearchSound() { PlaySoundByKey(RESEARCH_SOUND); }
    static void PlayBabyBoySound() { PlaySoundByKey(BABY_BOY_SOUND); }
    static void PlayBabyGirlSound() { PlaySoundByKey(BABY_GIRL_SOUND); }
    static void PlayGraduationSound() { PlaySoundByKey(GRADUATION_SOUND); }
    static void PlayPhoneRingSound() { PlaySoundByKey(PHONE_RING_SOUND); }
    static void PlayLevelUpSound() { PlaySoundByKey(LEVEL_UP_SOUND); }
    static void PlayDroneCrashSound() { PlaySoundByKey(DRONE_CRASH_SOUND); }
    static void PlayDoorBellSound() { PlaySoundByKey(SELECT_EMPTY_PROPERTY_SOUND); }
    static void PlayDoorBellOwnedPropertySound() { PlaySoundByKey(SELECT_OWNED_PROPERTY_SOUND); }
    static void PlayEditPropertySound() { PlaySoundByKey(EDIT_PROPERTY_SOUND); }
    static void PlayUpgradePropertySound() { PlaySoundByKey(UPGRADE_PROPERTY_SOUND); }
    static void PlayCollectRentSound() { PlaySoundByKey(COLLECT_RENT_SOUND); }
    static void PlayCashRegisterSound() { PlaySoundByKey(REGISTER_SOUND); }
    static void PlayMenuPopupSound() { PlaySoundByKey(MENU_OPEN_SOUND); }
    static void PlayPhoneMenuSound() { PlaySoundByKey(PHONE_MENU_SOUND); }
    static void PlayMenuTabSound() { PlaySoundByKey(IN_MENU_TAP_SOUND); }
    static void PlayMenuDismissSound() { PlaySoundByKey(MENU_CLOSE_SOUND); }
    static void PlayContractOpenSound() { PlaySoundByKey(CONTRACT_OPEN_SOUND); }
    static void PlayBuildingZoomSound() { PlaySoundByKey(BUILDING_ZOOM_SOUND); }
    static void PlayDroneLaunchSound() { PlaySoundByKey(DRONE_LAUNCH_SOUND); }
    static void PlayDroneMissSound() { PlaySoundByKey(DRONE_MISS_SOUND); }
    static void PlayFilterTapSound() { PlaySoundByKey(FILTER_TAP_SOUND); }
    static void PlayMajorBuildingUpgradeSound() { PlaySoundByKey(MAJOR_BUILDING_UPGRADE_SOUND); }
    static void PlayMinorBuildingUpgradeSound() { PlaySoundByKey(MINOR_BUILDING_UPGRADE_SOUND); }
    static void PlayQuickUpgradeSound() { PlaySoundByKey(QUICK_UPGRADE_SOUND); }
    static void PlaySendMsgSound() { PlaySoundByKey(SEND_MSG_SOUND); }
    static void PlayTapTreeSound() { PlaySoundByKey(TAP_TREE_SOUND); }

    // These go on until they are stopped.
    static void StartCityAmbientLoop();
    static void StartSpeechLoop() { PlaySoundByKey(SPEECH_TEXT_LOOP_SOUND, true); }
    static void StartSignatureLoop() { PlaySoundByKey(SIGNATURE_LOOP_SOUND, true); }
    static void StopLoopingSound();  // all of them, the city too; what is played once goes on
    static void StopSpeechLoop() { StopLoopingSound(); }

    static void PlayLoadingMusic();
    static void PlayOnboardingMusic();
    // The music of the map, and the sounds of the city.
    static void PlayTimeOfDayBackgroundMusic();
    // While a menu fills the screen, only the music's bass goes on.
    static void FadeInMainMusic() { Blend(false); }
    static void FadeOutMainMusic() { Blend(true); }

    void SettingsChanged();  // reads the stored volumes

    void SingletonAwake() override;

private:
    static void Blend(bool isBehindMenu);
    void PlayAlone(const std::string& music);
    void ChangeMusic(engine::Routine change);
    engine::Routine ToOnboardingMusic();
    engine::Routine ToMainMusic();
    // These never end if the loading fails.
    engine::Routine AssignOnBoardingSceneClips(std::string& music);
    engine::Routine AssignMainSceneClips(std::string& theme, std::string& bass);
    engine::Routine LoadMusic(const char* assetDesignId, std::string& music);

    engine::RoutineHandle changing_;
    float _maxMusicVolume = 1, _maxSoundVolume = 1;
    bool isBehindMenu_ = false;
    int stops_ = 0;  // a loop that arrives after it was stopped stays silent
};

}  // namespace client
