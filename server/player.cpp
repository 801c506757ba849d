#include "server/player.h"

#include "design/config/feature_settings.h"
#include "design/config/player_defaults.h"
#include "design/formulas/formulas.h"
#include "design/names/place_helper.h"
#include "design/names/storage_names.h"
#include "model/division/division.h"
#include "model/user/reservations.h"
#include "model/user/user_audits.h"
#include "model/user/user_tasks.h"
#include "server/secrets.h"
#include "server/subjects.h"

namespace server {
namespace {

template <class Table> Ref<Table> NewTable(const Text& userId, AdditionalDataType type) {
    auto table = std::make_shared<Table>();
    table->userIdAdditionalDataType = userId.str() + std::to_string(int32_t(type));
    return table;
}

Ref<ZVUserAbility> FirstAbility(const ZVUserDefault& defaults) {
    auto ability = std::make_shared<ZVUserAbility>();
    ability->inventoryCapacity = defaults.initialInventorySpace;
    ability->buildingCapacity = defaults.initialBuildingCapacity;
    ability->spiritCapacity = defaults.initialSpiritCapacity;
    ability->droneBatteryCapacity = defaults.initialDroneBatteryCapacity;
    ability->marketTaxDeductRate = defaults.initialMarketTaxDeductRate;
    ability->bankInterestRatePerDay = defaults.initialBankInterestRatePerDay;
    ability->tenantDurationModifier = 1;
    return ability;
}

Ref<ZVUser> NewUser(const ZVDefaultConfig& config, UtcTime now) {
    auto user = std::make_shared<ZVUser>();
    user->userId = NewSecret();
    user->userType = UserType::Normal;
    user->influenceCode = NewSecret().substr(0, 8);
    user->lastInterestCollectDate = user->lastLoginDate = now;
    user->dailyResetData = std::make_shared<ZVDailyResetData>();
    user->userAbility = FirstAbility(*config.userDefault);
    user->userDrone = std::make_shared<ZVUserDrone>();
    user->userDrone->droneDesignId = config.droneConfig->initialDroneDesignId;
    user->userDrone->lastUsageRemainingBattery = user->userAbility->droneBatteryCapacity;
    user->userDrone->lastUsageDate = now;
    return user;
}

}  // namespace

Player::Player(Call& call, std::string_view userId)
    : call(call),
      saved(Required(call.store.Find<SavedPlayer>(userId), "There is no such player.")),
      user(*saved->user) {}

Text Player::Create(Call& call) {
    const ZVUserDefault& defaults = *call.designs.config->userDefault;
    SavedPlayer saved;
    saved.user = NewUser(*call.designs.config, call.now);
    const Text id = saved.userId = saved.user->userId;
    saved.research = NewTable<ZVUserResearch>(id, AdditionalDataType::UserResearch);
    saved.storyline = NewTable<ZVUserStoryline>(id, AdditionalDataType::Storyline);
    saved.tenants = NewTable<ZVUserTenant>(id, AdditionalDataType::Tenant);
    saved.purchases = NewTable<ZVUserIapInfo>(id, AdditionalDataType::UserIapInfo);
    saved.itemUnlocks = NewTable<ZVUserUnlock>(id, AdditionalDataType::ItemDesign);
    saved.buildingUnlocks = NewTable<ZVUserUnlock>(id, AdditionalDataType::BuildingDesign);
    saved.buildingUnlocks->unlockDesignIds = defaults.initialBuildingDesignIds;
    saved.cosmeticUnlocks = NewTable<ZVUserUnlock>(id, AdditionalDataType::CosmeticDesign);
    saved.cosmeticUnlocks->unlockDesignIds = defaults.initialCosmeticDesignIds;
    call.store.Put(saved);

    Player player(call, id);
    player.Change("cash", defaults.initialUserCash);
    player.Change("researchpoint", defaults.initialResearchPoint);
    for (const char* currency : {"gem", "xp", "influence", "savings", "tradingpoint"}) player.Show(currency);
    // The collection book shows the currencies, and nothing else would unlock them.
    for (const auto& [stackId, stack] : player.user.userItems)
        player.saved->itemUnlocks->unlockDesignIds.Edit().push_back(stack->itemDesignId);
    player.Save();
    return id;
}

// The channel may be down just now.
void Player::KeepForSignOfLife() {
    const auto keep = [](List<Text>& ids, const Text& id) {
        if (!Contains(ids, id)) ids.Edit().push_back(id);
    };
    for (const auto& stack : changes->impactedUserItems) keep(saved->itemsOthersChanged, stack->itemDesignId);
    for (const auto& hold : changes->impactedReservedResource) keep(saved->bidsOthersEnded, hold->propertyAuctionId);
}

void Player::Save() {
    if (call.session && call.session->userId != user.userId) KeepForSignOfLife();
    user.userSelfScore = Formulas::UserSelfScore(user);
    call.store.Put(*saved);
    KeepStanding(*this);
}

void Player::TellWithSignOfLife() {
    if (saved->itemsOthersChanged.empty() && saved->bidsOthersEnded.empty()) return;
    RoomsChanged();  // one may have been won or sold
    for (const Text& id : std::exchange(saved->itemsOthersChanged, List<Text>(Empty))) Show(id);
    for (const Text& id : std::exchange(saved->bidsOthersEnded, List<Text>(Empty))) {
        auto hold = FindFirst(user.reservedResources, [&](const auto& one) { return one.propertyAuctionId == id; });
        if (!hold) {
            hold = std::make_shared<ZVReservedResource>();  // of nothing, which ends the one that the client knows
            hold->propertyAuctionId = id;
        }
        changes->impactedReservedResource.Edit().push_back(hold);
    }
}

void Player::Reach(const Text& userId, const std::function<void(Player&)>& change) {
    if (userId == user.userId) return change(*this);
    if (!call.store.Find<SavedPlayer>(userId)) return;  // it was damaged: a copy of it would not know of this either
    Player other(call, userId);
    change(other);
    other.Save();
    PusherMessageBase message;
    message.impactedUserData = other.changes;
    call.Announce(PusherHelper::PrivateUserChannelName(userId), MessageType::UserDataUpdated, message);
}

bool Player::IsNear(uint64_t regionCellId) const {
    if (!saved->location) return false;
    const auto around = PlaceHelper::AllNeighbourRegionIds(PlayerRegionCellId());
    return std::find(around.begin(), around.end(), regionCellId) != around.end();
}

Ref<ZVDivision> Player::OwnRoom(std::string_view divisionId) const {
    const auto room = FindDivision(divisionId);
    Require(room && room->IsOwnedByUser(*this), "This property is not yours.");
    Require(!room->IsInAuction(), "This property is in an auction.");
    return room;
}

bool Player::HasCapacityForRoom() const {
    return user.ownedDivisionCount + std::ssize(user.reservedResources) < user.userAbility->buildingCapacity;
}

void Player::RoomsChanged() {
    const auto rooms = CurrentUserDivisions();
    changes->updatedOwnedDivisionCount = user.ownedDivisionCount = int32_t(rooms.size());
    changes->updatedDivisionScore = user.userDivisionScore = Formulas::UserDivisionsScore(*this, rooms);
}

Text Player::OwnerName() const { return user.userName.empty() ? "Newcomer" : user.userName; }

uint64_t Player::PlayerRegionCellId() const { return saved->location ? PlaceHelper::ToRegionId(*saved->location) : 0; }

void Player::Report(const RuleError& error) const { throw Refusal(error.message, ApiStatusCode(error.statusCode)); }

}  // namespace server
