// What the operations of the APIController share. An answer step takes over what the answer brings, then tells the
// caller how it went:
//
//     PrivateApiRoutine(api::evictTenant, request, Reporting(handler, [](const auto& answer) { ... }));
//
// The request routine has told the player of a failure by then.
#pragma once

#include <optional>

#include "client/frame/analytics_manager.h"
#include "client/frame/component_extensions.h"
#include "client/net/api_controller.h"
#include "client/net/current.h"
#include "client/net/data_controller.h"
#include "client/net/tutorial.h"

namespace client::answer_handling {

inline DataController& Data() { return *DataController::Instance(); }

inline std::string InfoOf(const game::ApiResponseBase& answer) {
    return answer.status ? answer.status->info.str() : "";
}
inline int CodeOf(const game::ApiResponseBase& answer) { return answer.status ? int(answer.status->code) : 0; }

inline void Tell(const PlainHandler& handler, const std::string& message, bool success, int code) {
    if (handler) handler->Invoke(message, success, code);
}
inline void Tell(const FlagHandler& handler, const std::string&, bool success, int) {
    if (handler) handler->Invoke(success);
}
template <class Handler> void Report(const Handler& handler, const game::ApiResponseBase& answer, ApiState state) {
    Tell(handler, InfoOf(answer), state == ApiState::Success, CodeOf(answer));
}

// For requests whose routine does not tell of a failure, because their caller hides all alerts. After a lost line
// nobody knows what the server has done.
void ShowFailure(const game::ApiResponseBase& answer, ApiState state, AfterFailure afterLostLine);

// The statistics hear why something that the player waits for has failed.
inline void CountFailure(const game::ApiResponseBase& answer, ApiState state) {
    if (state != ApiState::Success) AnalyticsManager::LogServerErrorEvent(InfoOf(answer));
}
template <class Step> auto CountingFailures(Step step) {
    return [=](const auto& answer, ApiState state) {
        CountFailure(answer, state);
        step(answer, state);
    };
}

inline constexpr auto kTakeNothing = [](const auto&) {};

// `take` gets a successful answer only. What it throws is reported; the caller hears of the answer all the same.
template <class Handler, class Take = decltype(kTakeNothing)> auto Reporting(Handler handler, Take take = {}) {
    return [=](const auto& answer, ApiState state) {
        if (state == ApiState::Success) TryInvoke([&] { take(answer); });
        Report(handler, answer, state);
    };
}

// `take` also gets a refusal, which may carry records that show why.
template <class Handler, class Take> auto AlwaysTaking(Handler handler, Take take) {
    return [=](const auto& answer, ApiState state) {
        TryInvoke([&] { take(answer); });
        Report(handler, answer, state);
    };
}

// The handler gets a member of the answer, or what a function makes of the answer.
template <class Handler, class Pick> auto Handing(Handler handler, Pick pick) {
    return [=](const auto& answer, ApiState state) {
        std::remove_cvref_t<decltype(std::invoke(pick, answer))> value{};
        bool success = false;
        TryInvoke([&] {
            value = std::invoke(pick, answer);
            success = state == ApiState::Success;
        });
        if (handler) handler->Invoke(value, InfoOf(answer), success, CodeOf(answer));
    };
}

// Into a record that screens hold, unless one of the two is missing or a newer request has told of it.
template <class Held, class T> void CopyInto(const Held& held, const game::Ref<T>& newer) {
    if (!held || !newer || !Data().answers.IsNews(*newer)) return;
    held->CopyFrom(*newer);
    Data().answers.ChangeAgain();
}

// Changes the player's record so that screens notice.
void ChangeUser(const std::function<void(game::ZVUser&)>& change);
// For what an answer tells of a field that has this name, unless a newer one has told of it.
void ChangeUserField(std::string_view name, const std::function<void(game::ZVUser&)>& change);

// Into the player's tenants, likewise.
void TakeTenant(const game::Ref<game::ZVSingleUserTenant>& tenant);

// The savings' interest has been paid up to now. No answer tells the date, and the next summary would show it again.
void RememberInterest();

// Into the rooms, and to the map for its effect.
void TakeBoosts(const game::List<game::DivisionBoostedModifierUpdate>& updates);

// While the tutorial is at this phase (without one: at any), a request travels inside the update of the phase. True
// when it does; `done` then hears how that went, and the operation's own answer step does not run.
bool Divert(std::optional<game::TutorialPhase> phase, const game::ApiRequestBase& request,
            std::function<void(bool success)> done);

}  // namespace client::answer_handling
