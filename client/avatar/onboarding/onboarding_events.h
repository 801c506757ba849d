// How far a new player has come, and what the statistics hear of it.
#pragma once

#include "engine/app.h"

namespace client {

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

inline void LogChoice(const std::string& event, const std::string& property, const std::string& value) {
    engine::Analytics& analytics = engine::App::Current().services.analytics;
    analytics.Log(event, {{engine::Analytics::kValue, value}});
    analytics.SetUserProperty(property, value);
}

inline void LogCreateAccountPhaseEvent(CreateAccountPhase phase) {
    constexpr const char* kNames[] = {"Born",       "SelectGender", "SelectRaceDes", "SelectRace", "SelectNameDes",
                                      "SelectName", "Finish1",      "Finish2",       "Finish3",    "Finish4"};
    LogChoice("create_account_phase", "CreateAccountPhase", kNames[static_cast<int>(phase)]);
}
inline void LogSelectUsernameEvent(const std::string& name) { LogChoice("select_username", "Username", name); }
inline void LogCompleteOnboardingEvent() { engine::App::Current().services.analytics.Log("complete_onboarding"); }

}  // namespace client
