/*
 * Puts tasks and an achievement in progress into the shared sample data, so that the widgets
 * showing them can be looked at without a server. Each sample first writes its records there and
 * only then shows or updates its widget. That order has to stay, since the achievement cell looks
 * up the record that was handed over a line earlier.
 */
#include "client/app/samples.h"
#include "client/net/sample_data.h"
#include "client/property/sample_building.h"
#include "client/story/tasks/achievements_tab.h"
#include "client/story/tasks/task_menu_panel.h"
#include "design/designs.h"

using namespace game;

namespace client {

namespace {

void Begin(const char* designId, int64_t progress, ProgressStatus status = ProgressStatus::Processing) {
    // The id must belong to a task of the sample designs, because type and reward are taken from
    // there.
    const auto design = UseSampleData().GetDesigns().tasks.FindById(designId);
    const auto task = std::make_shared<ZVUserTask>();
    task->taskDesignId = designId;
    task->taskDesignType = design->taskDesignType;
    task->rewardString = design->rewardString;
    task->progressStatus = status;
    task->objectProgresses.Edit().push_back(std::make_shared<ZVObjectProgress>());
    task->objectProgresses.Get().front()->progressValue = progress;
    auto& tasks = UseSampleData().CurrentUser()->userTasks.Edit();
    // The sample data outlives one showing. A task of the same design is replaced, so opening the
    // sample twice still leaves one "dailyrent".
    std::erase_if(tasks, [&](const auto& other) { return other->taskDesignId == task->taskDesignId; });
    tasks.push_back(task);
}

void Achieve(const char* designId, int64_t progress) {
    const auto achievement = std::make_shared<ZVAchievement>();
    achievement->achievementDesignId = designId;
    achievement->achievementProcessValue = progress;
    achievement->achievementStatus = ProgressStatus::Processing;
    UseSampleData().NewDataReceived(List<ZVAchievement>{achievement});
}

}  // namespace

void AddTaskSamples(Samples& samples) {
    samples.Add("TaskMenuPanel", [](TaskMenuPanel& panel, const SampleTexts&) {
        Begin("dailyrent", 3);
        Begin("dailyfinds", 2);
        ShowWithoutScene(panel);
    });
    samples.Add("AchievementCell", [](AchievementCellController& cell, const SampleTexts&) {
        Achieve("magpies2", 31);
        cell.UpdateCell(ZVAchievement::FindByAchievementDesignId(UseSampleData().UserAchievement().get(), "magpies2"),
                        0);
    });
}

}  // namespace client
