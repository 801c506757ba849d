// Achievements, in levels: a page of the player's own profile.
#pragma once

#include "client/cells/profile_tab.h"
#include "client/frame/lists/scroll_panel.h"
#include "client/net/handlers.h"
#include "client/story/tasks/goal_cell.h"
#include "design/tables/task_design.h"
#include "model/user/user_tasks.h"

namespace client {

class AchievementCellController : public GoalCell, public CellOf<game::Ref<game::ZVAchievement>> {
public:
    game::Ref<game::ZVAchievement> AchievementModel;
    game::Ref<const game::ZVAchievementDesign> AchievementDesignModel;

    void UpdateCell(const game::Ref<game::ZVAchievement>& achievement, int index) override;
    void CollectButtonClicked() override;
};

class AchievementsScrollPanelController : public BaseScrollPanelController<game::Ref<game::ZVAchievement>> {
public:
    using EndAction = std::function<void(bool success, int32_t count)>;

    // Loads the list once; later calls only tell how long it is. A call while it loads hears nothing.
    void UpdateAchievement(EndAction endAction);

    std::vector<game::Ref<game::ZVAchievement>> GetData() override { return _achievements; }
    void CellClicked(BaseScrollCellController& cell) override;

private:
    void ListThose();
    void Sort();
    void Collected(AchievementCellController& cell);

    FlagHandler loadingCompletionHandler;
    bool hasLoaded = false;
    std::vector<game::Ref<game::ZVAchievement>> _achievements;
};

class ProfileAchievementsTab : public ProfileTab {
public:
    void UpdateUI(UpdatingIndicator& indicator) override;
    void Bind(engine::Binder& binder) override { BIND(binder, achievementsScrollPanelController); }

private:
    engine::Handle<AchievementsScrollPanelController> achievementsScrollPanelController;
};

}  // namespace client
