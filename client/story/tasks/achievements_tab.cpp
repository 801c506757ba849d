#include "client/story/tasks/achievements_tab.h"

#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/audio/sound_manager.h"
#include "client/frame/menu_panel.h"
#include "client/frame/rules.h"
#include "client/frame/text/formatting.h"
#include "client/map/guide/tutorial_object.h"
#include "client/net/api_controller.h"
#include "client/net/current.h"
#include "client/net/data_controller.h"
#include "design/config/default_config.h"
#include "design/config/player_defaults.h"
#include "model/user/user.h"

namespace client {

using namespace engine;
using namespace game;

namespace {

Ref<ZVAchievement> Find(std::string_view id) {
    return ZVAchievement::FindByAchievementDesignId(DataController::Instance()->UserAchievement().get(), id);
}

bool IsOfTutorial(const ZVAchievement& achievement) {
    if (!IsTutorialRunning()) return false;
    const auto& defaults = DataController::Instance()->Config().userDefault;
    return defaults && achievement.achievementDesignId == defaults->tutorialAchievementDesignId;
}

// A level waits for the one below it.
bool IsListed(const ZVAchievement& achievement) {
    if (achievement.achievementStatus == ProgressStatus::RewardCollected) return false;
    const auto design = achievement.AchievementDesign(Rules());
    if (!design) return false;
    const auto below = design->preAchievementDesignId.empty() ? nullptr : Find(design->preAchievementDesignId);
    return !below || below->achievementStatus == ProgressStatus::RewardCollected;
}

}  // namespace

// ---- A cell

void AchievementCellController::UpdateCell(const Ref<ZVAchievement>& achievement, int) {
    AchievementModel = achievement;
    AchievementDesignModel = achievement->AchievementDesign(Rules());
    title->SetText(Translate(AchievementDesignModel->achievementDesignTitle));
    description->SetText(Translate(AchievementDesignModel->achievementDesignDescription));
    const int64_t goal = AchievementDesignModel->goalValue;
    ShowProgress(achievement->achievementProcessValue, goal, ToFormattedString(goal));
    ShowPicture(AchievementDesignModel->objectiveFlag);
    ShowReward(*achievement->Reward(Rules()));
    ShowButton(achievement->achievementStatus == ProgressStatus::RewardCollected, achievement->IsCollectable(Rules()));
    if (IsOfTutorial(*achievement))
        TutorialRequiredObject::Mark(collectButton->GetObject(), TutorialGuideAction::TapOnCollectAchievementReward);
}

void AchievementCellController::CollectButtonClicked() {
    collectButton->SetInteractable(false);
    CellClicked();
    SoundManager::PlayClaimSound();
}

// ---- The list

void AchievementsScrollPanelController::UpdateAchievement(EndAction endAction) {
    if (hasLoaded) return endAction(true, static_cast<int32_t>(_achievements.size()));
    if (loadingCompletionHandler && loadingCompletionHandler->CurrentState == CompletionHandler::State::Waiting) return;
    loadingCompletionHandler = {*this, [this, endAction](bool success) {
                                    if (!success) return endAction(false, 0);
                                    hasLoaded = true;
                                    ListThose();
                                    endAction(true, static_cast<int32_t>(_achievements.size()));
                                    Sort();
                                    ReloadData();
                                    TellTutorial(TutorialPlayerAction::TapOnAchievementTab);
                                }};
    APIController::Instance()->ListAchievements(loadingCompletionHandler);
}

void AchievementsScrollPanelController::ListThose() {
    _achievements.clear();
    const auto& table = DataController::Instance()->UserAchievement();
    if (!table) return;
    for (const auto& [id, achievement] : table->achievements)
        if (achievement && IsListed(*achievement)) _achievements.push_back(achievement);
}

void AchievementsScrollPanelController::Sort() {
    const auto rank = [](const Ref<ZVAchievement>& achievement) {
        return std::tuple(!IsOfTutorial(*achievement), !achievement->IsCollectable(Rules()),
                          -achievement->ProgressPercentage(Rules()));
    };
    std::ranges::stable_sort(_achievements, {}, rank);
}

void AchievementsScrollPanelController::CellClicked(BaseScrollCellController& clicked) {
    auto* cell = dynamic_cast<AchievementCellController*>(&clicked);
    if (!cell || !CurrentPlayer()) return;
    if (!CurrentPlayer()->EnoughInventorySpaceFor(Rules(), cell->AchievementModel->Reward(Rules()))) {
        cell->UpdateCell(cell->AchievementModel, 0);  // its button can be pressed again
        return AlertController::ShowBasicAlert("No Enough Space", "No Enoguh Space to Collect");
    }
    const auto answered = [this, cell = Handle(cell)](bool success) {
        if (!cell) return;
        success ? Collected(*cell) : cell->UpdateCell(cell->AchievementModel, 0);
    };
    APIController::Instance()->CollectAchievement(cell->AchievementModel, {*this, answered});
}

// The cell goes on to the next level in its place.
void AchievementsScrollPanelController::Collected(AchievementCellController& cell) {
    const auto next = cell.AchievementDesignModel->NextLevelAchievementDesign(Rules());
    const auto shown = next ? Find(next->achievementDesignId) : cell.AchievementModel;
    if (shown) cell.UpdateCell(shown, static_cast<int>(allCells.size()) - 1);
    if (!IsTutorialRunning()) return;
    MenuPanelController::CloseAllMenuPanels();
    TellTutorial(TutorialPlayerAction::TapOnCollectAchievementReward);
}

// ---- The page

void ProfileAchievementsTab::UpdateUI(UpdatingIndicator& indicator) {
    ShowLoading(indicator);
    achievementsScrollPanelController->UpdateAchievement([this, &indicator](bool success, int32_t count) {
        if (!GetObject().IsActiveInTree()) return;  // the indicator now speaks for another tab
        if (!success) ShowError(indicator, Translate("Failed to load achievements"));
        else if (count == 0) ShowEmpty(indicator, Translate("No uncompleted achievements"));
        else Hide(indicator);
    });
}

}  // namespace client
