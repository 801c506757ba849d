// What lies on the map. The land is cut into fields, and each has one drop, which another replaces after an hour. All
// follows from the field and the time; only which drops are gone is kept.
#include <cmath>
#include <numbers>

#include "api/property/droppings_service.h"
#include "atlas/chance.h"
#include "base/compare.h"
#include "design/config/player_defaults.h"
#include "design/names/place_helper.h"
#include "design/names/storage_names.h"
#include "design/tables/item_design.h"
#include "design/tables/spirit_design.h"
#include "model/map/droppings.h"
#include "server/secrets.h"
#include "server/subjects.h"

namespace server {
namespace {

using namespace std::chrono;

constexpr double kField = 0.001;  // degrees of latitude, some 110 m: a handful of drops are in view
constexpr int kFieldsAround = 9;  // from a region's middle to beyond its corners
// Chance 0 puts a drop at 0.15 of its field and chance 1 at 0.85. Drops of adjoining fields
// therefore keep at least 0.3 of a field between them, about 33 m away from the poles.
constexpr double kMargin = 0.15;  // share of a field along its edges that stays empty
// The fields take turns, so that the map is never bare.
using Turn = duration<int64_t, std::ratio<600>>;
// Six turns of ten minutes make up the hour. DropOfField shifts each field by a fixed number of
// turns, so only a part of the fields changes at each new turn.
constexpr int kTurnsOfADrop = 6;

// Metres. The player takes what everybody sees from nearby, and anything else from as far as it is shown. The slack is
// for the way since the last heartbeat, and for the client, which moves a drop out of a house or a river.
constexpr int32_t kReach = 200, kSight = 350, kSlack = 180;

constexpr double kSpiritShare = 0.1;
constexpr int32_t kCashPerDrop = 250;
// Bounds the list in the saved player that lets PickUp recognise a repeated request.
constexpr size_t kLongestHistory = 200;

// How the ids begin of what had no place in the inventory. Picking it up again and again must not bring experience.
const std::string kSurplus = "surplus-";

// Setting additionalObjectJson also marks the drop as filled, which is what Scattered looks for
// before it keeps one.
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

// The rows of a table that are ever dropped.
template <class Row> class Lottery {
public:
    // The filter runs once per Lottery, so Scattered builds both lotteries before its loops and
    // draws from them for each field.
    explicit Lottery(const DesignTable<Row>& table)
        : rows_(table.FindAll([](const Row& row) { return row.droppingWeight > 0; })) {}

    Ref<const Row> Draw(SeededRandom& random) const {  // null when there are none
        // The pick is a pointer to an element of rows_, hence the second dereference below. An
        // empty pick becomes a null Ref, which callers must test.
        const auto* row =
            ListExtensions::RandomElementByWeight(rows_, [](const auto& one) { return one->droppingWeight; }, random);
        return row ? *row : nullptr;
    }

private:
    Rows<Row> rows_;
};

// Degrees of longitude that make the fields of a row square.
double FieldWidth(int row) { return kField / std::max(std::cos(row * kField * std::numbers::pi / 180), 0.01); }

// Still without content.
Ref<ZVDropping> DropOfField(int row, int column, UtcTime now) {
    // Row, column and first turn make the id, as in "50000_6427_100". A field's next drop thus has
    // a new id, and a record that the old one was taken doesn't hide it.
    const std::string field = std::to_string(row) + '_' + std::to_string(column);
    const auto shift = static_cast<int>(atlas::Chance(atlas::SeedOf(field)) * kTurnsOfADrop);
    // Rounds down to the turn in which the present drop began. With shift 2, turns 100 to 105 all
    // give 100, since 102 % 6 is 0 and 107 % 6 is 5; turn 106 gives 106.
    const int64_t turn = floor<Turn>(now).time_since_epoch().count(), first = turn - (turn + shift) % kTurnsOfADrop;
    const std::string id = field + '_' + std::to_string(first);
    // Doubling the seed leaves room for the axis, so latitude (0) and longitude (1) draw from
    // different seeds. Seeding with the id rather than the field moves the spot with each new
    // drop.
    const auto within = [&](uint32_t axis) {
        return kMargin + (1 - 2 * kMargin) * atlas::Chance(atlas::SeedOf(id) * 2 + axis);
    };
    const auto location =
        std::make_shared<ZVLocation>((row + within(0)) * kField, (column + within(1)) * FieldWidth(row));
    const UtcTime from{Turn(first)};
    return NewDrop(id, location, from, from + Turn(kTurnsOfADrop));
}

// Nothing here is stored: the same region, turn and design tables give the same drops with the
// same ids and contents. LyingIn and TakeOffMap rely on this when they compare a fresh list with
// the ids in the record.
std::vector<Ref<ZVDropping>> Scattered(const Call& call, uint64_t region) {
    const Lottery spirits(call.designs.spirits);
    const Lottery items(call.designs.items);
    const auto fill = [&](ZVDropping& drop) {
        // Seeded by the id, so all players find the same content. The order of the draws matters
        // as well: one more draw ahead of these would change what lies in each field.
        SeededRandom random(CompareExtension::GetDeterministicHashCode(drop.droppingId.str()));
        // When the spirit share is hit but no spirit has a weight, the pointer is null and the
        // drop falls through to the items.
        if (const auto spirit = random.NextDouble() < kSpiritShare ? spirits.Draw(random) : nullptr)
            FillWithSpirit(drop, spirit->spiritDesignId);
        else if (const auto item = items.Draw(random))
            FillWithItem(drop, item->itemDesignId, item->itemDesignId == "cash" ? kCashPerDrop : 1);
        // False when the lotteries gave nothing; the loop below then leaves the drop out instead
        // of showing an empty one.
        return !drop.additionalObjectJson.empty();
    };
    const auto [lat, lng] = PlaceHelper::RegionIdToLatLng(region);
    const auto middleRow = static_cast<int>(std::floor(lat / kField));
    std::vector<Ref<ZVDropping>> drops;
    for (int row = middleRow - kFieldsAround; row <= middleRow + kFieldsAround; ++row) {
        // Columns are counted anew in each row because their width depends on the latitude. At row
        // 50000, 50 degrees north, a field is about 0.00156 degrees wide, and longitude 10 falls
        // in column 6427.
        const auto middle = static_cast<int>(std::floor(lng / FieldWidth(row)));
        // The square of 19 by 19 fields overlaps the neighbouring regions. Comparing the cell
        // gives each drop to one region only, and fill comes last so that content is drawn just
        // for drops that stay.
        for (int column = middle - kFieldsAround; column <= middle + kFieldsAround; ++column)
            if (const auto drop = DropOfField(row, column, call.now);
                drop->regionCellId == region && IsOnEarth(drop->location) && fill(*drop))
                drops.push_back(drop);
    }
    return drops;
}

// Gives a fresh record when the region has none. It reaches the store only through Put in
// TakeOffMap, so merely looking at a region writes nothing.
Ref<TakenDrops> TakenIn(Store& store, uint64_t region) {
    auto taken = store.Find<TakenDrops>(std::to_string(region));
    if (!taken) taken = std::make_shared<TakenDrops>();
    taken->region = std::to_string(region);
    return taken;
}

// Those that everybody sees.
std::vector<Ref<ZVDropping>> LyingIn(Call& call, uint64_t region) {
    const auto taken = TakenIn(call.store, region);
    auto drops = Scattered(call, region);
    std::erase_if(drops, [&](const auto& drop) { return Contains(taken->droppingIds, drop->droppingId); });
    return drops;
}

// A private drop is erased by comparing pointers, so it must be the very object held in
// privateDrops, as DropsIn hands it out. It leaves no mark in the region and nobody is told.
void TakeOffMap(Player& player, const Ref<ZVDropping>& drop) {
    if (drop->droppingScopeType == DroppingScopeType::ToIndividual) {
        std::erase(player.saved->privateDrops.Edit(), drop);
        return;
    }
    const auto taken = TakenIn(player.call.store, drop->regionCellId);
    const auto present = Scattered(player.call, drop->regionCellId);
    // Forgets the ids of drops whose hour has passed. They can't come back, as a new drop has a
    // new first turn in its id, and without this the record would grow with each pickup.
    std::erase_if(taken->droppingIds.Edit(), [&](const Text& id) {
        return std::ranges::none_of(present, [&](const auto& other) { return other->droppingId == id; });
    });
    taken->droppingIds.Edit().push_back(drop->droppingId);
    player.call.store.Put(*taken);

    ItemDroppingDeletedMessage message;
    message.droppingId = drop->droppingId;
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
    // Must precede GiveItem. PickUp takes the drop off the map only after this method returns, so
    // a refusal here leaves it lying for a later try.
    Require(player.user.EnoughInventorySpaceFor(player, *design, info->countPerPickup), "Your inventory is full.",
            ApiStatusCode::NoEnoughInventorySpace);
    player.GiveItem(info->itemDesignId, info->countPerPickup);
    if (!drop.droppingId.str().starts_with(kSurplus)) player.GiveXp(player.Config().userXpRewardsSetting->pickupItemXp);
    player.Did(ObjectiveFlag::PickupItem);
}

// Contested means that others could take it too: an item in the shared scope. Spirits and private
// drops get the longer distance.
bool IsWithinReach(const Player& player, const ZVDropping& drop) {
    const bool isContested =
        drop.droppingType == DroppingType::Item && drop.droppingScopeType == DroppingScopeType::ToGlobal;
    return !player.Config().isCheckingDistance ||
           MetresToPlayer(player, drop.location.get()) <= (isContested ? kReach : kSight) + kSlack;
}

Ref<ZVUserDrone> SendDrone(Player& player, const ZVDropping& drop) {
    const auto use = player.user.TryUseDrone(player, player.PlayerLocation().get(), drop.location.get(), true);
    Require(use.accepted, "Your drone's battery is empty.");
    return player.user.userDrone = use.droneAfter;
}

// A try that fails uses up the drop and the drone's charge all the same.
void PickUp(Player& player, const PickupRequest& request, PickupResponse& answer) {
    // Set before the early return below, so that a repeated request still learns the state of the
    // drone.
    answer.userDrone = player.user.userDrone;
    auto& history = player.saved->pickupHistory;
    // A repeat of a pickup that went through ends quietly, with nothing given and no second drone
    // flight. Without this the client would be told that its own drop is gone.
    if (Contains(history, request.droppingItemId)) return;
    const uint64_t region = RegionAround(request.regionId);  // drops from trees name the cell of their own spot
    Require(player.IsNear(region), "This is too far away.");
    const auto drops = DropsIn(player, region);
    // The request only names an id. Place, type and content come from the drop found here, and one
    // that is expired, taken or private to somebody else isn't in the list.
    const auto found = Select(drops, [&](const auto& drop) { return drop.droppingId == request.droppingItemId; });
    Require(!found.empty(), "This is no longer there.");
    const auto& drop = found.front();
    Require(drop->droppingType != DroppingType::MissionRelated, "People cannot be picked up.");

    // The drone replaces the check of distance, but the region must still be near the player.
    if (request.isUsingDrone) answer.userDrone = SendDrone(player, *drop);
    else Require(IsWithinReach(player, *drop), "This is too far away.");
    if (request.isSuccess) GiveContent(player, *drop);
    TakeOffMap(player, drop);
    // Written down last, so an attempt refused above isn't remembered and may be repeated. The
    // oldest id stands in front and goes first once there are more than 200.
    history.Edit().push_back(drop->droppingId);
    if (history.size() > kLongestHistory) history.Edit().erase(history.begin());
}

}  // namespace

// The location must not be null, because the region is derived from it. Type and content are still
// unset; the caller adds them with FillWithItem or FillWithSpirit.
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

std::vector<Ref<ZVDropping>> DropsIn(Player& player, uint64_t regionCellId) {
    auto drops = LyingIn(player.call, regionCellId);
    auto& own = player.saved->privateDrops.Edit();
    // Looking also cleans up: expired private drops leave the saved player here, whatever their
    // region. A drop is gone at the exact moment of its expiry, just as a field's successor starts
    // at that moment.
    std::erase_if(own, [&](const auto& drop) { return drop->expiredDate.Time() <= player.UtcNow(); });
    // The pointers are copied, not the drops, which lets TakeOffMap find the same object again.
    // Cells are compared through RegionAround since a private drop may name a smaller cell than
    // the region asked for.
    std::copy_if(own.begin(), own.end(), std::back_inserter(drops),
                 [&](const auto& drop) { return RegionAround(drop->regionCellId) == regionCellId; });
    return drops;
}

void TellOfNewDrops(Player& player) {
    // The date moves on even when the method returns early, so each call covers only the time
    // since the one before.
    const UtcTime since = std::exchange(player.saved->dropsToldDate, Date(player.UtcNow())).Time();
    // Shared drops begin only at the start of a turn. Between 12:04 and 12:08 there can be none,
    // while a call at 12:12 has crossed 12:10 and goes on to look.
    if (floor<Turn>(since) == floor<Turn>(player.UtcNow()) || !player.PlayerLocation()) return;
    for (const uint64_t region : PlaceHelper::AllNeighbourRegionIds(player.PlayerRegionCellId())) {
        NewDroppingItemMessage message;
        message.droppingItems.Edit() = LyingIn(player.call, region);
        std::erase_if(message.droppingItems.Edit(), [&](const auto& drop) { return drop->createDate.Time() <= since; });
        if (message.droppingItems.empty()) continue;
        player.call.Announce(PusherHelper::PrivateUserChannelName(player.user.userId), MessageType::ItemDropping,
                             message);
    }
}

// Needs a location to lay the drop at. Without one the player gets the error of a full inventory
// instead.
void DropBeside(Player& player, const Text& itemDesignId, int32_t count) {
    Require(player.PlayerLocation() != nullptr, "Your inventory is full.", ApiStatusCode::NoEnoughInventorySpace);
    const seconds lasting(player.Config().userDefault->privateDroppingItemExpiredInSeconds);
    const auto drop =
        NewDrop(kSurplus + NewSecret(), player.saved->location, player.UtcNow(), player.UtcNow() + lasting);
    drop->droppingScopeType = DroppingScopeType::ToIndividual;
    FillWithItem(*drop, itemDesignId, count);
    player.saved->privateDrops.Edit().push_back(drop);
    player.changes->newPrivateDroppings.Edit().push_back(drop);
}

void LayAround(Player& player, const std::vector<Text>& designIds) {
    constexpr double kAway = 0.00016;  // degrees
    const ZVLocation& here = *Required(player.saved->location, "the player stands nowhere");
    // The spots lie on a circle around the player, some 18 m to the north or south. Steps of 2.4
    // radians, about 137 degrees, keep successive drops well apart however many there are.
    for (double angle = 2; const Text& id : designIds) {
        const auto spot =
            std::make_shared<ZVLocation>(here.lat + kAway * std::cos(angle), here.lng + kAway * std::sin(angle));
        const auto drop = NewDrop(NewSecret(), spot, player.UtcNow(), player.UtcNow() + hours(1));
        drop->droppingScopeType = DroppingScopeType::ToIndividual;
        // Spirits are looked up first, so an id found in both tables is laid down as a spirit.
        const bool isSpirit = player.call.designs.spirits.FindById(id) != nullptr;
        Require(isSpirit || player.call.designs.items.FindById(id), id.str() + " is unknown");
        isSpirit ? FillWithSpirit(*drop, id) : FillWithItem(*drop, id, 1);
        player.saved->privateDrops.Edit().push_back(drop);
        angle += 2.4;
    }
}

// One handler serves both operations, since DropsIn lists shared and private drops together and
// TakeOffMap tells them apart by their scope.
void AddDropOperations(Operations& operations) {
    operations.Add(api::pickupDropping, PickUp);
    operations.Add(api::pickupPrivateDropping, PickUp);
}

}  // namespace server
