#include "client/net/failure_alerts.h"

#include <algorithm>

#include "base/translate.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/game_scene_controller.h"

namespace client {

namespace {

void HandleError() { GameSceneController::CurrentSceneController().ReloadGame(); }

}  // namespace

struct FailureAlerts::Shown {
    std::string info;
    AfterFailure after;
    bool isOpen = true;
};

void FailureAlerts::Show(const Failure& failure, AfterFailure after) {
    std::erase_if(shown_, [](const auto& shown) { return !shown->isOpen; });
    if (std::ranges::find(shown_, AfterFailure::Reload, &Shown::after) != shown_.end()) return;
    if (const auto same = std::ranges::find(shown_, failure.info, &Shown::info); same != shown_.end()) {
        (*same)->after = after;
        return;
    }

    const auto shown = std::make_shared<Shown>(failure.info, after);
    const auto dismissed = [shown] {
        if (shown->after == AfterFailure::Reload) HandleError();
    };
    if (failure.details.empty()) AlertController::ShowBasicAlert(failure.title, failure.text, dismissed);
    else
        AlertController::ShowCollapsibleAlert(failure.title, failure.text, base::Translate("Detailed Error"),
                                              failure.details, dismissed);
    Alert* alert = AlertController::GetFocusedAlert();
    if (!alert) return;
    alert->visibilityDelegate.Connect([shown](bool isShown) { shown->isOpen = isShown; });
    shown_.push_back(shown);
}

bool FailureAlerts::IsShown() const {
    return std::ranges::any_of(shown_, [](const auto& shown) { return shown->isOpen; });
}

}  // namespace client
