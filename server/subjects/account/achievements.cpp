// Achievements follow from how much of each deed a player has done. A level shows once the one below is collected.
#include "design/tables/task_design.h"
#include "model/user/user_tasks.h"
#include "server/subjects.h"

namespace server {
namespace {

std::string KeyOf(ObjectiveFlag deed) { return std::to_string(int64_t(deed)); }

bool IsCollected(const Player& player, const Text& id) { return Contains(player.saved->collectedAchievementIds, id); }

bool IsShown(const Player& player, const ZVAchievementDesign& design) {
    return design.preAchievementDesignId.empty() || IsCollected(player, design.preAchievementDesignId);
}

bool IsRank(ObjectiveFlag mark) {
    return mark == ObjectiveFlag::GlobalLeaderBoard || mark == ObjectiveFlag::CountryLeaderBoard ||
           mark == ObjectiveFlag::SuburbLeaderBoard;
}

// A place is reached or not: half of the way would read as a place that nobody has.
int64_t AmountDone(const Player& player, const ZVAchievementDesign& design) {
    const int64_t* done = player.saved->deeds.Find(KeyOf(design.objectiveFlag));
    if (!done || *done <= 0) return 0;
    if (IsRank(design.objectiveFlag)) return *done <= design.goalValue ? design.goalValue : 0;
    return *done;
}

Ref<ZVAchievement> ProgressIn(const Player& player, const ZVAchievementDesign& design) {
    auto achievement = std::make_shared<ZVAchievement>();
    achievement->achievementDesignId = design.achievementDesignId;
    achievement->achievementProcessValue = std::min(AmountDone(player, design), design.goalValue);
    achievement->achievementStatus = IsCollected(player, design.achievementDesignId) ? ProgressStatus::RewardCollected
                                     : achievement->IsCollectable(player)            ? ProgressStatus::Finished
                                                                                     : ProgressStatus::Processing;
    return achievement;
}

void Tell(Player& player, const ZVAchievementDesign& design) {
    Merge(player.changes->impactedAchievements, ProgressIn(player, design), &ZVAchievement::achievementDesignId);
}

void ListAchievements(Player& player, const ListUserAchievementRequest&, ListUserAchievementResponse& answer) {
    answer.achievements = Empty;
    for (const auto& [id, design] : player.GetDesigns().achievements.AllDesigns())
        if (IsShown(player, *design)) answer.achievements.Edit().push_back(ProgressIn(player, *design));
}

}  // namespace

void Player::Did(ObjectiveFlag deed, int64_t amount) {
    if (amount <= 0) return;
    AdvanceTasks(*this, deed, amount);
    int64_t& done = saved->deeds.Edit()[KeyOf(deed)];
    const int64_t before = std::exchange(done, CheckedAdd(done, amount));
    for (const auto& [id, design] : call.designs.achievements.AllDesigns())
        if (design->objectiveFlag == deed && before < design->goalValue && IsShown(*this, *design))
            Tell(*this, *design);
}

void Player::Reached(ObjectiveFlag mark, int64_t value) {
    int64_t& best = saved->deeds.Edit()[KeyOf(mark)];
    if (value <= 0 || (best > 0 && (IsRank(mark) ? value >= best : value <= best))) return;
    best = value;
    for (const auto& [id, design] : call.designs.achievements.AllDesigns())
        if (design->objectiveFlag == mark && IsShown(*this, *design)) Tell(*this, *design);
}

void CollectAchievementReward(Player& player, const CollectAchievementRewardRequest& request,
                              CollectAchievementRewardResponse& answer) {
    const Text& id = answer.achievementDesignId = request.achievementDesignId;
    const auto design = Required(player.GetDesigns().achievements.FindById(id), "There is no such achievement.");
    if (IsCollected(player, id)) {
        player.Show("cash");
    } else {
        Require(IsShown(player, *design) && ProgressIn(player, *design)->IsCollectable(player),
                "You have not reached this achievement yet.");
        player.saved->collectedAchievementIds.Edit().push_back(id);
        player.Give(design->rewardString);
    }
    Tell(player, *design);
    if (const auto next = design->NextLevelAchievementDesign(player)) Tell(player, *next);
}

void AddAchievementOperations(Operations& operations) {
    operations.Add(api::listUserAchievement, ListAchievements);
    operations.Add(api::collectAchievementReward, CollectAchievementReward);
}

}  // namespace server
