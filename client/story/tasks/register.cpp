#include "client/frame/module.h"
#include "client/story/tasks/achievements_tab.h"
#include "client/story/tasks/task_menu_panel.h"

namespace client {

void AddTaskSamples(Samples& samples);

namespace {

void RegisterComponents(engine::Templates& templates) {
    templates.Register<AchievementCellController>("AchievementCellController");
    templates.Register<AchievementsScrollPanelController>("AchievementsScrollPanelController");
    templates.Register<ProfileAchievementsTab>("ProfileAchievementsTab");
    templates.Register<TaskCellController>("TaskCellController");
    templates.Register<TaskMenuPanel>("TaskMenuPanel");
    templates.Register<TaskScrollPanelController>("TaskScrollPanelController");
}

}  // namespace

Module TasksModule() { return {.components = RegisterComponents, .samples = {AddTaskSamples}}; }

}  // namespace client
