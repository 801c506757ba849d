/*
 * Answers questions about a player's tasks and achievements by setting stored progress against the
 * design found through the RuleContext. A reward can be collected when the progress reaches the
 * goal and the status is not RewardCollected; an unknown design makes that false. Achievements are
 * kept by design id and updated in place, so a Ref taken earlier shows later progress.
 */
#include "model/user/user_tasks.h"

#include <algorithm>

#include "design/costs/cost_reward.h"
#include "design/costs/cost_reward_string.h"
#include "design/tables/task_design.h"
#include "model/rule_context.h"

namespace game {
namespace {

// Null for an empty list and also for a null first entry, so the caller moves on to its next
// source in both cases. The list still owns the result.
template <class T> const T* First(const Shared<std::vector<Ref<T>>>& progresses) {
    return progresses.empty() ? nullptr : progresses.begin()->get();
}

}  // namespace

Ref<const ZVTaskDesign> ZVUserTask::ZvTaskDesign(const RuleContext& context) const {
    return context.GetDesigns().tasks.FindById(taskDesignId);
}

int64_t ZVUserTask::ProgressAmount() const {
    if (const auto* progress = First(objectProgresses)) return progress->progressValue;
    if (const auto* progress = First(visitPlayableLocationProgresses)) return progress->processValue;
    return 0;
}

int32_t ZVUserTask::VisitNPCProgressAmount() const {
    return static_cast<int32_t>(std::count_if(visitNpcProgresses.begin(), visitNpcProgresses.end(),
                                              [](const auto& progress) { return progress && progress->isVisited; }));
}

bool ZVUserTask::IsCollectable(const RuleContext& context) const {
    const auto design = ZvTaskDesign(context);
    return design && ProgressAmount() >= design->GoalAmount() && progressStatus != ProgressStatus::RewardCollected;
}

bool ZVUserTask::HasDropping(std::string_view droppingId) const {
    // Serves the list entries and the two single characters alike, and a character that is not set
    // does not match.
    const auto isIt = [&](const auto& npc) { return npc && std::string_view(npc->droppingId) == droppingId; };
    return std::any_of(visitNpcProgresses.begin(), visitNpcProgresses.end(), isIt) || isIt(collectRewardNpc) ||
           isIt(publisherNpc);
}

Ref<const ZVAchievementDesign> ZVAchievement::AchievementDesign(const RuleContext& context) const {
    return context.GetDesigns().achievements.FindById(achievementDesignId);
}

Ref<const CostRewardObject> ZVAchievement::Reward(const RuleContext& context) const {
    // The first result is kept, so later calls return the same object, worked out for the user of
    // the first call. The empty reward for an unknown design is not kept, and the next call looks
    // the design up again.
    if (reward_) return reward_;
    const auto design = AchievementDesign(context);
    if (!design) return std::make_shared<CostRewardObject>();
    return reward_ = CostRewardStringHelper::ExtractFromString(context, design->rewardString, context.CurrentUser());
}

bool ZVAchievement::IsCollectable(const RuleContext& context) const {
    const auto design = AchievementDesign(context);
    return design && achievementProcessValue >= design->goalValue &&
           achievementStatus != ProgressStatus::RewardCollected;
}

float ZVAchievement::ProgressPercentage(const RuleContext& context) const {
    const auto design = AchievementDesign(context);
    if (!design || design->goalValue == 0) return 0;
    // Both numbers become floats before the division, as whole numbers would turn 5 of 10 into 0.
    return std::clamp(static_cast<float>(achievementProcessValue) / static_cast<float>(design->goalValue), 0.f, 1.f);
}

Ref<ZVAchievement> ZVAchievement::FindByAchievementDesignId(const ZVUserAchievement* table, std::string_view id) {
    const Ref<ZVAchievement>* found = table ? table->achievements.Find(id) : nullptr;
    return found ? *found : nullptr;
}

void ZVUserAchievement::AddOrUpdateAchievement(const Ref<ZVAchievement>& achievement) {
    if (!achievement) return;
    // A reference into the table, so the assignment below stores the passed object itself and the
    // caller shares it from then on. A later call with the same id copies values into that object
    // and does not keep the new one.
    Ref<ZVAchievement>& held = achievements.Edit()[achievement->achievementDesignId.str()];
    if (held) held->CopyFrom(*achievement);
    else held = achievement;
}

}  // namespace game
