// Paying and being paid.
#include "design/config/player_defaults.h"
#include "design/costs/cost_reward_string.h"
#include "design/formulas/formulas.h"
#include "design/names/storage_names.h"
#include "design/names/vocabulary.h"
#include "design/tables/item_design.h"
#include "design/tables/spirit_design.h"
#include "model/division/tenants.h"
#include "model/user/user_tasks.h"
#include "server/player.h"
#include "server/secrets.h"
#include "server/subjects.h"

namespace server {
namespace {

template <class T> void AddOnce(List<T>& records, const Ref<T>& record) {
    if (std::find(records.begin(), records.end(), record) == records.end()) records.Edit().push_back(record);
}

// Gives how many were new.
int64_t Unlock(const List<Text>& ids, List<Text>& unlocked, List<Text>& told) {
    int64_t count = 0;
    for (const Text& id : ids) {
        if (Contains(unlocked, id)) continue;
        unlocked.Edit().push_back(id);
        told.Edit().push_back(id);
        ++count;
    }
    return count;
}

// Nothing for what gems cannot stand in for.
std::optional<int64_t> GemsFor(const RuleContext& context, std::string_view itemDesignId, int64_t amount) {
    if (itemDesignId == "cash") return Formulas::NeedGemForCash(context, amount);
    if (itemDesignId == "influence") return Formulas::NeedGemForInfluence(context, amount);
    if (itemDesignId == "researchpoint") return Formulas::NeedGemForResearchPoint(context, amount);
    return std::nullopt;
}

}  // namespace

void Player::Change(std::string_view itemDesignId, int64_t amount) {
    const auto design = Required(call.designs.items.FindById(itemDesignId), "There is no such item.");
    auto stack = user.GetUserItemByItemDesignId(itemDesignId);
    if (!stack) {
        stack = std::make_shared<ZVUserItem>();
        stack->userItemId = user.userId.str() + '-' + std::string(itemDesignId);
        stack->itemDesignId = itemDesignId;
        user.userItems.Edit()[stack->userItemId.str()] = stack;
    }
    stack->storedCount = CheckedAdd(stack->storedCount, amount);
    Require(stack->storedCount >= 0, "You do not have enough " + design->itemName.str() + ".");
    if (stack->storedCount == 0 && !stack->IsSpecialItem()) user.userItems.Edit().erase(stack->userItemId.str());
    AddOnce(changes->impactedUserItems, stack);
}

void Player::Pay(std::string_view itemDesignId, int64_t amount) {
    if (amount <= 0) return;
    Change(itemDesignId, -amount);
    if (itemDesignId == "cash") Did(ObjectiveFlag::SpendMoney, amount);
    if (itemDesignId == "gem") user.totalGemsSpent += amount;
}

void Player::Pay(const CostRewardObject& cost, bool useGems) {
    for (const auto& [id, amount] : Consolidate(cost.allItems)) {
        const auto stack = user.GetUserItemByItemDesignId(id);
        const int64_t held = stack ? stack->count() : 0;
        const auto gems = useGems && held < amount ? GemsFor(*this, id, amount - held) : std::nullopt;
        Pay(id, gems ? held : amount);
        if (gems) Pay("gem", *gems);
    }
}

void Player::Give(std::string_view rewardString, Surplus surplus) {
    Give(*CostRewardStringHelper::ExtractFromString(*this, rewardString), surplus);
}

void Player::Give(const CostRewardObject& reward, Surplus surplus) {
    if (reward.userAbilityDelta) GiveAbility(*reward.userAbilityDelta);
    for (const auto& [id, count] : Consolidate(reward.allItems)) GiveItem(id, count, surplus);
    for (const Text& id : reward.spiritDesignIds) GiveSpirit(id);
    for (const auto& change : reward.tenantHappinessRewards) ChangeHappiness(change->tenantDesignId, change->happiness);
    GiveUnlocks(reward);
}

void Player::GiveItem(const Text& itemDesignId, int64_t count, Surplus surplus) {
    if (count <= 0) return;
    if (itemDesignId == "xp") return GiveXp(count);
    const auto design = Required(call.designs.items.FindById(itemDesignId), "There is no such item.");
    if (surplus == Surplus::IsDropped && !user.EnoughInventorySpaceFor(*this, *design, Saturate<int32_t>(count)))
        return DropBeside(*this, itemDesignId, Saturate<int32_t>(count));
    Change(itemDesignId, count);
    if (itemDesignId == "cash") Did(ObjectiveFlag::EarnMoney, count);
    if (SpecialItemDesignIds::IsSpecialItem(itemDesignId)) return;
    if (Unlock({itemDesignId}, saved->itemUnlocks->unlockDesignIds, changes->newUnlockedItemDesignIds) > 0)
        GiveXp(Config().userXpRewardsSetting->getNewItemXp);
}

void Player::GiveXp(int64_t xp) {
    if (xp <= 0) return;
    const int32_t level = user.Level();
    const int64_t held = user.GetUserItemByItemDesignId("xp")->count();
    Change("xp", Formulas::AddXp(held, xp) - held);
    if (user.Level() > level) SendLevelUp(user.Level());
}

Ref<ZVUserInBoxMessage> Player::PutInInbox(InBoxMessageType type, const Text& argument, const std::string& title,
                                           const std::string& content, const std::string& rewardString) {
    auto message = std::make_shared<ZVUserInBoxMessage>();
    message->inBoxMessageId = NewSecret();
    message->userId = user.userId;
    message->inBoxMessageType = type;
    message->argument = argument;
    message->title = title;
    message->content = content;
    message->rewardString = rewardString;
    message->createDate = call.now;
    saved->inbox.Edit().push_back(message);
    WriteJournal(*this, AuditType::InBoxMessage, message->inBoxMessageId, *message);
    return message;
}

void Player::Notify(InBoxMessageType type, const Text& argument, const std::string& title, const std::string& content,
                    const std::string& rewardString) {
    changes->impactedInBoxMessages.Edit().push_back(PutInInbox(type, argument, title, content, rewardString));
}

// By the channel, since it may be another player's deed that brings the level. One that is missed comes with the next
// sign of life. The reward is paid when the message is archived.
void Player::SendLevelUp(int32_t level) {
    const ZVUserDefault& defaults = *Config().userDefault;
    std::string reward = (level == 2 ? defaults.firstLevelUpRewardString : defaults.levelUpRewardString).str();
    const auto byLevel = Formulas::LevelUpReward(level);
    for (const auto& item : byLevel->allItems)
        reward += (reward.empty() ? "" : "&&") + item->itemDesignId.str() + '=' + std::to_string(item->count);

    PusherMessageBase body;
    body.impactedUserData = std::make_shared<ImpactedUserData>();
    body.impactedUserData->impactedInBoxMessages = {
        PutInInbox(InBoxMessageType::LevelUp, std::to_string(level), "Level Up",
                   "You have reached level " + std::to_string(level) + ".", reward)};
    call.Announce(PusherHelper::PrivateUserChannelName(user.userId), MessageType::UserDataUpdated, body);
}

void Player::GiveSpirit(const Text& spiritDesignId) {
    using std::chrono::seconds;
    const auto design = Required(call.designs.spirits.FindById(spiritDesignId), "There is no such spirit.");
    auto& spirits = user.spirits.Edit();
    std::erase_if(spirits, [&](const auto& spirit) { return spirit->expiredDate.Time() <= call.now; });
    auto spirit = FindFirst(user.spirits, [&](const auto& held) { return held.spiritDesignId == spiritDesignId; });
    if (!spirit) {
        Require(user.HasPlaceForSpirit(*this, spiritDesignId), "You cannot hold any more spirits.");
        spirit = spirits.emplace_back(std::make_shared<ZVSpiritOnUser>());
        spirit->spiritId = spirit->spiritDesignId = spiritDesignId;
        spirit->expiredDate = call.now;
    }
    spirit->expiredDate = std::min(spirit->expiredDate.Time() + seconds(design->durationInSeconds),
                                   call.now + seconds(design->maxDurationInSeconds));
    AddOnce(changes->impactedSpiritOnUsers, spirit);
}

void Player::ChangeHappiness(const Text& tenantDesignId, int32_t amount) {
    const auto tenant = saved->tenants->FindByTenantDesignId(tenantDesignId);
    tenant->happiness = Saturate<int32_t>(std::max<int64_t>(int64_t(tenant->happiness) + amount, 0));
    AddOnce(changes->updateSingleUserTenants, tenant);
}

void Player::GiveUnlocks(const CostRewardObject& reward) {
    Unlock(reward.unlockedResearchDesignIds, saved->research->unlockDesignIds, changes->newUnlockedResearchDesignIds);
    Unlock(reward.finishedStoryLineMissionDesignIds, saved->storyline->finishedStorylineMissionDesignIds,
           changes->newlyFinishedStorylineMissionDesignIds);
    Did(ObjectiveFlag::UnlockBuildingDesign,
        Unlock(reward.unlockedBuildingDesignIds, saved->buildingUnlocks->unlockDesignIds,
               changes->newUnlockedBuildingDesignIds));
    Did(ObjectiveFlag::UnlockCosmeticDesign,
        Unlock(reward.unlockedCosmeticDesignIds, saved->cosmeticUnlocks->unlockDesignIds,
               changes->newUnlockedCosmeticDesignIds));
}

void Player::GiveAbility(const ZVUserAbility& more) {
    ZVUserAbility& ability = *user.userAbility;
    ability.inventoryCapacity += more.inventoryCapacity;
    ability.buildingCapacity += more.buildingCapacity;
    ability.spiritCapacity += more.spiritCapacity;
    ability.droneBatteryCapacity += more.droneBatteryCapacity;
    ability.marketTaxDeductRate += more.marketTaxDeductRate;
    ability.tenantDurationModifier += more.tenantDurationModifier;
    ability.bankInterestRatePerDay = std::max(ability.bankInterestRatePerDay, more.bankInterestRatePerDay);  // is set
    changes->updatedUserAbility = user.userAbility;
}

}  // namespace server
