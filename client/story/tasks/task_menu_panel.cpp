#include "client/story/tasks/task_menu_panel.h"

#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/audio/sound_manager.h"
#include "client/frame/rules.h"
#include "client/net/api_controller.h"
#include "client/net/current.h"
#include "client/net/data_controller.h"
#include "model/user/user_tasks.h"

namespace client {

using namespace engine;
using namespace game;

void TaskCellController::UpdateCell(const ActionableTask& task, int) {
    UserTask = task.task;
    TaskDesign = task.task ? task.task->ZvTaskDesign(Rules()) : task.design;
    UpdateUI();
}

void TaskCellController::UpdateUI() {
    if (!TaskDesign) return;  // the designs no longer have it
    title->SetText(Translate(TaskDesign->taskDesignName));
    description->SetText(Translate(TaskDesign->taskDescription));
    const int64_t goal = TaskDesign->GoalAmount();
    ShowProgress(UserTask ? UserTask->ProgressAmount() : 0, goal, std::to_string(goal));
    ShowPicture(TaskDesign->objectObjectives.empty() ? ObjectiveFlag::VisitPlayableLocation
                                                     : TaskDesign->objectObjectives.Get().front()->objectiveFlag);
    ShowReward(*TaskDesign->Reward(Rules()));
    ShowButton(UserTask && UserTask->progressStatus == ProgressStatus::RewardCollected,
               UserTask && UserTask->IsCollectable(Rules()));
}

int32_t TaskScrollPanelController::UpdateTasks() {
    _data = CurrentPlayer() ? CurrentPlayer()->GetAllActionableTasks(Rules()) : std::vector<ActionableTask>();
    ReloadData();
    return static_cast<int32_t>(_data.size());
}

void TaskScrollPanelController::CellClicked(BaseScrollCellController& cell) {
    auto* task = dynamic_cast<TaskCellController*>(&cell);
    if (!task || !task->TaskDesign || !CurrentPlayer()) return;
    SoundManager::PlayClaimSound();
    if (!CurrentPlayer()->EnoughInventorySpaceFor(Rules(), task->TaskDesign->Reward(Rules())))
        return AlertController::ShowBasicAlert(Translate("No Enough Space"), Translate("No Enough Space to Collect"));
    if (!task->UserTask) return;
    task->StartCollection();
    const auto answered = [cell = Handle(task)](bool) {
        if (cell) cell->EndCollection();
    };
    APIController::Instance()->CollectTask(task->UserTask, {*this, answered});
}

void TaskMenuPanel::Bind(Binder& binder) {
    MenuPanel::Bind(binder);
    BIND(binder, tasksScrollPanelController, updatingIndicator);
}

void TaskMenuPanel::OnStart() {
    MenuPanel::OnStart();
    updatingIndicator->EmptyString = Translate("No available tasks");
    DataController::Instance()->dayBegun.Connect(*this, [this] { ShowTasks(); });
    ShowTasks();
}

void TaskMenuPanel::ShowTasks() {
    const bool isEmpty = tasksScrollPanelController->UpdateTasks() == 0;
    updatingIndicator->GetObject().SetActive(isEmpty);
    if (isEmpty) updatingIndicator->SetState(UpdatingIndicator::State::EmptyData);
}

}  // namespace client
