// The day's tasks follow from the same deeds as the achievements, but are counted anew each day.
#include "api/tasks/task_service.h"
#include "design/tables/task_design.h"
#include "model/user/user_audits.h"
#include "model/user/user_tasks.h"
#include "server/city/venues.h"
#include "server/subjects.h"

namespace server {
namespace {

Ref<ZVUserTask> Find(const Player& player, const Text& designId) {
    return FindFirst(player.user.userTasks, [&](const ZVUserTask& task) { return task.taskDesignId == designId; });
}

// `countIn` tells whether the task minds the deed.
void Advance(Player& player, const std::function<bool(const ZVTaskDesign&)>& isMeant,
             const std::function<bool(ZVUserTask&)>& countIn) {
    const auto count = [&](const Ref<ZVUserTask>& task, const auto& isDone) {
        if (task->progressStatus != ProgressStatus::Processing || !countIn(*task)) return;
        if (isDone(*task)) task->progressStatus = ProgressStatus::Finished;
        TellOfTask(player, task);
    };
    for (const auto& design : ZVTaskDesign::GetAllValidTaskDesigns(player)) {
        if (design->taskDesignType != TaskDesignType::Daily || !isMeant(*design)) continue;
        const auto task = Find(player, design->taskDesignId);
        count(task ? task : BeginTask(player, *design),
              [&](const ZVUserTask& one) { return one.IsCollectable(player); });
    }
    for (const auto& task : player.user.userTasks)
        if (task->taskDesignType == TaskDesignType::MissionTask) count(task, IsMissionTaskDone);
}

void CollectReward(Player& player, const CollectTaskRewardRequest& request, CollectTaskRewardResponse& answer) {
    answer.taskDesignId = request.taskDesignId;
    const auto task = Required(Find(player, request.taskDesignId), "You have not begun this task yet.");
    if (task->progressStatus == ProgressStatus::RewardCollected) {
        player.Show("cash");
    } else {
        Require(task->IsCollectable(player), "This task is not finished yet.");
        task->progressStatus = ProgressStatus::RewardCollected;
        task->rewardCollectedDate = Date(player.UtcNow());
        player.Give(task->rewardString);
    }
    TellOfTask(player, task);
}

}  // namespace

Ref<ZVUserTask> BeginTask(Player& player, const ZVTaskDesign& design) {
    auto task = std::make_shared<ZVUserTask>();
    task->taskDesignId = design.taskDesignId;
    task->taskDesignType = design.taskDesignType;
    task->title = design.taskDesignName;
    task->description = design.taskDescription;
    task->rewardString = design.rewardString;
    task->startDate = task->acceptDate = player.UtcNow();
    task->expiredDate = design.expiredDate;
    task->progressStatus = ProgressStatus::Processing;
    for (const auto& objective : design.objectObjectives) {
        const auto& progress = task->objectProgresses.Edit().emplace_back(std::make_shared<ZVObjectProgress>());
        progress->objectiveFlag = int64_t(objective->objectiveFlag);
        progress->objectDesignId = objective->objectDesignId;
        progress->objectiveValue = objective->objectiveValue;
    }
    for (const auto& objective : design.visitPlayableLocationObjectives) {
        const auto& progress = task->visitPlayableLocationProgresses.Edit().emplace_back(
            std::make_shared<ZVVisitPlayableLocationProgress>());
        progress->playableType = objective->playableType;
        progress->objectiveValue = objective->objectiveValue;
    }
    player.user.userTasks.Edit().push_back(task);
    return task;
}

void TellOfTask(Player& player, const Ref<ZVUserTask>& task) {
    Merge(player.changes->impactedUserTasks, task, &ZVUserTask::taskDesignId);
}

void AdvanceTasks(Player& player, ObjectiveFlag deed, int64_t amount) {
    const auto isMeant = [&](const ZVTaskDesign& design) {
        return std::ranges::any_of(design.objectObjectives.Get(),
                                   [&](const auto& objective) { return objective->objectiveFlag == deed; });
    };
    Advance(player, isMeant, [&](ZVUserTask& task) {
        bool counts = false;
        for (const auto& progress : task.objectProgresses) {
            if (progress->objectiveFlag != int64_t(deed)) continue;
            progress->progressValue = std::min(CheckedAdd(progress->progressValue, amount), progress->objectiveValue);
            counts = true;
        }
        return counts;
    });
}

void CountVisit(Player& player, const atlas::Venue& venue) {
    const auto type = PlayableTypeOf(venue);
    if (!type || Contains(player.saved->placesVisitedToday, Text(venue.id))) return;
    player.saved->placesVisitedToday.Edit().push_back(venue.id);
    player.Did(ObjectiveFlag::VisitPlayableLocation);
    const auto isMeant = [&](const ZVTaskDesign& design) {
        return std::ranges::any_of(design.visitPlayableLocationObjectives.Get(),
                                   [&](const auto& objective) { return objective->playableType == *type; });
    };
    Advance(player, isMeant, [&](ZVUserTask& task) {
        bool counts = false;
        for (const auto& progress : task.visitPlayableLocationProgresses) {
            if (progress->playableType != *type || progress->processValue >= progress->objectiveValue) continue;
            ++progress->processValue;
            counts = true;
        }
        return counts;
    });
}

void ForgetDailyTasks(Player& player) {
    using std::chrono::days;
    const UtcTime endOfDay = std::chrono::floor<days>(player.user.dailyResetData->lastResetDate.Time()) + days(1);
    std::erase_if(player.user.userTasks.Edit(), [&](const auto& task) {
        if (task->taskDesignType != TaskDesignType::Daily) return false;
        if (task->progressStatus != ProgressStatus::RewardCollected)
            WriteJournal(player, AuditType::ExpiredTask, task->taskDesignId, *task, endOfDay);
        return true;
    });
    player.saved->placesVisitedToday = Empty;
}

void AddTaskOperations(Operations& operations) { operations.Add(api::collectTaskReward, CollectReward); }

}  // namespace server
