// The grocery stores and cash points of the map.
#include "api/economy/item_service.h"
#include "api/property/playable_location_service.h"
#include "atlas/chance.h"
#include "base/compare.h"
#include "design/config/feature_settings.h"
#include "design/costs/cost_reward_string.h"
#include "design/formulas/formulas.h"
#include "design/names/place_helper.h"
#include "design/names/storage_names.h"
#include "design/names/vocabulary.h"
#include "design/tables/item_design.h"
#include "server/city/residents.h"
#include "server/city/venues.h"
#include "server/subjects.h"

namespace server {
namespace {

using std::chrono::seconds;

// What a store has sold of its present offer.
struct StoreSales : Record {
    FIELDS(StoreSales, Record,
        (Text,          googlePlaceId)
        (Date,          expiredDate)    // of that offer
        (Dict<int64_t>, soldCounts, Empty)
    )

    std::string_view ModelId() const override { return googlePlaceId; }
};
DEFINE_RECORD(StoreSales)

// Each store has turns of its own length, and a new offer with each.
struct Turn {
    UtcTime from, until;
};
Turn TurnOf(const Text& store, const ZVPlayableStoreConfig& config, UtcTime now) {
    const uint64_t seed = atlas::SeedOf(store.str());
    const int32_t spread = std::max(config.expiredMaxInSeconds - config.expiredMinInSeconds, 0);
    const int64_t length = std::max(config.expiredMinInSeconds + int32_t(spread * atlas::Chance(seed)), 60);
    const int64_t time = std::chrono::floor<seconds>(now).time_since_epoch().count();
    const int64_t phase = int64_t(double(length) * atlas::Chance(seed + 1));
    const int64_t from = time - (time - phase) % length;
    return {UtcTime(seconds(from)), UtcTime(seconds(from + length))};
}

Ref<ZVStoreItem> Offer(const ZVItemDesign& design, std::string_view currency, int64_t price) {
    const auto item = std::make_shared<ZVStoreItem>();
    item->itemDesignId = design.itemDesignId;
    item->costString = std::string(currency) + '=' + std::to_string(price);
    item->quantity = Formulas::PlayableStoreSellCount(design.droppingWeight);
    return item;
}

// The cheapest first, and at the end one thing for members.
List<ZVStoreItem> Assortment(const Designs& designs, const ZVPlayableStoreConfig& config, SeededRandom& random) {
    auto things =
        designs.items.FindAll([](const auto& design) { return design.HasDesignTag(ItemDesignTags::StoreSellable); });
    ListExtensions::Shuffle(things, random);
    const auto count = size_t(random.Next(config.itemMinCount, config.itemMaxCount + 1));
    things.resize(std::min(count, things.size()));
    std::ranges::stable_sort(things, {}, &ZVItemDesign::storeCashPrice);
    List<ZVStoreItem> offer = Empty;
    for (const auto& design : things) offer.Edit().push_back(Offer(*design, "cash", design->storeCashPrice));
    const auto precious = designs.items.FindAll([](const auto& design) { return design.HasDesignTag("viponly"); });
    if (!precious.empty()) {
        const auto& design = precious[size_t(random.Next(int32_t(precious.size())))];
        offer.Edit().push_back(Offer(*design, "gem", design->storeGemPrice));
    }
    return offer;
}

struct OpenStore {
    atlas::Venue venue;
    Ref<ZVPlayableStore> offer;
    Ref<StoreSales> sales;
};

std::vector<atlas::Venue> VenuesAround(const Player& player) {
    constexpr double kFarthest = 2500;  // metres, to the far edge of the next region
    const ZVLocation& here = *player.saved->location;
    return player.call.residents.Atlas().VenuesWithin({here.lat, here.lng}, kFarthest);
}

OpenStore Open(const Player& player, const atlas::Venue& venue) {
    const Text googlePlaceId = venue.id;
    const ZVPlayableStoreConfig& config = *player.Config().playableStoreConfig;
    const auto [from, until] = TurnOf(googlePlaceId, config, player.UtcNow());
    SeededRandom random(CompareExtension::GetDeterministicHashCode(googlePlaceId.str() +
                                                                   std::to_string(from.time_since_epoch().count())));

    OpenStore store{venue, std::make_shared<ZVPlayableStore>(), player.call.store.Find<StoreSales>(googlePlaceId)};
    store.offer->sellingItems = Assortment(player.GetDesigns(), config, random);
    store.offer->expiredDate = until;
    store.offer->location = std::make_shared<ZVLocation>(venue.position.latitude, venue.position.longitude);
    if (!store.sales || store.sales->expiredDate.Time() != until) {
        store.sales = std::make_shared<StoreSales>();
        store.sales->googlePlaceId = googlePlaceId;
        store.sales->expiredDate = until;
    }
    for (const auto& item : store.offer->sellingItems) {
        const int64_t* sold = store.sales->soldCounts.Find(item->itemDesignId);
        if (sold) item->quantity -= int32_t(*sold);
    }
    return store;
}

OpenStore Visit(const Player& player, uint64_t s2CellId, const Text& googlePlaceId) {
    const atlas::Venue venue = VenueInReach(player, s2CellId, googlePlaceId);
    Require(PlayableTypeOf(venue) == PlayableType::GROCERY_STORE, "This is no grocery store.");
    return Open(player, venue);
}

void QueryStore(Player& player, const QueryStoreDetailRequest& request, QueryStoreDetailResponse& answer) {
    const OpenStore store = Visit(player, request.s2CellId, request.googlePlaceId);
    answer.playableStore = store.offer;
    CountVisit(player, store.venue);
}

void RequireSellable(const Player& player, const ZVItemDesign& design, int32_t count) {
    if (const auto refusal = player.user.VipBuyableCheck(player, design)) throw Refusal(*refusal);
    const bool isSingle = design.HasDesignTag("singleton");
    Require(!isSingle || (count == 1 && !player.user.GetUserItemByItemDesignId(design.itemDesignId)),
            "You can only have one of these.");
    Require(!player.user.KnowsBlueprint(player, design), "You know this design already.");
    Require(player.user.EnoughInventorySpaceFor(player, design, count),
            "You don't have enough inventory space for this item", ApiStatusCode::NoEnoughInventorySpace);
}

void TellStock(Call& call, const Text& googlePlaceId, const ZVStoreItem& item) {
    ConvenienceStoreItemCountUpdateMessage message;
    message.googlePlaceId = googlePlaceId;
    message.itemDesignId = item.itemDesignId;
    message.updatedCount = item.quantity;
    call.Announce(PusherHelper::PlayableLocationChannelName(googlePlaceId),
                  MessageType::ConvenienceStoreItemCountUpdate, message);
}

void Buy(Player& player, const BuyItemFromMapStoreRequest& request, BuyItemFromMapStoreResponse& answer) {
    const OpenStore store = Visit(player, request.s2CellId, request.googlePlaceId);
    const auto item = Required(
        FindFirst(store.offer->sellingItems, [&](const auto& one) { return one.itemDesignId == request.itemDesignId; }),
        "This store does not sell that today.");
    Require(request.count > 0, "The request was not understood.");
    Require(request.count <= item->quantity, "Sold Out");
    RequireSellable(player, *item->ItemDesign(player), request.count);
    for (const auto& [id, price] :
         Consolidate(CostRewardStringHelper::ExtractFromString(player, item->costString)->allItems))
        player.Pay(id, price * request.count);  // a stock is small
    player.GiveItem(item->itemDesignId, request.count);
    player.Did(ObjectiveFlag::BuyItem, request.count);
    store.sales->soldCounts.Edit()[item->itemDesignId.str()] += request.count;
    player.call.store.Put(*store.sales);
    item->quantity -= request.count;
    answer.storeItem = item;
    TellStock(player.call, request.googlePlaceId, *item);
}

// The interest that is due comes first, or what is paid in would earn some for the time before.
void MoveSavings(Player& player, const BankOperationRequest& request, BankOperationResponse&) {
    const atlas::Venue venue = VenueInReach(player, request.s2CellId, request.googlePlaceId);
    Require(PlayableTypeOf(venue) == PlayableType::ATM, "This is no cash point.");
    Require(std::min(request.deposit, request.withdraw) == 0 && std::max(request.deposit, request.withdraw) > 0,
            "The request was not understood.");
    CollectInterest(player);
    const bool isDeposit = request.deposit > 0;
    const int64_t amount = std::max(request.deposit, request.withdraw);
    player.Change(isDeposit ? "cash" : "savings", -amount);
    player.Change(isDeposit ? "savings" : "cash", amount);
    CountVisit(player, venue);
}

}  // namespace

atlas::Venue VenueInReach(const Player& player, uint64_t s2CellId, const Text& googlePlaceId) {
    const char* refusal = "You are too far away from this store.";
    Require(player.IsNear(s2CellId), refusal);
    const auto venues = VenuesAround(player);
    const auto venue = std::ranges::find(venues, googlePlaceId.str(), &atlas::Venue::id);
    Require(venue != venues.end(), refusal);
    return *venue;
}

List<ZVStoreItem> NearestOffer(const Player& player) {
    Ref<const atlas::Venue> nearest;
    int32_t least = std::numeric_limits<int32_t>::max();
    for (const atlas::Venue& venue : VenuesAround(player)) {
        const auto [lat, lng] = venue.position;
        const int32_t metres = PlaceHelper::DistanceInMeterBetween(*player.saved->location, {lat, lng});
        if (PlayableTypeOf(venue) != PlayableType::GROCERY_STORE || metres >= least ||
            !player.IsNear(PlaceHelper::ToRegionId(lat, lng)))
            continue;
        least = metres;
        nearest = std::make_shared<atlas::Venue>(venue);
    }
    return nearest ? Open(player, *nearest).offer->sellingItems : List<ZVStoreItem>(Empty);
}

void AddStoreOperations(Operations& operations) {
    operations.Add(api::queryStoreDetail, QueryStore);
    operations.Add(api::buyItemFromMapStore, Buy);
    operations.Add(api::bankOperation, MoveSavings);
}

}  // namespace server
