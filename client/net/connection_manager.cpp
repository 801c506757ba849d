// The loading phases, the restart and the back key. The steps of the start are in start_up.cpp.
#include "client/net/connection_manager.h"

#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/audio/sound_manager.h"
#include "client/frame/feature_manager.h"
#include "client/frame/hierarchy_controller.h"
#include "client/net/api_controller.h"
#include "client/net/channels/message_manager.h"
#include "client/net/channels/pusher_manager.h"
#include "client/net/current.h"
#include "client/net/data_controller.h"
#include "client/net/start/loading_scene.h"
#include "client/net/tutorial.h"
#include "design/config/default_config.h"
#include "engine/picture_whole.h"

using namespace engine;
using base::Translate;

namespace client {

Routine SwitchesLoaded() {
    constexpr double kLongestWait = 2;  // seconds
    const Frame& frame = App::Current().world.GetFrame();
    for (const double end = frame.realNow + kLongestWait; !FeatureManager::Loaded && frame.realNow < end;)
        co_await NextFrame();
}

void ConnectionManager::OnStart() {
    PusherManager::Instance()->Reconnected.Connect(*this, [this] {
        if (IsLoaded()) ResetCellIds();
    });
    if (!DataController::Instance()->CurrentUser()) Run(StartLoading());  // samples bring their player along
}

void ConnectionManager::OnUpdate(const Frame& frame) {
    // The answer of a first device login holds the password that the server asks for from then on: we wait for it.
    if (_reloadRequested && !isDeviceLoginUnderWay_) BeginRestart();
    if (frame.input.Pressed("Escape")) BackKeyPressed();
}

// ---- Loading phases

std::size_t ConnectionManager::MaxLoadingPhase() const {
    const bool hasMap = mainScene || FirstScene() == "MainScene";  // it may also follow another scene
    return maxBasicLoadingPhase + (hasMap ? maxSceneLoadingPhase : 0);
}

void ConnectionManager::ShowProgress(double phases) {
    if (const auto panel = LoadingPanelController::Instance())
        panel->LoadToNumber(static_cast<float>(phases * 100 / static_cast<double>(MaxLoadingPhase())));
}

void ConnectionManager::PhasedLoaded(LoadingPhase phase) {
    if (isLeavingSession_ || !loadedPhase.insert(phase).second) return;
    ShowProgress(static_cast<double>(loadedPhase.size()));
    if (IsLoaded()) Run(PostLoadingDone());
}

void ConnectionManager::PhaseProgressed(LoadingPhase phase, double progress) {
    if (phase != LoadingPhase::GoogleProgress || isLeavingSession_ || loadedPhase.contains(phase)) return;
    const auto loaded = static_cast<double>(loadedPhase.size());
    ShowProgress(loaded + (static_cast<double>(MaxLoadingPhase()) - loaded) * progress);
}

Routine ConnectionManager::PostLoadingDone() {
    co_await Seconds(1);  // the bar runs to its end
    while (!IsPictureWhole()) co_await NextFrame();
    const auto finish = WhileExists(*this, [this] {
        if (const auto panel = LoadingPanelController::Instance()) panel->GetObject().SetActive(false);
        PusherManager::Instance()->SubscribeUserChannels();
        LoadingDone.Raise();
    });
    const auto config = DataController::Instance()->DefaultConfig();
    if (!config || !config->isDebug) finish();
    else
        AlertController::ShowBasicAlert(
            Translate("Warning"), Translate("You're currently in a debug environment. Game progress may not be saved."),
            finish);
}

// ---- Restart

void ConnectionManager::Restart() {
    if (isLeavingSession_) return;  // this one serves both
    if (_loadInProgress) _reloadRequested = true;
    else BeginRestart();
}

void ConnectionManager::BeginRestart() {
    _loadInProgress = isLeavingSession_ = true;
    _reloadRequested = _waitingForRetry = eulaAcceptFromServer = false;
    _waitingZVAlert = {};
    GetObject().StopRoutines();
    loadedPhase.clear();
    if (const auto panel = LoadingPanelController::Instance()) {
        panel->GetObject().SetActive(true);
        panel->eulaPageController->GetObject().SetActive(false);
        panel->Empty();
    }
    ShowProgress(1);
    AlertController::Instance().HideAllAlerts();
    APIController::Instance()->AbortAll();
    PusherManager::Instance()->UnSubscribeFromAllChannels();
    SoundManager::PlayLoadingMusic();
    Run(ReturnToLoadingScene());
}

// The old scene reads the player's records to its last hook, so they go after it.
Routine ConnectionManager::ReturnToLoadingScene() {
    const auto loading = App::Current().scenes.Load("LoadingScene");
    while (!loading->isDone) co_await NextFrame();
    co_await NextFrame();

    AlertController::Instance().HideAllAlerts();  // and what else the old scene has begun meanwhile
    APIController::Instance()->AbortAll();
    PusherManager::Instance()->UnSubscribeFromAllChannels();
    DataController::Instance()->ClearUserData();
    MessageManager::Instance()->ClearUserData();
    allCellIds.clear();
    visitedCellIds_.clear();
    FeatureManager::FirebaseRemoteConfigValuesFetched();
    if (TutorialInterface* script = TutorialInterface::Current()) script->PredetermineTutorialStates();
    isLeavingSession_ = false;
    co_await StartLoading();
}

// ---- The back key

namespace {

// The last thing that the tutorial has the player tap lies on a page, which nobody could open again under its shade.
bool IsPageToBeTapped() {
    const TutorialInterface* tutorial = TutorialInterface::Current();
    return tutorial && tutorial->CurrentPhase() == game::TutorialPhase::TapOnStartResearch;
}

}  // namespace

void ConnectionManager::BackKeyPressed() {
    if (!TutorialAllows(TouchTargetType::Outside) || IsPageToBeTapped()) return;
    AlertController& alerts = AlertController::Instance();
    if (alerts.IsAlertShown()) {
        if (alerts.IsFocusedAlertUserDismissible()) alerts.DismissFocusedAlert();
    } else if (HierarchyController::NumberOfElementsInHierarchy() == 0) {
        AlertController::ShowQuitAlert();
    } else {
        HierarchyController::RemoveTopHierarchyElement();
    }
}

}  // namespace client
