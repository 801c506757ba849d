// Tells the server how far the player has come, together with what they did on the way.
#include "api/account/tutorial_service.h"
#include "client/frame/analytics_manager.h"
#include "client/frame/menu_panel.h"
#include "client/map/hud/main_scene_ui_controller.h"
#include "client/net/answer_handling.h"
#include "client/net/api_controller.h"
#include "client/story/tutorial/tutorial_manager.h"
#include "design/names/storage_names.h"
#include "model/user/user.h"

using namespace engine;
using namespace game;

namespace client {

void TutorialManager::UpdateTutorialPhase(const std::string& subRequestJson, std::function<void(bool)> callback,
                                          bool forceComplete) {
    const TutorialPhase phase =
        forceComplete || !currentTutorialBlock ? TutorialPhase::Finish : currentTutorialBlock->phase;
    if (phase == lastSentPhase) {
        if (callback) callback(false);
        return;
    }
    const TutorialPhase before = std::exchange(lastSentPhase, phase);
    AnalyticsManager::LogTutorialPhaseEvent(phase);
    UpdateTutorialPhaseRequest request;
    request.updatedTutorialPhase = phase;
    request.subRequestJson = subRequestJson;
    const auto answered = [this, phase, before, callback, session = session_](const auto& answer, ApiState state) {
        const bool success = state == ApiState::Success;
        if (success) PhaseUpdated(answer);
        else if (session == session_ && lastSentPhase == phase) lastSentPhase = before;  // it can be tried again
        if (callback) callback(success);
        if (!success && !MenuPanelController::IsMenuPanelOpen()) ReturnToBuildings();
        if (!success && phase == TutorialPhase::Finish && session == session_) Run(RepeatLastUpdate());
    };
    APIController::Instance()->PrivateApiRoutine(api::updateTutorialPhase, request, WhileExists(*this, answered));
}

void TutorialManager::PhaseUpdated(const UpdateTutorialPhaseResponse& answer) {
    if (answer.division) answer_handling::Data().NewDataReceived(answer.division);
    answer_handling::ChangeUser([&](ZVUser& user) {
        // Walking and other things wait for the last one. After that, an answer that comes late changes nothing.
        if (user.tutorialPhase < TutorialPhase::Finish) user.tutorialPhase = answer.updatedTutorialPhase;
        if (answer.userAbility && answer.userAbility->buildingCapacity != 0 && user.userAbility)
            user.userAbility->CopyFrom(*answer.userAbility);
    });
    if (answer.updatedTutorialPhase != TutorialPhase::Finish) return;
    AnalyticsManager::LogEvent(FirebaseHelper::EventCompleteTutorial);
    if (const auto hud = MainSceneUIController::instance) hud->UpdateUI();
}

// Without it the player would be led by the hand again after the next start.
Routine TutorialManager::RepeatLastUpdate() {
    constexpr double kPause = 5;  // seconds
    const int session = session_;
    co_await Seconds(kPause);
    if (session == session_ && !currentTutorialBlock) UpdateTutorialPhase("", {}, true);
}

}  // namespace client
