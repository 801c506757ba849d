// The residents' trade, so that one player alone finds something to buy, somebody to buy it, and rooms to bid for.
#include "design/formulas/formulas.h"
#include "design/tables/building_design.h"
#include "server/city/people.h"
#include "server/city/residents.h"
#include "server/trade.h"

namespace server {
namespace {

using namespace std::chrono;

constexpr hours kOffered{24};
constexpr int kGoodsOnSale = 30, kRoomsOnSale = 8;  // at any time
constexpr int kMostPieces = 4;

// Offers come in equal steps, the same ones however late they are settled. Of those that were missed, the ones that
// have ended by now are left out.
struct Offers {
    Text town;
    int count;  // in the time that each lasts

    milliseconds Step() const { return milliseconds(kOffered) / count; }
    UtcTime DateOf(int64_t number) const { return UtcTime(number * Step()); }
    DueEvent Next(Player& player, const std::function<void(int64_t number, UtcTime date)>& make) const {
        const int64_t newest = player.UtcNow().time_since_epoch() / Step();
        const auto made = player.call.store.Find<ResidentOffers>(town);
        const int64_t next = std::max(made ? made->lastOffer + 1 : 0, newest - count + 1);
        return {DateOf(next), [&player, make, next, newest, self = *this] {
                    ResidentOffers offers;
                    offers.town = self.town;
                    offers.lastOffer = newest;
                    player.call.store.Put(offers);
                    for (int64_t number = next; number <= newest; ++number) make(number, self.DateOf(number));
                }};
    }
};

void OfferSomething(Player& player, int64_t number, UtcTime date) {
    const auto tradable = player.GetDesigns().items.FindAll([](const ZVItemDesign& item) { return item.IsTradable(); });
    SeededRandom random(static_cast<int32_t>(number));
    const Resident& seller = SomeResident(number);
    const ZVItemDesign& item = *tradable[random.Next(static_cast<int32_t>(tradable.size()))];
    auto goods = std::make_shared<ZVMarketPlaceItem>();
    goods->marketSaleId = "resident-sale-" + std::to_string(number);
    goods->itemDesignId = item.itemDesignId;
    goods->sellerUserId = seller.userId;
    goods->sellerUsername = seller.userName;
    goods->currencyType = CurrencyType::Cash;
    goods->quantity = item.rarityType <= RarityType::Elite ? random.Next(1, kMostPieces + 1) : 1;
    goods->price = int64_t(item.storeCashPrice) * goods->quantity * random.Next(110, 151) / 100;
    goods->listedDate = date;
    goods->expiredTime = date + kOffered;
    OfferGoods(player, goods);
}

bool CanBeOffered(const Player& player, const ZVDivision& room) {
    return FindResident(room.ownerId) && room.BuildingDesign(player) &&
           !player.call.store.Find<Auction>("auction-" + room.divisionId.str());
}

// One of a few buildings around the player that stands on the map.
Ref<ZVDivision> FindRoomToOffer(Player& player, SeededRandom& random) {
    constexpr size_t kAround = 60;
    const auto near = player.call.residents.PlaceIdsAround(*player.saved->location);
    const auto count = static_cast<int32_t>(std::min(near.size(), kAround));
    if (count == 0) return nullptr;
    const int32_t first = random.Next(count);
    for (int32_t i = 0; i < count; ++i)
        for (const auto& room : player.call.places.RoomsIn(near[(first + i) % count]))
            if (CanBeOffered(player, *room)) return room;
    return nullptr;
}

// As much as it takes to buy such a room and build it.
int64_t WorthOf(const Player& player, const ZVDivision& room) {
    int64_t worth = BasePriceOf(player, room);
    for (auto design = room.BuildingDesign(player); design; design = design->DowngradeDesign(player))
        worth += int64_t(design->UpgradeCostObjectForDivision(player, room)->Value(player));
    return worth;
}

void OfferSomeRoom(Player& player, int64_t number, UtcTime date) {
    SeededRandom random(static_cast<int32_t>(number));
    const auto room = FindRoomToOffer(player, random);
    if (!room) return;
    auto lot = std::make_shared<ZVPropertyAuction>();
    lot->propertyAuctionId = "auction-" + room->divisionId.str();
    lot->sellerUserId = room->ownerId;
    lot->sellerUserName = room->ownerName;
    lot->currencyType = CurrencyType::Cash;
    lot->basePrice = WorthOf(player, *room);
    lot->expiredDate = date + kOffered;
    OfferRoom(player, lot, *room, player.user.country);
}

}  // namespace

bool IsWorthItToResidents(const Player& player, const ZVMarketPlaceItem& goods) {
    const auto design = goods.ItemDesign(player);
    if (!design || design->itemPriceHistories.empty() || goods.currencyType != CurrencyType::Cash) return false;
    return goods.price <= int64_t(design->itemPriceHistories.Get().back()->cashPrice) * goods.quantity;
}

const Resident& SomeResident(int64_t number) {
    return AllResidents()[static_cast<size_t>(
        SeededRandom(static_cast<int32_t>(number)).Next(int32_t(AllResidents().size())))];
}

std::optional<DueEvent> NextResidentGoods(Player& player) {
    return Offers{"everywhere", kGoodsOnSale}.Next(
        player, [&player](int64_t number, UtcTime date) { OfferSomething(player, number, date); });
}

std::optional<DueEvent> NextResidentRoom(Player& player) {
    if (!player.saved->location) return std::nullopt;
    return Offers{player.user.country.str() + ' ' + player.user.city.str(), kRoomsOnSale}.Next(
        player, [&player](int64_t number, UtcTime date) { OfferSomeRoom(player, number, date); });
}

}  // namespace server
