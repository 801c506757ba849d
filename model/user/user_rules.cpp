// What the player may do: fly the drone, buy, use items, start missions, collect tasks.
#include <algorithm>

#include "design/config/default_config.h"
#include "design/config/feature_settings.h"
#include "design/config/player_defaults.h"
#include "design/costs/cost_reward_string.h"
#include "design/formulas/formulas.h"
#include "design/formulas/tiers.h"
#include "design/spirits.h"
#include "design/tables/building_design.h"
#include "design/tables/item_design.h"
#include "design/tables/research_design.h"
#include "design/tables/task_design.h"
#include "model/division/division.h"
#include "model/lists.h"
#include "model/map/droppings.h"
#include "model/rule_context.h"
#include "model/user/user.h"
#include "model/user/user_audits.h"
#include "model/user/user_side_tables.h"
#include "model/user/user_tasks.h"

namespace game {
namespace {

// Whether the player pays with a charge; the drone is then what it would be afterwards.
bool UseDrone(const RuleContext& context, const ZVUser& user, Ref<ZVUserDrone>& drone) {
    // A result here stands for the drone as it is: no charge is counted or taken.
    if (const auto unchanged = SpiritHelper::TryInfinityDroneBattery(user)) {
        drone = unchanged;
        return true;
    }
    UtcTime chargedTime;
    const int32_t remaining = user.RemainingDroneBattery(context, &chargedTime);
    // The drone passed in stays as it was when there is no charge to pay with.
    if (remaining <= 0) return false;
    // Count and time are stored together because the next recharge is reckoned from this record:
    // of 3 charges, 2 remain as of chargedTime.
    drone->lastUsageRemainingBattery = remaining - 1;
    drone->lastUsageDate = chargedTime;
    return true;
}

std::string Disagreement(const std::string& verdict, const ZVLocation& player, const ZVLocation& drop,
                         double distance) {
    return verdict + " PlayerLocation:(" + player.ToString() + "); DroppingLocation(" + drop.ToString() +
           "); Distance:" + PlainDecimal(distance);
}

// The mission's task that still has something to give.
Ref<ZVUserTask> OpenTask(const ZVUser& user, const Text& missionDesignId) {
    return FindFirst(user.userTasks, [&](const ZVUserTask& task) {
        // Tasks whose reward was collected are passed over, so a finished task does not hide
        // another one linked to the same mission.
        return task.linkedMissionDesignId == missionDesignId && task.progressStatus != ProgressStatus::RewardCollected;
    });
}

}  // namespace

// Works out the charges at this moment from the last use; nothing is stored. Without a drone the
// battery is 0 and the time is now, and without abilities the capacity is 0.
int32_t ZVUser::RemainingDroneBattery(const RuleContext& context, UtcTime* actualChargedTime) const {
    UtcTime chargedTime = context.UtcNow();
    const int32_t capacity = userAbility ? userAbility->droneBatteryCapacity : 0;
    const int32_t battery =
        userDrone ? Formulas::RechargedPowerFromLastUsageToNow(context, capacity, *userDrone, chargedTime) : 0;
    if (actualChargedTime) *actualChargedTime = chargedTime;
    return battery;
}

// Decides whether a dropping may be reached and what the drone would be afterwards. The user is
// not changed: the caller gets droneAfter, a copy. A missing location returns before any charge is
// considered.
ZVUser::DroneUse ZVUser::TryUseDrone(const RuleContext& context, const ZVLocation* playerLocation,
                                     const ZVLocation* droppingLocation, bool isClientUsingDrone) const {
    DroneUse use{.droneAfter = userDrone ? Clone(*userDrone) : std::make_shared<ZVUserDrone>()};
    if (!playerLocation || !droppingLocation) {
        use.info = playerLocation ? "dropping location is null" : "player location is null";
        return use;
    }
    const double distance = playerLocation->DistanceTo(*droppingLocation);
    const auto& config = context.Config().droneConfig;
    // Near means within twice the configured distance: a setting of 50 reaches to 100, inclusive.
    // Without a config only the very same spot is near.
    const bool isNear = distance <= (config ? 2.0 * config->minDistanceToUseDrone : 0);
    // Near should mean no drone, so equal flags are the disagreement. It is only noted in info and
    // does not refuse the use by itself.
    if (isNear == isClientUsingDrone)
        use.info = Disagreement(isNear ? "Server says not using drone but client used."
                                       : "Server says should use drone but client did not.",
                                *playerLocation, *droppingLocation, distance);
    // A client that used the drone pays even when near. One that did not goes free when near or
    // when distances are not checked; otherwise a charge is tried for it as well.
    const bool isFree = !isClientUsingDrone && (isNear || !context.Config().isCheckingDistance);
    // The short circuit matters: a free use must not reach UseDrone, which would take a charge
    // from droneAfter.
    use.accepted = isFree || UseDrone(context, *this, use.droneAfter);
    return use;
}

bool ZVUser::IsMember(const RuleContext& context) const {
    // The moment of expiry still counts as membership. An empty date means no member and is tested
    // before its time is read.
    return !vipExpiredDate.empty() && vipExpiredDate.Time() >= context.UtcNow();
}

// Gives the reason for a refusal, or nothing if the player may buy.
std::optional<std::string> ZVUser::VipBuyableCheck(const RuleContext& context, const DesignRow& design) const {
    if (!design.IsVipOnly() || IsMember(context)) return std::nullopt;
    return "Only VIP can purchase this.";
}

// Gives the first reason for a refusal, or nothing if the item can be used. The order of the
// checks decides which message the player gets when several apply.
std::optional<std::string> ZVUser::CanUseItemOnDivision(const RuleContext& context, const ZVItemDesign& itemDesign,
                                                        const ZVDivision& target) const {
    if (!itemDesign.HasDesignTag("usableondivision")) return "This item cannot be used on division";
    const auto effect = itemDesign.GetAdditionalObject<ItemEffectCaster>();
    // An item without an effect passes this check but is turned away by the next one.
    if (effect && !IsMeetRequirement(context, effect->usageRequirementString))
        return "Player does not meet the usageRequirementString";
    if (!effect || effect->usableSubtype == UsableSubtype::Unknown) return "Unknown usableSubType";
    if (effect->usableSubtype != UsableSubtype::StealMoney)
        return std::to_string(int32_t(effect->usableSubtype)) + " not implemented in ZVUser.CanUseItemOnDivision";
    const auto building = target.BuildingDesign(context);
    // A missing building or rental calculator counts as rental that is not cash, so the steal is
    // refused.
    const bool paysCash = building && building->rentalCalculator &&
                          std::string_view(building->rentalCalculator->rentalObjectDesignId) == "cash";
    if (!paysCash) return "cannot steal rental from a division whose rental is not cash";
    return std::nullopt;
}

bool ZVUser::CanUseItemOnPlayer(const RuleContext& context, const ZVItemDesign& itemDesign) const {
    if (!itemDesign.HasDesignTag("usableondivision")) return false;  // the server asks for this tag, too
    const auto effect = itemDesign.GetAdditionalObject<ItemEffectCaster>();
    // Unlike use on a division, an item without an effect is accepted here, and the subtype is not
    // looked at.
    return !effect || IsMeetRequirement(context, effect->usageRequirementString);
}

// True when the player already has each building and cosmetic that the blueprint would unlock.
// Gift boxes are ruled out even if they carry the blueprint tag.
bool ZVUser::KnowsBlueprint(const RuleContext& context, const ZVItemDesign& itemDesign) const {
    if (!itemDesign.HasDesignTag("blueprint") || itemDesign.HasDesignTag("giftbox")) return false;
    const auto plan = itemDesign.GetAdditionalObject<GiftBox>();
    if (!plan) return false;
    const auto lacks = [](const ZVUserUnlock* known, const List<Text>& ids) {
        // An empty list of ids lacks nothing, even if the player has no unlock record; with ids to
        // look for, a missing record lacks them all.
        return std::ranges::any_of(ids,
                                   [&](const Text& id) { return !known || !Contains(known->unlockDesignIds, id); });
    };
    const auto lesson = CostRewardStringHelper::ExtractFromString(context, plan->rewardString);
    return !lacks(context.BuildingDesignUnlocked(), lesson->unlockedBuildingDesignIds) &&
           !lacks(context.CosmeticDesignUnlocked(), lesson->unlockedCosmeticDesignIds);
}

// Only so many bids hold money back at once. An earlier one for the same room gives way to the new one.
bool ZVUser::MayBidFor(const RuleContext& context, const ZVPropertyAuction& auction) const {
    // With a limit of 3 and three reservations, a bid on a fourth room fails (3 < 3), while
    // raising one of the three passes (2 < 3).
    const auto others = std::ssize(reservedResources) - (ReservedResourcesFor(auction) ? 1 : 0);
    return others < context.Config().userDefault->bidCountLimit;
}

// Null if the drop carries no mission info, if its mission has no open task, or if that task does
// not list this drop.
Ref<ZVUserTask> ZVUser::AssociateTask(const ZVDropping& drop) const {
    const auto mission = drop.GetAdditionalObject<DroppingMissionInfo>();
    const auto task = mission ? OpenTask(*this, mission->missionDesignId) : nullptr;
    return task && task->HasDropping(drop.droppingId) ? task : nullptr;
}

// The order is the rule: the requirement and the finished missions can hide a drop even from a
// publisher's mission, so they come before the isPublisher test.
bool ZVUser::ShouldShowWithTaskExamine(const RuleContext& context, const ZVDropping& drop) const {
    if (drop.droppingType != DroppingType::MissionRelated) return true;
    const auto mission = drop.GetAdditionalObject<DroppingMissionInfo>();
    // A mission drop that names no mission has nothing to be judged by and is shown.
    if (!mission || mission->missionDesignId.IsAbsent()) return true;
    if (!IsMeetRequirement(context, mission->missionRequirementString)) return false;
    const ZVUserStoryline* story = context.UserStoryline();
    if (story && Contains(story->finishedStorylineMissionDesignIds, mission->missionDesignId)) return false;
    if (!CanMissionBeStart(mission->missionDesignId)) return false;
    if (mission->isPublisher) return true;
    const auto task = OpenTask(*this, mission->missionDesignId);
    // An open task decides alone, and alwaysShow counts only when there is none. A task whose
    // reward was collected is not open, so its drop falls back to alwaysShow.
    return task ? task->HasDropping(drop.droppingId) : mission->alwaysShow;
}

bool ZVUser::CanMissionBeStart(std::string_view missionDesignId) const {
    // Without daily data no mission counts as finished, so it may start.
    return !dailyResetData || !Contains(dailyResetData->finishedDailyMissionDesignIds, missionDesignId);
}

// Starts from the valid task designs, then lets the player's own daily tasks replace, remove or
// add entries. Each entry has either a design or a task, and the other one is null.
std::vector<ZVUser::ActionableTask> ZVUser::GetAllActionableTasks(const RuleContext& context) const {
    std::vector<ActionableTask> tasks;
    for (const auto& design : ZVTaskDesign::GetAllValidTaskDesigns(context)) {
        // A task that asks for research cannot be done once no research is left, so it is not
        // offered.
        const bool canBeDone = !design->AsksForResearch() || ZVResearchDesign::IsAnyLeft(context);
        if (canBeDone) tasks.push_back({design, nullptr});
    }
    for (const auto& task : GetUserDailyTasks()) {
        const auto listed = std::find_if(tasks.begin(), tasks.end(), [&](const ActionableTask& other) {
            // An entry may already have been replaced by a task, and then its design is null, so
            // the id has to come from whichever one is set.
            return task->taskDesignId == (other.task ? other.task->taskDesignId : other.design->taskDesignId);
        });
        if (listed == tasks.end()) {
            // No entry means the design is not on offer, for instance for lack of research. The
            // task is still worth listing if its reward can be collected.
            if (task->IsCollectable(context)) tasks.push_back({nullptr, task});
        } else if (task->progressStatus == ProgressStatus::RewardCollected) {
            // Its reward has been taken, so the design must not show as still to do. The erase
            // invalidates listed, which is looked up anew for the next task.
            tasks.erase(listed);
        } else {
            *listed = {nullptr, task};
        }
    }
    return tasks;
}

}  // namespace game
