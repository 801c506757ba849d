// What lies on the map. A region's drops follow from its id and the hour; only which are gone is kept.
#include "api/droppings_service.h"
#include "base/compare.h"
#include "design/item_design.h"
#include "design/place_helper.h"
#include "design/player_defaults.h"
#include "design/spirit_design.h"
#include "design/storage_names.h"
#include "model/droppings.h"
#include "server/secrets.h"
#include "server/subjects.h"

namespace server {
namespace {

using namespace std::chrono;

constexpr int kTriesPerRegion = 24;  // those that fall outside are left out
constexpr double kSpread = 0.006;    // degrees around the region's middle
constexpr double kSpiritShare = 0.1;
constexpr int32_t kCashPerDrop = 250;
constexpr size_t kLongestHistory = 200;

Ref<ZVDropping> NewDrop(Text id, Ref<ZVLocation> location, UtcTime from, UtcTime until) {
    auto drop = std::make_shared<ZVDropping>();
    drop->droppingId = std::move(id);
    drop->regionCellId = PlaceHelper::ToRegionId(*location);
    drop->location = location;
    drop->quantity = 1;
    drop->createDate = from;
    drop->expiredDate = until;
    return drop;
}

void FillWithItem(ZVDropping& drop, const Text& itemDesignId, int32_t count) {
    DroppingItemInfo info;
    info.itemDesignId = itemDesignId;
    info.countPerPickup = count;
    drop.droppingType = DroppingType::Item;
    drop.additionalObjectJson = ToJson(info);
}

void FillWithSpirit(ZVDropping& drop, const Text& spiritDesignId) {
    DroppingSpiritInfo info;
    info.spiritDesignId = spiritDesignId;
    drop.droppingType = DroppingType::Spirit;
    drop.additionalObjectJson = ToJson(info);
}

// Null when no row is ever dropped.
template <class Row> Ref<const Row> Draw(const DesignTable<Row>& table, SeededRandom& random) {
    const auto rows = table.FindAll([](const Row& row) { return row.droppingWeight > 0; });
    const auto* row = ListExtensions::RandomElementByWeight(
        rows, [](const auto& one) { return one->droppingWeight; }, random);
    return row ? *row : nullptr;
}

std::vector<Ref<ZVDropping>> Scattered(const Call& call, uint64_t region) {
    const auto hour = floor<hours>(call.now);
    const std::string name = std::to_string(region) + '-' + std::to_string(hour.time_since_epoch().count()) + '-';
    SeededRandom random(CompareExtension::GetDeterministicHashCode(name));
    const auto [lat, lng] = PlaceHelper::RegionIdToLatLng(region);
    const auto offset = [&] { return (random.NextDouble() * 2 - 1) * kSpread; };
    std::vector<Ref<ZVDropping>> drops;
    for (int i = 0; i < kTriesPerRegion; ++i) {
        const double north = offset(), east = offset();
        const auto drop =
            NewDrop(name + std::to_string(i), std::make_shared<ZVLocation>(lat + north, lng + east), hour, hour + 1h);
        if (drop->regionCellId != region || !IsOnEarth(drop->location)) continue;
        if (const auto spirit = random.NextDouble() < kSpiritShare ? Draw(call.designs.spirits, random) : nullptr)
            FillWithSpirit(*drop, spirit->spiritDesignId);
        else if (const auto item = Draw(call.designs.items, random))
            FillWithItem(*drop, item->itemDesignId, item->itemDesignId == "cash" ? kCashPerDrop : 1);
        else continue;
        drops.push_back(drop);
    }
    return drops;
}

Ref<TakenDrops> TakenIn(Store& store, uint64_t region) {
    auto taken = store.Find<TakenDrops>(std::to_string(region));
    if (!taken) taken = std::make_shared<TakenDrops>();
    taken->region = std::to_string(region);
    return taken;
}

void TakeOffMap(Player& player, const Ref<ZVDropping>& drop) {
    if (drop->droppingScopeType == DroppingScopeType::ToIndividual) {
        std::erase(player.saved->privateDrops.Edit(), drop);
        return;
    }
    const auto taken = TakenIn(player.call.store, drop->regionCellId);
    const std::string& id = drop->droppingId.str();
    const std::string thisHour = id.substr(0, id.rfind('-') + 1);
    std::erase_if(taken->droppingIds.Edit(), [&](const Text& other) { return !other.str().starts_with(thisHour); });
    taken->droppingIds.Edit().push_back(id);
    player.call.store.Put(*taken);

    ItemDroppingDeletedMessage message;
    message.droppingId = id;
    player.call.Announce(PusherHelper::RegionChannelName(drop->regionCellId), MessageType::ItemDroppingDeleted,
                         message);
}

void GiveContent(Player& player, const ZVDropping& drop) {
    if (drop.droppingType == DroppingType::Spirit) {
        player.GiveSpirit(drop.GetAdditionalObject<DroppingSpiritInfo>()->spiritDesignId);
        return player.Did(ObjectiveFlag::PickupSpirit);
    }
    const auto info = drop.GetAdditionalObject<DroppingItemInfo>();
    const auto design = Required(player.GetDesigns().items.FindById(info->itemDesignId), "There is no such item.");
    Require(player.user.EnoughInventorySpaceFor(player, *design, info->countPerPickup), "Your inventory is full.",
            ApiStatusCode::NoEnoughInventorySpace);
    player.GiveItem(info->itemDesignId, info->countPerPickup);
    player.GiveXp(player.Config().userXpRewardsSetting->pickupItemXp);
    player.Did(ObjectiveFlag::PickupItem);
}

// A try that fails uses up the drop and the drone's charge all the same.
void PickUp(Player& player, const PickupRequest& request, PickupResponse& answer) {
    answer.userDrone = player.user.userDrone;
    auto& history = player.saved->pickupHistory;
    if (Contains(history, request.droppingItemId)) return;
    Require(player.IsNear(request.regionId), "This is too far away.");
    const auto drops = DropsIn(player, request.regionId);
    const auto found = Select(drops, [&](const auto& drop) { return drop.droppingId == request.droppingItemId; });
    Require(!found.empty(), "This is no longer there.");
    const auto& drop = found.front();

    const auto use =
        player.user.TryUseDrone(player, player.PlayerLocation().get(), drop->location.get(), request.isUsingDrone);
    Require(use.accepted, "Your drone's battery is empty.");
    answer.userDrone = player.user.userDrone = use.droneAfter;
    if (request.isSuccess) GiveContent(player, *drop);
    TakeOffMap(player, drop);
    history.Edit().push_back(drop->droppingId);
    if (history.size() > kLongestHistory) history.Edit().erase(history.begin());
}

}  // namespace

std::vector<Ref<ZVDropping>> DropsIn(Player& player, uint64_t regionCellId) {
    const auto taken = TakenIn(player.call.store, regionCellId);
    auto drops = Scattered(player.call, regionCellId);
    std::erase_if(drops, [&](const auto& drop) { return Contains(taken->droppingIds, drop->droppingId); });
    auto& own = player.saved->privateDrops.Edit();
    std::erase_if(own, [&](const auto& drop) { return drop->expiredDate.Time() <= player.UtcNow(); });
    std::copy_if(own.begin(), own.end(), std::back_inserter(drops),
                 [&](const auto& drop) { return drop->regionCellId == regionCellId; });
    return drops;
}

void DropBeside(Player& player, const Text& itemDesignId, int32_t count) {
    Require(player.PlayerLocation() != nullptr, "Your inventory is full.", ApiStatusCode::NoEnoughInventorySpace);
    const seconds lasting(player.Config().userDefault->privateDroppingItemExpiredInSeconds);
    const auto drop = NewDrop(NewSecret(), player.saved->location, player.UtcNow(), player.UtcNow() + lasting);
    drop->droppingScopeType = DroppingScopeType::ToIndividual;
    FillWithItem(*drop, itemDesignId, count);
    player.saved->privateDrops.Edit().push_back(drop);
    player.changes->newPrivateDroppings.Edit().push_back(drop);
}

void AddDropOperations(Operations& operations) {
    operations.Add(api::pickupDropping, PickUp);
    operations.Add(api::pickupPrivateDropping, PickUp);
}

}  // namespace server
