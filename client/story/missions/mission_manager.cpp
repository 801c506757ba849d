#include "client/story/missions/mission_manager.h"

#include "base/translate.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/audio/sound_manager.h"
#include "client/map/drops/droppings.h"
#include "client/net/answer_handling.h"
#include "client/story/dialogue/tutorial_panel_controller.h"
#include "client/story/missions/mission_tip.h"
#include "client/story/missions/story_string_helper.h"
#include "design/costs/cost_reward_string.h"
#include "design/tables/task_design.h"
#include "model/lists.h"
#include "model/user/impacted_user_data.h"
#include "model/user/user.h"
#include "model/user/user_audits.h"

using namespace engine;
using namespace game;

namespace client {

namespace {

using Choices = List<ZVChoiceToMissionEventDesignMap>;

void AddChoice(Choices& choices, const std::string& title, const std::string& target) {
    const auto& choice = choices.Edit().emplace_back(std::make_shared<ZVChoiceToMissionEventDesignMap>());
    choice->choiceTitle = title;
    choice->toMissionEventDesignId = target;
}

// No more than once, and not without an id.
void RememberTried(const Text& missionDesignId) {
    if (missionDesignId.empty()) return;
    answer_handling::ChangeUser([&](ZVUser& player) {
        if (!player.dailyResetData) player.dailyResetData = std::make_shared<ZVDailyResetData>();
        auto& tried = player.dailyResetData->finishedDailyMissionDesignIds;
        if (!Contains(tried, missionDesignId)) tried.Edit().push_back(missionDesignId);
    });
}

void ShowReward(const Text& rewardString) {
    const DataController& data = *DataController::Instance();
    AlertController::ShowRewardAlert(*CostRewardStringHelper::ExtractFromString(data, rewardString));
}

void ShowCollected(const ImpactedUserData* changes) {
    if (!changes) return;
    const auto collected = FindFirst(changes->impactedUserTasks, [](const ZVUserTask& task) {
        return task.progressStatus == ProgressStatus::RewardCollected && !task.rewardString.empty();
    });
    if (collected) ShowReward(collected->rewardString);
}

Ref<CostRewardObject> RewardOf(const Text& rewardString) {
    return CostRewardStringHelper::ExtractFromString(*DataController::Instance(), rewardString);
}

}  // namespace

MissionManager::MissionManager()
    : FAKE_ACCEPT(Translate("fake_Accept")),
      FAKE_CANCEL(Translate("fake_Cancel")),
      FAKE_COLLECT(Translate("fake_Collect")) {}

void MissionManager::OnCreate() {
    if (instance) GetObject().Destroy();
    else instance = *this;
}

void MissionManager::OnStart() {
    TutorialPanelController& panel = *TutorialPanelController::instance;
    panel.StoryEndAutoDelegate.Connect(*this, [this](const std::string&) { StoryEnd(false); });
    panel.StoryEndManulDelegate.Connect(*this, [this](const std::string&) { StoryEnd(true); });
    Droppings::instance->MissionGiverTapped.Connect(
        *this, [this](DroppingItemComponent& giver) { TalkToNpcFromDropping(giver); });
}

// ---- Requests

template <class Operation> void MissionManager::Post(const Operation& operation, typename Operation::Request&& request,
                                                     std::function<void(const typename Operation::Response&)> taken) {
    if (!currentInteractiveDropping) return MissionEnd();
    request.regionId = currentInteractiveDropping->zvDroppingModel->regionCellId;
    request.droppingId = currentInteractiveDropping->zvDroppingModel->droppingId;
    const auto answered = [self = Handle(*this), taken, talk = talk_](const typename Operation::Response& answer,
                                                                      ApiState state) {
        if (state == ApiState::Success) RememberTried(answer.triedDailyMissionDesignId);  // also after the talk
        if (!self || talk != self->talk_) return;
        if (state != ApiState::Success || !TutorialPanelController::instance->IsShowing()) return self->MissionEnd();
        if (taken) taken(answer);
        auto response = std::make_shared<Response>();
        response->status = answer.status;
        response->missionEventDesign = answer.missionEventDesign;
        response->taskDesign = answer.taskDesign;
        self->HandleResponse(response);
    };
    APIController::Instance()->PrivateApiRoutine(operation, request, answered);
}

void MissionManager::TalkToNpcFromDropping(DroppingItemComponent& dropping) {
    TutorialPanelController& panel = *TutorialPanelController::instance;
    if (panel.IsShowing()) return;
    ++talk_;
    currentInteractiveDropping = dropping;
    panel.SetBlockTouch(true);
    panel.ShowStory({Translate("Hi!")}, &dropping.GetObject(), TutorialStandPosition::mid, NpcEmotionType::Sad);
    Post(api::queryNpcMissionDetail, {});
}

void MissionManager::SelectChoiceFromNpc(const Choice& choice) {
    const std::string& target = choice->toMissionEventDesignId.str();
    if (target == FAKE_CANCEL || !currentMissionEventDesign) return MissionEnd();
    missionResponse = nullptr;  // until the next answer, a tap does not bring the choices back
    if (target == FAKE_ACCEPT) {
        AcceptMissionTaskRequest request;
        request.missionEventDesignId = currentMissionEventDesign->missionEventDesignId;
        return Post(api::acceptMissionTask, std::move(request));
    }
    MakeMissionChoiceRequest request;
    request.selectedChoiceIndex = choice->index;
    Post(api::makeMissionDecision, std::move(request),
         [](const auto& answer) { ShowCollected(answer.impactedUserData.get()); });
}

void MissionManager::HandleResponse(const Ref<const Response>& response) {
    missionResponse = response;
    if (!response->status && !response->missionEventDesign)
        AlertController::ShowBasicAlert(Translate("Error -"), Translate("Empty mission query"));
    GoNextEvents(response->missionEventDesign);
}

// ---- Telling

void MissionManager::GoNextEvents(const Ref<Event>& event) {
    if (!event || !currentInteractiveDropping) return MissionEnd();
    currentMissionEventDesign = event;
    TutorialPanelController& panel = *TutorialPanelController::instance;
    panel.SetBlockTouch(true);
    panel.ShowStory(StoryStringHelper::AnaylyseString(event->description.str()),
                    &currentInteractiveDropping->GetObject(), TutorialStandPosition::mid, NpcEmotionType::Sad);
    if (event->missionEventType == MissionEventType::Task || event->missionEventType == MissionEventType::TaskFinish)
        SoundManager::PlayMissionRewardSound();
}

void MissionManager::StoryEnd(bool isByHand) {
    if (!currentMissionEventDesign || !missionResponse) return;
    switch (currentMissionEventDesign->missionEventType) {
        case MissionEventType::Choice:
        case MissionEventType::Task:
        case MissionEventType::TaskFinish: return ShowChoices();
        default:
            if (isByHand) MissionEnd();
    }
}

Ref<ZVUserTask> MissionManager::Task() const {
    const ZVUser* player = CurrentPlayer();
    return player && currentInteractiveDropping ? player->AssociateTask(*currentInteractiveDropping->zvDroppingModel)
                                                : nullptr;
}

Choices MissionManager::ChoicesNow() const {
    const Event& event = *currentMissionEventDesign;
    Choices choices = Empty;
    if (event.missionEventType == MissionEventType::TaskFinish) {
        const auto task = Task();
        if (task && task->progressStatus == ProgressStatus::Finished)
            AddChoice(choices, Translate("Collect"), FAKE_COLLECT);
        else AddChoice(choices, Translate("Bye"), FAKE_CANCEL);
    } else if (event.missionEventType == MissionEventType::Task && event.choiceToMissionEventDesignMaps.empty()) {
        AddChoice(choices, Translate("Accept"), FAKE_ACCEPT);
        AddChoice(choices, Translate("Reject"), FAKE_CANCEL);
    } else {
        return event.choiceToMissionEventDesignMaps;
    }
    return choices;
}

void MissionManager::ShowChoices() {
    TutorialPanelController& panel = *TutorialPanelController::instance;
    panel.DisplayChoices(ChoicesNow());
    if (currentMissionEventDesign->missionEventType == MissionEventType::Choice) ShowRewardOfTask();
    const auto& offered = missionResponse->taskDesign;
    if (currentMissionEventDesign->missionEventType == MissionEventType::Task && offered &&
        !offered->rewardString.empty())
        panel.PopulateReward(RewardOf(offered->rewardString)->allItems, offered->expiredDate);
}

void MissionManager::ShowRewardOfTask() const {
    const auto task = Task();
    const bool waitsHere =
        task && task->collectRewardNpc &&
        task->collectRewardNpc->droppingId == currentInteractiveDropping->zvDroppingModel->droppingId;
    if (waitsHere && task->progressStatus == ProgressStatus::Finished && !task->rewardString.empty())
        TutorialPanelController::instance->PopulateReward(RewardOf(task->rewardString)->allItems, task->expiredDate);
}

void MissionManager::ShowRewardsAlert() {
    const auto mission = currentInteractiveDropping
                             ? currentInteractiveDropping->zvDroppingModel->GetAdditionalObject<DroppingMissionInfo>()
                             : nullptr;
    if (!mission || !CurrentPlayer()) return;
    const auto task = FindFirst(CurrentPlayer()->userTasks, [&](const ZVUserTask& one) {
        return one.linkedMissionDesignId == mission->missionDesignId;
    });
    if (task) ShowReward(task->rewardString);
}

void MissionManager::MissionEnd() {
    ++talk_;
    const auto task = Task();
    if (task && !task->visitNpcProgresses.empty() && task->progressStatus != ProgressStatus::RewardCollected)
        ShowPigPopupMissionProgress();
    TutorialPanelController::instance->DialogueEnd();
    missionResponse = nullptr;
    currentInteractiveDropping = {};
    currentMissionEventDesign = nullptr;
}

}  // namespace client
