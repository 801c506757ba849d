/*
 * Bundles what one action changed for a player, and declares the interface for the parts that are
 * kept outside the player. ZVUser::UserImpactComesIn is handed both together: the data as a
 * pointer that may be null, and the receiver by reference.
 */
#pragma once

#include "base/record.h"

namespace game {

struct ZVAchievement;
struct ZVConglomerateItem;
struct ZVDropping;
struct ZVReservedResource;
struct ZVSingleUserTenant;
struct ZVSpiritOnUser;
struct ZVUserAbility;
struct ZVUserAudit;
struct ZVUserDrone;
struct ZVUserInBoxMessage;
struct ZVUserItem;
struct ZVUserTask;
struct ZVUserUberJobPool;

// What an action changed for the player; every answer and message may carry one. Absent members change nothing.
struct ImpactedUserData : Record {
    // The numbers are optional so that "unchanged" differs from a new value of zero:
    // updatedOwnedDivisionCount holding 0 says that the player now owns none, while an unset one
    // says nothing about the count.
    FIELDS(ImpactedUserData, Record,
        (List<ZVUserItem>,         impactedUserItems)
        (List<ZVAchievement>,      impactedAchievements)
        (List<ZVUserTask>,         impactedUserTasks)
        (List<ZVSpiritOnUser>,     impactedSpiritOnUsers)
        (List<ZVUserInBoxMessage>, impactedInBoxMessages)
        (List<Text>,               newUnlockedResearchDesignIds)
        (List<Text>,               newUnlockedBuildingDesignIds)
        (List<Text>,               newUnlockedCosmeticDesignIds)
        (List<ZVSingleUserTenant>, updateSingleUserTenants)
        (List<ZVReservedResource>, impactedReservedResource)
        (List<Text>,               newlyFinishedStorylineMissionDesignIds)
        (List<Text>,               newUnlockedItemDesignIds)
        (List<ZVDropping>,         newPrivateDroppings)
        (Ref<ZVUserDrone>,         userDrone)
        (List<ZVUserAudit>,        newUserAudit)
        (List<ZVConglomerateItem>, updatedConglomerateItems)
        (Ref<ZVUserAbility>,       updatedUserAbility)
        (Text,                     updatedUserVehicle)
        (Ref<ZVUserUberJobPool>,   userUberJobPool)
        (std::optional<int32_t>,   updatedOwnedDivisionCount)
        (std::optional<int64_t>,   updatedDivisionScore)
        (std::optional<int32_t>,   updatedConglomerateDesignLevel)
        (List<Text>,               newlyBoughtPromotions)
        (std::optional<int32_t>,   spaceOfItemOnTheWay)
    )
};

// Who keeps the records that a player's changes bring besides the player's own: the client's store.
class ImpactReceiver {
public:
    // Virtual, so that a store can be destroyed through a pointer to this interface.
    virtual ~ImpactReceiver() = default;
    // The overloads of this name are told apart by the record type alone. All are pure, so a store
    // has to implement each one before it can be created.
    virtual void NewDataReceived(const List<ZVAchievement>& achievements) = 0;
    virtual void NewDataReceived(const List<ZVDropping>& droppings) = 0;
    virtual void NewDataReceived(const Ref<ZVUserUberJobPool>& pool) = 0;  // raises the update event
    virtual void NewUJournalMessageReceieve(const List<ZVUserInBoxMessage>& messages) = 0;
    // Takes one task, whereas impactedUserTasks is a list: a caller with several has to call once
    // for each.
    virtual void TaskComplete(const Ref<ZVUserTask>& task) = 0;
};

}  // namespace game
