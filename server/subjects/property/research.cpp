// Research: one step at a time, which takes game time or gems.
#include "design/costs/cost_reward_string.h"
#include "design/formulas/formulas.h"
#include "design/tables/research_design.h"
#include "server/subjects.h"

namespace server {
namespace {

// Null when it does not run.
Ref<ZVUnderResearch> Running(const Player& player, const Text& id) {
    return FindFirst(player.UserResearch()->underResearches,
                     [&](const auto& one) { return one.researchDesignId == id; });
}

void Finish(Player& player, const Ref<ZVUnderResearch>& running) {
    const auto design = Required(running->ResearchDesign(player), "There is no such research.");
    std::erase(player.UserResearch()->underResearches.Edit(), running);
    player.UserResearch()->unlockDesignIds.Edit().push_back(design->researchDesignId);
    player.Give(design->rewardString);
    player.Did(ObjectiveFlag::DoResearch);
}

// Null when it is finished already.
Ref<ZVUnderResearch> ToFinish(Player& player, const Text& id) {
    player.changes->updatedUserAbility = player.user.userAbility;
    if (player.user.HasUnlockedResearch(player, id)) return nullptr;
    return Required(Running(player, id), "This research has not been started.");
}

void FinishResearch(Player& player, const FinishedResearchRequest& request, FinishedResearchResponse& answer) {
    answer.userResearch = player.saved->research;
    const auto running = ToFinish(player, request.researchDesignId);
    if (!running) return;
    Require(running->finishDate.Time() <= player.UtcNow() + kClockTolerance, "This research is not finished yet.");
    Finish(player, running);
}

void RushResearch(Player& player, const RushResearchRequest& request, RushResearchResponse& answer) {
    answer.userResearch = player.saved->research;
    const auto running = ToFinish(player, request.researchDesignId);
    if (!running) return player.Show("gem");
    if (running->finishDate.Time() > player.UtcNow())
        player.Pay("gem", Formulas::RushResearchGemCost(player, *running));
    Finish(player, running);
}

}  // namespace

void DoResearch(Player& player, const DoResearchRequest& request, DoResearchResponse& answer) {
    const Text& id = request.researchDesignId;
    const auto research = answer.userResearch = player.saved->research;
    if (Running(player, id) || player.user.HasUnlockedResearch(player, id)) return player.Show("researchpoint");
    const auto design = Required(player.GetDesigns().research.FindById(id), "There is no such research.");
    Require(research->underResearches.empty(), "Another research is still running.");
    Require(player.user.IsMeetRequirement(player, design->visualRequirementString) &&
                player.user.IsMeetRequirement(player, design->requirementString),
            "You cannot start this research yet.");
    player.Pay(*CostRewardStringHelper::ExtractFromString(player, design->costString), request.useGemConvert);

    const auto running = research->underResearches.Edit().emplace_back(std::make_shared<ZVUnderResearch>());
    running->researchDesignId = id;
    running->startDate = player.UtcNow();
    running->finishDate = player.UtcNow() + std::chrono::seconds(design->researchDurationInSeconds);
    if (design->researchDurationInSeconds <= 0) Finish(player, running);  // the client never asks for these
}

bool CompleteResearch(Player& player, const Text& researchDesignId) {
    const auto running = Running(player, researchDesignId);
    if (running) Finish(player, running);
    return running != nullptr;
}

void AddResearchOperations(Operations& operations) {
    operations.Add(api::doResearch, DoResearch);
    operations.Add(api::finishResearch, FinishResearch);
    operations.Add(api::rushResearch, RushResearch);
}

}  // namespace server
