// Items that one player throws at another. The target may ward one off until its thrower tells that it has arrived.
#include "api/economy/item_service.h"
#include "base/game_time.h"
#include "base/translate.h"
#include "design/names/storage_names.h"
#include "design/tables/item_design.h"
#include "server/secrets.h"
#include "server/subjects.h"

namespace server {
namespace {

constexpr std::chrono::seconds kLapsesAfter{30};  // from when it was due: its thrower has gone

void Tell(Call& call, const Text& userId, MessageType type, const PusherMessageBase& message) {
    call.Announce(PusherHelper::PrivateUserChannelName(userId), type, message);
}

void TellMissed(Call& call, const Text& userId, const Throw& thrown) {
    UsingItemDefendedMessage message;
    message.eventId = thrown.eventId;
    Tell(call, userId, MessageType::UsingItemDefended, message);
}

// The thrower never gets the target's record. The client takes no items from a record, so the cash goes as a change.
void TellHit(Player& player, const Throw& thrown) {
    UsingItemOnPlayerTriggeredMessage message;
    message.eventId = thrown.eventId;
    if (player.user.userId == thrown.targetUserId) {
        message.user = player.saved->user;
        message.impactedUserData = player.changes;
    }
    Tell(player.call, player.user.userId, MessageType::UsingItemOnPlayerHit, message);
}

void Miss(Call& call, Throw& thrown) {
    thrown.isDefended = true;
    call.store.Put(thrown);
    for (const Text& userId : {thrown.attackerUserId, thrown.targetUserId}) TellMissed(call, userId, thrown);
}

Ref<ItemEffectCaster> EffectOf(const Call& call, const Text& itemDesignId) {
    const auto design = call.designs.items.FindById(itemDesignId);
    const auto effect =
        design && design->IsUsableOnPlayer() ? design->GetAdditionalObject<ItemEffectCaster>() : nullptr;
    Require(effect && effect->usableSubtype == UsableSubtype::StealMoney, "This item cannot be used on a player.");
    return effect;
}

// A map shows nothing coming from a player whom it does not show, so the target could not ward it off.
void RequireInSight(Player& player, const Text& targetUserId) {
    Require(targetUserId != player.user.userId, "You cannot use this on yourself.");
    Require(Sees(player, targetUserId), "This player is not around.");
    const Player target(player.call, targetUserId);
    Require(player.IsNear(target.PlayerRegionCellId()), "This player is not around.");
    Require(Sees(target, player.user.userId), "Let everybody see where you are first.");
}

void UseItemOnPlayer(Player& player, const UseItemOnPlayerRequest& request, UseItemOnResponse& answer) {
    const auto stack = Required(player.user.GetUserItemByIUserItemId(request.userItemId), "The item was not found.");
    const auto effect = EffectOf(player.call, stack->itemDesignId);
    Require(player.user.IsMeetRequirement(player, effect->usageRequirementString), "You cannot use this item yet.");
    RequireInSight(player, request.targetUserId);
    player.Pay(stack->itemDesignId, 1);
    player.Did(ObjectiveFlag::UseItemOnPlayer);

    Throw thrown;
    ItemBeingUsedOnPlayerMessage message;
    answer.eventId = message.eventId = thrown.eventId = NewSecret();
    message.attackerUserId = thrown.attackerUserId = player.user.userId;
    message.itemDesignId = thrown.itemDesignId = stack->itemDesignId;
    message.effectiveDateTimeString = thrown.effectiveDate = player.UtcNow() + std::chrono::seconds(effect->duration);
    answer.effectiveDateTimeString = DateTimeHelper::ToUtcString(thrown.effectiveDate.Time());
    thrown.targetUserId = request.targetUserId;
    player.call.store.Put(thrown);
    Tell(player.call, thrown.targetUserId, MessageType::ItemBeingUsedOnPlayer, message);
}

Ref<Throw> ThrowOf(const Player& player, Text Throw::* role, const Text& eventId) {
    const auto thrown = player.call.store.Find<Throw>(eventId);
    Require(thrown && (*thrown).*role == player.user.userId, "There is no such item under way.");
    return thrown;
}

// Messages tell only that something has hit, and to whoever is there.
void RecordHit(Player& player, Player& target, const Throw& thrown, int64_t loot) {
    const Text item = player.call.designs.items.FindById(thrown.itemDesignId)->itemName;
    const bool isEmpty = loot == 0;
    WriteJournalLine(player, thrown.eventId, "Hit",
                     base::Fill(isEmpty ? "Your {0} found no cash on {1}." : "Your {0} took {2:n0} cash from {1}.",
                                item, target.OwnerName(), loot));
    WriteJournalLine(target, thrown.eventId, "Hit",
                     base::Fill(isEmpty ? "{1} has thrown this at you: {0}. It found no cash."
                                        : "{1} has thrown this at you: {0}. It took {2:n0} of your cash.",
                                item, player.OwnerName(), loot));
}

void Steal(Player& player, Throw& thrown) {
    Player target(player.call, thrown.targetUserId);
    const auto effect = EffectOf(player.call, thrown.itemDesignId);
    const int64_t cash = target.user.Cash();
    const int64_t loot = std::clamp<int64_t>(
        Truncate<int64_t>(std::min(double(cash) * effect->argument, effect->maxLimitation)), 0, cash);
    target.Change("cash", -loot);
    RecordHit(player, target, thrown, loot);
    target.Save();
    player.GiveItem("cash", loot);
    thrown.hasHit = true;
    player.call.store.Put(thrown);
    TellHit(target, thrown);
}

// The thrower cannot know that the target was quicker, so that is no reason to refuse.
void UseItemHit(Player& player, const UseItemHitRequest& request, UseItemHitResponse& answer) {
    const auto thrown = ThrowOf(player, &Throw::attackerUserId, request.eventId);
    answer.eventId = thrown->eventId;
    if (thrown->isDefended) return TellMissed(player.call, player.user.userId, *thrown);
    if (!thrown->hasHit) {
        Require(player.UtcNow() >= thrown->effectiveDate.Time(), "The item has not arrived yet.");
        Steal(player, *thrown);
    }
    player.Show("cash");
    TellHit(player, *thrown);
}

void UseItemDefend(Player& player, const UseItemDefendRequest& request, UseItemDefendResponse& answer) {
    const auto thrown = ThrowOf(player, &Throw::targetUserId, request.eventId);
    Require(!thrown->hasHit, "It is too late for that.");
    answer.eventId = thrown->eventId;
    if (!thrown->isDefended) Miss(player.call, *thrown);
}

}  // namespace

void ForgetOldThrows(Player& target) {
    Call& call = target.call;
    for (const auto& thrown : call.store.FindAll<Throw>("targetUserId", target.user.userId)) {
        if (call.now < thrown->effectiveDate.Time() + kLapsesAfter) continue;
        if (thrown->hasHit || thrown->isDefended) call.store.Remove(*thrown);
        else Miss(call, *thrown);
    }
}

void AddThrowOperations(Operations& operations) {
    operations.Add(api::useItemOnPlayer, UseItemOnPlayer);
    operations.Add(api::useItemHit, UseItemHit);
    operations.Add(api::useItemDefend, UseItemDefend);
}

}  // namespace server
