#include "client/frame/analytics_manager.h"

#include "client/frame/rules.h"
#include "engine/app.h"

using engine::Analytics;
using game::TutorialPhase;

namespace client {

namespace {

Analytics& Service() { return engine::App::Current().services.analytics; }

void LogChoice(const char* event, const char* property, const std::string& value) {
    Service().Log(event, {{Analytics::kValue, value}});
    Service().SetUserProperty(property, value);
}

std::string NameOf(CreateAccountPhase phase) {
    constexpr const char* kNames[] = {"Born",       "SelectGender", "SelectRaceDes", "SelectRace", "SelectNameDes",
                                      "SelectName", "Finish1",      "Finish2",       "Finish3",    "Finish4"};
    return kNames[static_cast<int>(phase)];
}

// The number of a phase that this build does not know.
std::string NameOf(TutorialPhase phase) {
    constexpr const char* kNames[] = {"NotStarted",
                                      "HelloWorld",
                                      "TapOnExtruded",
                                      "BuyBuilding",
                                      "SignContract",
                                      "CollectItem",
                                      "TapOnAssetPanel",
                                      "TapPlayerAsset",
                                      "TapEditButton",
                                      "PutItemIntoBuilding",
                                      "TapOnPutInOk",
                                      "TapOnUpgradeButton",
                                      "TapOnAvailableBuildingDesign",
                                      "TapOnAssetPanel2",
                                      "TapOnViewApplicantButton",
                                      "TapOnFirstTenant",
                                      "TapOnAssetPanel3",
                                      "TapOnCollectRental",
                                      "TapOnProfileButton",
                                      "TapOnAchievementTab",
                                      "TapOnCollectAchievementReward",
                                      "TapOnProfileButton2",
                                      "TapOnResearchTab",
                                      "TapOnResearchDrone",
                                      "TapOnStartResearch",
                                      "Finish"};
    if (phase == TutorialPhase::TapOnLeaderboard) return "TapOnLeaderboard";
    const auto number = static_cast<std::size_t>(phase);
    return number < std::size(kNames) ? kNames[number] : std::to_string(static_cast<int>(phase));
}

}  // namespace

// ---- Starting

void AnalyticsManager::LogLoadingCompleteEvent(int32_t secondsToLoad) {
    LogEvent(EVENT_LOADING_COMPLETE, Analytics::kValue, secondsToLoad);
}

void AnalyticsManager::LogPresentEulaEvent() { LogEvent(EVENT_PRESENT_EULA); }
void AnalyticsManager::LogAcceptEulaEvent() { LogEvent(EVENT_ACCEPT_EULA); }
void AnalyticsManager::LogAllowGpsEvent() { LogEvent(EVENT_ALLOW_GPS); }

void AnalyticsManager::LogLoginEvent(const std::string& userId, const std::string& username,
                                     const std::string& deviceKeyHash) {
    engine::CrashReports& crashes = engine::App::Current().services.crashReports;
    LogEvent(Analytics::kLogin);
    Service().SetUserId(userId);
    crashes.SetUserId(userId);
    if (!username.empty()) {
        Service().SetUserProperty(USER_PROPERTY_USERNAME, username);
        crashes.SetKey(USER_PROPERTY_USERNAME, username);
    }
    crashes.SetKey("deviceKey", deviceKeyHash);
}

// ---- A new player

void AnalyticsManager::LogCreateAccountPhaseEvent(CreateAccountPhase phase) {
    LogChoice(EVENT_CREATE_ACCOUNT_PHASE, USER_PROPERTY_CREATE_ACCOUNT_PHASE, NameOf(phase));
}

void AnalyticsManager::LogSelectUsernameEvent(const std::string& username) {
    LogChoice(EVENT_SELECT_USERNAME, USER_PROPERTY_USERNAME, username);
}

void AnalyticsManager::LogCompleteOnboardingEvent() { LogEvent(EVENT_COMPLETE_ONBOARDING); }

void AnalyticsManager::LogTutorialPhaseEvent(TutorialPhase phase) {
    LogChoice(EVENT_TUTORIAL_PHASE, USER_PROPERTY_TUTUORIAL_PHASE, NameOf(phase));
}

// ---- Playing

void AnalyticsManager::LogPurchasePropertyEvent() {
    LogEvent(EVENT_PURCHASE_PROPERTY);
    Service().SetUserProperty(USER_PROPERTY_NUMBER_OF_PROPERTIES,
                              std::to_string(Rules().CurrentUserDivisions().size()));
}

void AnalyticsManager::LogUpgradePropertyEvent(const std::string& buildingDesignName, const std::string& rarity,
                                               float level) {
    Service().Log(EVENT_UPGRADE_PROPERTY, {{Analytics::kItemCategory, rarity},
                                           {Analytics::kItemName, buildingDesignName},
                                           {Analytics::kLevel, double{level}}});
}

void AnalyticsManager::LogCompleteResearch() { LogEvent(EVENT_COMPLETE_RESEARCH); }
void AnalyticsManager::LogAssignTenant() { LogEvent(EVENT_ASSIGN_TENANT); }
void AnalyticsManager::LogPickUpItemEvent() { LogEvent(EVENT_PICK_UP_ITEM); }

void AnalyticsManager::LogLevelUpEvent(int32_t level) {
    LogEvent(Analytics::kLevelUp, Analytics::kLevel, level);
    Service().SetUserProperty(USER_PROPERTY_LEVEL, std::to_string(level));
}

void AnalyticsManager::LogServerErrorEvent(const std::string& errorMessage) {
    Service().Log(EVENT_SERVER_ERROR, {{Analytics::kValue, errorMessage}});
}

// ---- Any other

void AnalyticsManager::LogEvent(const std::string& eventName, const std::string& eventParameter, int32_t value) {
    Service().Log(eventName, {{eventParameter, long{value}}});
}

void AnalyticsManager::LogEvent(std::string_view eventName) { Service().Log(std::string(eventName)); }

}  // namespace client
