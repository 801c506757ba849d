#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "model/enums.h"

namespace client {

// How far a new player has come with their character.
enum class CreateAccountPhase : int32_t {
    Born,
    SelectGender,
    SelectRaceDes,
    SelectRace,
    SelectNameDes,
    SelectName,
    Finish1,
    Finish2,
    Finish3,
    Finish4
};

// What the statistics hear of the players. Nothing comes back, and nothing waits for it. Main thread only.
class AnalyticsManager {
public:
    static constexpr const char *EVENT_LOADING_COMPLETE = "loading_complete", *EVENT_PRESENT_EULA = "present_eula",
                                *EVENT_ACCEPT_EULA = "accept_eula", *EVENT_ALLOW_GPS = "allow_gps",
                                *EVENT_CREATE_ACCOUNT_PHASE = "create_account_phase",
                                *EVENT_COMPLETE_ONBOARDING = "complete_onboarding",
                                *EVENT_TUTORIAL_PHASE = "tutorial_phase", *EVENT_SELECT_USERNAME = "select_username",
                                *EVENT_PURCHASE_PROPERTY = "purchase_property",
                                *EVENT_UPGRADE_PROPERTY = "upgrade_property",
                                *EVENT_COMPLETE_RESEARCH = "complete_research", *EVENT_ASSIGN_TENANT = "assign_tenant",
                                *EVENT_PICK_UP_ITEM = "pick_up_item", *EVENT_SERVER_ERROR = "server_error";
    static constexpr const char *USER_PROPERTY_LEVEL = "Level", *USER_PROPERTY_TUTUORIAL_PHASE = "TutorialPhase",
                                *USER_PROPERTY_CREATE_ACCOUNT_PHASE = "CreateAccountPhase",
                                *USER_PROPERTY_NUMBER_OF_PROPERTIES = "NumberOfProperties",
                                *USER_PROPERTY_USERNAME = "Username";

    static void LogLoadingCompleteEvent(int32_t secondsToLoad);
    static void LogPresentEulaEvent();
    static void LogAcceptEulaEvent();
    static void LogAllowGpsEvent();
    static void LogCreateAccountPhaseEvent(CreateAccountPhase phase);
    static void LogCompleteOnboardingEvent();
    static void LogTutorialPhaseEvent(game::TutorialPhase phase);
    static void LogSelectUsernameEvent(const std::string& username);
    // Later reports and crashes name this player. The name is empty before there is a character; the device is told
    // by a hash of its key.
    static void LogLoginEvent(const std::string& userId, const std::string& username, const std::string& deviceKeyHash);
    static void LogPurchasePropertyEvent();  // once the room is among the player's
    static void LogUpgradePropertyEvent(const std::string& buildingDesignName, const std::string& rarity, float level);
    static void LogCompleteResearch();
    static void LogAssignTenant();
    static void LogPickUpItemEvent();
    static void LogLevelUpEvent(int32_t level);
    static void LogServerErrorEvent(const std::string& errorMessage);

    static void LogEvent(const std::string& eventName, const std::string& eventParameter, int32_t value);
    static void LogEvent(std::string_view eventName);
};

}  // namespace client
