// Sees to it that the device's location service runs, with the player's help where it does not.
#include "base/translate.h"
#include "client/frame/alerts/alert_elements.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/net/connection_manager.h"

using namespace engine;
using base::Translate;

namespace client {

namespace {

// Seconds
constexpr double kTimeToSwitchOn = 5;
constexpr double kTimeToStart = 10;
constexpr double kSilentWait = 4;  // of the start, before the player is told what we wait for

}  // namespace

Routine ConnectionManager::CheckGPS() {
    for (;;) {
        co_await StartLocationService();
        HideLocationWaitAlert();
        if (App::Current().location.GetStatus() == Location::Status::Running) co_return;
        ShowLocationError();
        co_await Until([this] { return !_waitingForRetry; });
    }
}

Routine ConnectionManager::StartLocationService() {
    Location& location = App::Current().location;
    const Frame& frame = GetWorld().GetFrame();
    if (location.isSwitchedOn && location.GetStatus() == Location::Status::Running) co_return;
    location.Stop();

    if (!location.isSwitchedOn) ShowLocationWaitAlert();
    if (!location.isPermitted) location.RequestPermission();
    for (const double end = frame.realNow + kTimeToSwitchOn; !location.isSwitchedOn;) {
        if (frame.realNow >= end) co_return;
        co_await NextFrame();
    }

    location.Start();
    const double start = frame.realNow;
    while (location.GetStatus() == Location::Status::Initialising && frame.realNow < start + kTimeToStart) {
        if (frame.realNow >= start + kSilentWait) ShowLocationWaitAlert();
        co_await NextFrame();
    }
}

void ConnectionManager::ShowLocationWaitAlert() {
    if (!_waitingZVAlert) AlertController::ShowGPSWaitAlert([this](ZVAlertPanel& alert) { _waitingZVAlert = alert; });
}

void ConnectionManager::HideLocationWaitAlert() {
    if (const auto alert = std::exchange(_waitingZVAlert, {})) alert->HideAlert();
}

void ConnectionManager::ShowLocationError() {
    _waitingForRetry = true;
    AlertController::ShowOptionAlert([](ZVAlertPanel& alert) {
        AddTitleElement(alert, Translate("GPS Failed"));
        AddDescriptionElement(alert,
                              Translate("Unable to activate GPS, please ensure GPS permissions are enabled for this "
                                        "app and that the GPS is enabled in the device settings."));
        AddOptionActionElement(alert, Translate("Goto Settings"), [&alert] {
            App::Current().location.OpenSettings();
            alert.DismissAlert();
        });
        AddOptionActionElement(alert, Translate("Retry"), [&alert] { alert.DismissAlert(); }).Emphasise();
        // Also after the back key or a tap beside it, else nothing would ever happen again.
        alert.CloseAction = [] { Instance()->_waitingForRetry = false; };
    });
}

}  // namespace client
