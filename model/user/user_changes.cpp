// Takes in what the server changed.
#include "design/tables/research_design.h"
#include "model/division/tenants.h"
#include "model/lists.h"
#include "model/rule_context.h"
#include "model/user/impacted_user_data.h"
#include "model/user/user.h"
#include "model/user/user_items.h"
#include "model/user/user_side_tables.h"
#include "model/user/user_tasks.h"

namespace game {
namespace {

// A held object is changed in place, so others who refer to it see the new values; otherwise the
// incoming object itself is taken over. The incoming one must not be null.
template <class T> void CopyInto(Ref<T>& held, const Ref<T>& incoming) {
    if (held) held->CopyFrom(*incoming);
    else held = incoming;
}

// The list is searched again for each id, so an id that comes twice within newIds is also added
// once.
void AddEachOnce(List<Text>& ids, const List<Text>& newIds) {
    for (const Text& id : newIds)
        if (!Contains(ids, id)) ids.Edit().push_back(id);
}

// The context may lack each of these tables, and its changes are then passed over. Research ids
// are simply appended, repeats included, while buildings and cosmetics go through UpdateUnlocks.
void UnlockDesigns(const RuleContext& context, const ImpactedUserData& data) {
    if (ZVUserResearch* research = context.UserResearch())
        Append(research->unlockDesignIds, data.newUnlockedResearchDesignIds);
    ZVUserUnlock* buildings = context.BuildingDesignUnlocked();
    // UpdateUnlocks is not called for an absent list, so the table's ModelVersion stays put when
    // nothing was sent.
    if (buildings && !data.newUnlockedBuildingDesignIds.IsAbsent())
        buildings->UpdateUnlocks(context, data.newUnlockedBuildingDesignIds);
    ZVUserUnlock* cosmetics = context.CosmeticDesignUnlocked();
    if (cosmetics && !data.newUnlockedCosmeticDesignIds.IsAbsent())
        cosmetics->UpdateUnlocks(context, data.newUnlockedCosmeticDesignIds);
}

}  // namespace

// In the order in which the server makes the same changes.
void ZVUser::UserImpactComesIn(const RuleContext& context, ImpactReceiver& receiver, const ImpactedUserData* newData) {
    if (!newData) return;
    const ImpactedUserData& data = *newData;
    NewUserTaskDataReceive(receiver, data.impactedUserTasks);
    if (!data.impactedAchievements.IsAbsent()) receiver.NewDataReceived(data.impactedAchievements);
    NewUserItemDataReceieve(data.impactedUserItems);
    NewUserSpiritDataReceive(data.impactedSpiritOnUsers);
    UnlockDesigns(context, data);
    if (!data.impactedInBoxMessages.IsAbsent()) receiver.NewUJournalMessageReceieve(data.impactedInBoxMessages);
    // A drone without a design id is ignored as a whole, its battery value included.
    if (data.userDrone && !data.userDrone->droneDesignId.empty()) CopyInto(userDrone, data.userDrone);
    if (ZVUserTenant* tenants = context.UserTenant()) tenants->CreateOrUpdate(data.updateSingleUserTenants);
    if (ZVUserStoryline* story = context.UserStoryline())
        Append(story->finishedStorylineMissionDesignIds, data.newlyFinishedStorylineMissionDesignIds);
    if (!data.newPrivateDroppings.IsAbsent()) receiver.NewDataReceived(data.newPrivateDroppings);
    if (ZVUserUnlock* items = context.ItemDesignUnlocked())
        Append(items->unlockDesignIds, data.newUnlockedItemDesignIds);
    UpdateReservedResources(data.impactedReservedResource);
    if (data.updatedUserAbility) CopyInto(userAbility, data.updatedUserAbility);
    // The test is for presence, not for the value, so a count that falls from 3 to 0 is taken in.
    if (data.updatedOwnedDivisionCount) ownedDivisionCount = *data.updatedOwnedDivisionCount;
    if (data.updatedDivisionScore) userDivisionScore = *data.updatedDivisionScore;
    if (data.userUberJobPool) receiver.NewDataReceived(data.userUberJobPool);
    if (!data.updatedUserVehicle.IsAbsent()) vehicleItemDesignId = data.updatedUserVehicle;
    // Unlike the lists that are appended, this one takes no repeats: "starter" held and "starter",
    // "gold" incoming give "starter", "gold".
    if (ZVUserIapInfo* purchases = context.UserIapInfo())
        AddEachOnce(purchases->purchasedOnceOnlyIaps, data.newlyBoughtPromotions);
    if (data.spaceOfItemOnTheWay) spaceOfItemOnTheWay = *data.spaceOfItemOnTheWay;
}

// ModelVersion moves once for the whole list, however many stacks it has; an absent list leaves it
// alone.
void ZVUser::NewUserItemDataReceieve(const List<ZVUserItem>& newUserItems) {
    if (newUserItems.IsAbsent()) return;
    for (const auto& stack : newUserItems)
        if (stack) NewUserItemDataReceieve(stack);
    ++ModelVersion;
}

// Updates a held stack in place or takes over the incoming one, then decides where it belongs.
// Afterwards the id is in at most one of userItems and withheld_. The incoming stack must not be
// null; the list version above filters those out.
void ZVUser::NewUserItemDataReceieve(const Ref<ZVUserItem>& incoming) {
    const std::string& id = incoming->userItemId.str();
    Ref<ZVUserItem> stack = GetUserItemByIUserItemId(id);
    const bool isHeld = stack != nullptr;
    if (isHeld) stack->CopyFrom(*incoming);
    else stack = incoming;
    // The reserved number is worked out here rather than taken from the incoming record, and must
    // be set before count() decides below whether the stack stays.
    stack->reserved = ClientReservedResourceCount(*stack);

    // A currency that the player has held stays, even at zero.
    const bool stays = stack->count() > 0 || (isHeld && stack->IsSpecialItem());
    // Erased in every case, so that a stack which can be shown again leaves no old entry behind;
    // the branch below puts it back if needed.
    withheld_.Edit().erase(id);
    if (!stays) {
        userItems.Edit().erase(id);
        // Nothing is left to show, yet some is stored, so the stack is kept aside instead of being
        // forgotten.
        if (stack->storedCount > 0) withheld_.Edit()[id] = stack;
    } else if (!isHeld) {
        userItems.Edit()[id] = stack;
    }
}

// Tasks are matched by taskDesignId, and ModelVersion moves once for each, not once for the list.
// A finished task is reported each time it arrives, even if it was known as finished before.
void ZVUser::NewUserTaskDataReceive(ImpactReceiver& receiver, const List<ZVUserTask>& newUserTasks) {
    for (const auto& task : newUserTasks) {
        if (!task) continue;
        Merge(userTasks, task, &ZVUserTask::taskDesignId);
        ++ModelVersion;
        if (task->progressStatus == ProgressStatus::Finished) receiver.TaskComplete(task);
    }
}

void ZVUser::NewUserSpiritDataReceive(const List<ZVSpiritOnUser>& newUserSpirits) {
    if (newUserSpirits.IsAbsent()) return;
    for (const auto& spirit : newUserSpirits)
        if (spirit) Merge(spirits, spirit, &ZVSpiritOnUser::spiritId);
    ++ModelVersion;
}

// Adds the id only if it is not yet there, whereas UnlockDesigns appends without looking.
// ModelVersion moves in both cases.
void ZVUser::NewUserResearchDataReceive(const RuleContext& context, const ZVResearchDesign& researchDesign) {
    ZVUserResearch* research = context.UserResearch();
    if (research && !Contains(research->unlockDesignIds, researchDesign.researchDesignId))
        research->unlockDesignIds.Edit().push_back(researchDesign.researchDesignId);
    ++ModelVersion;
}

}  // namespace game
