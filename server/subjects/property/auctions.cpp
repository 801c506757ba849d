// Auctions of rooms. What is bid is taken from the purse at once, and comes back when somebody bids more.
#include "api/property/property_auction_service.h"
#include "base/translate.h"
#include "design/config/player_defaults.h"
#include "design/formulas/formulas.h"
#include "design/names/storage_names.h"
#include "design/tables/building_design.h"
#include "model/division/division.h"
#include "model/map/delivery_truck.h"
#include "model/user/reservations.h"
#include "server/city/people.h"
#include "server/secrets.h"
#include "server/trade.h"

namespace server {
namespace {

using namespace std::chrono;

constexpr int64_t kBidStep = 10'000;     // in any currency
constexpr int32_t kLongestAuction = 24;  // hours
constexpr hours kRemembered{24};

Text CurrencyOf(const ZVPropertyAuction& lot) { return CostRewardItem(lot.currencyType, 1).itemDesignId; }

Text DesignName(const Player& player, const ZVPropertyAuction& lot) {
    const auto design = player.GetDesigns().buildings.FindById(lot.divisionBuildingDesignId);
    return design ? design->buildingDesignName : "room";
}

// With the latest bids only, the last one first.
void Tell(Player& player, const Ref<ZVPropertyAuction>& lot) {
    constexpr size_t kBidsTold = 50;
    AuctionUpdateMessage message;
    message.propertyAuction = Clone(*lot);
    auto& bids = message.propertyAuction->auctionHistory.Edit();
    std::ranges::reverse(bids);
    if (bids.size() > kBidsTold) bids.resize(kBidsTold);
    player.call.Announce(PusherHelper::AuctionChannelName(lot->propertyAuctionId), MessageType::AuctionUpdate, message);
}

// A hold of nothing ends the one before.
void Hold(Player& bidder, const ZVPropertyAuction& lot, int64_t amount) {
    auto hold = std::make_shared<ZVReservedResource>();
    hold->amount = amount;
    hold->currencyType = lot.currencyType;
    hold->propertyAuctionId = lot.propertyAuctionId;
    hold->expiredDate = lot.expiredDate;
    bidder.user.UpdateReservedResources({hold});
    bidder.changes->impactedReservedResource.Edit().push_back(Clone(*hold));
}

void ReturnBid(Player& player, const ZVPropertyAuction& lot) {
    if (lot.currentWinnerUserId.empty()) return;
    player.Reach(lot.currentWinnerUserId, [&](Player& bidder) {
        bidder.Change(CurrencyOf(lot), lot.currentBidPrice);
        Hold(bidder, lot, 0);
    });
}

void AddBid(ZVPropertyAuction& lot, const Text& userId, const Text& userName, int64_t price, UtcTime date) {
    auto bid = std::make_shared<ZVAuctionHistory>();
    bid->userId = lot.currentWinnerUserId = userId;
    bid->userName = lot.currentWinnerUserName = userName;
    bid->price = lot.currentBidPrice = price;
    bid->auctionDate = date;
    lot.auctionHistory.Edit().push_back(bid);
}

// What the seller gets of the highest bid, before tax. The duty goes to the city: a second account of the buyer's could
// give it back.
int64_t BidBeforeDuty(const Auction& auction) { return auction.lot->currentBidPrice - auction.winnersDuty; }

// ---- The end

// A room that no player wants goes to a resident, as long as its owner gets no more than the base price: for more,
// players would buy rooms only to sell them.
void LetResidentsBid(const Player& player, ZVPropertyAuction& lot, const ZVDivision& room) {
    if (!lot.currentWinnerUserId.empty() || FindResident(lot.sellerUserId)) return;
    if (lot.currencyType != CurrencyType::Cash ||
        Formulas::AuctionIncomeAfterTax(lot.basePrice) > BasePriceOf(player, room))
        return;
    const UtcTime date = lot.expiredDate.Time();
    const Resident& buyer = SomeResident(date.time_since_epoch().count());
    AddBid(lot, buyer.userId, buyer.userName, lot.basePrice, date);
}

// What nothing else tells the seller: where the room has gone, or that it is back.
void RecordSale(Player& seller, const ZVPropertyAuction& lot, int64_t duty, int64_t income) {
    const bool isInGems = lot.currencyType == CurrencyType::Gem;  // always many: a bid has a least amount
    const char* price = isInGems ? "{0} has won your {1} for {2:n0} gems." : "{0} has won your {1} for {2:n0} cash.";
    WriteJournalLine(seller, lot.propertyAuctionId, "Sold",
                     base::Fill(price, lot.currentWinnerUserName, DesignName(seller, lot), lot.currentBidPrice) +
                         (duty > 0 ? base::Fill(" {0:n0} of it was the buyer's stamp duty.", duty) : "") +
                         base::Fill(" After tax you got {0:n0}.", income));
}

void RecordReturn(Player& seller, const ZVPropertyAuction& lot, const ZVDivision& room) {
    WriteJournalLine(seller, lot.propertyAuctionId, "Not sold",
                     base::Fill("Nobody has bid for your {0} ({1}), so it is yours again.", DesignName(seller, lot),
                                room.ShortCutAddress()));
}

void HandOver(Player& player, const Auction& auction, const Ref<ZVDivision>& room) {
    const ZVPropertyAuction& lot = *auction.lot;
    if (FindResident(lot.currentWinnerUserId)) HandToSystem(player, room);
    else
        player.Reach(lot.currentWinnerUserId, [&](Player& winner) {
            Hold(winner, lot, 0);
            TakeOver(winner, winner.FindPlace(room->googlePlaceId), room);
            if (lot.currencyType == CurrencyType::Cash) RecordPurchase(winner, *room, lot.currentBidPrice);
            DivisionUpdateMessage message;  // to wherever the winner is
            message.division = room;
            player.call.Announce(PusherHelper::PrivateUserChannelName(winner.user.userId), MessageType::DivisionUpdated,
                                 message);
        });
    if (FindResident(lot.sellerUserId)) return;
    player.Reach(lot.sellerUserId, [&](Player& seller) {
        const int64_t income = Formulas::AuctionIncomeAfterTax(BidBeforeDuty(auction));
        seller.GiveItem(CurrencyOf(lot), income);
        RecordSale(seller, lot, auction.winnersDuty, income);
        HasSold(seller, *room);
    });
}

void Return(Player& player, const ZVPropertyAuction& lot, const Ref<ZVDivision>& room) {
    player.call.places.Put(room);
    player.Reach(lot.sellerUserId, [&](Player& seller) { RecordReturn(seller, lot, *room); });
}

void Close(Player& player, Auction& auction) {
    ZVPropertyAuction& lot = *auction.lot;
    player.call.places.RoomsIn(auction.googlePlaceId);  // so that a resident's can be found
    const auto room = player.FindDivision(lot.divisionId);
    auction.isClosed = true;
    auction.nextDate = player.UtcNow() + kRemembered;
    if (room) {
        room->propertyAuctionId = "";
        room->propertyAuctionExpiredDate = Date("");
        LetResidentsBid(player, lot, *room);
        if (!lot.currentWinnerUserId.empty()) HandOver(player, auction, room);
        else if (!FindResident(lot.sellerUserId)) Return(player, lot, room);
    } else {  // a newer map does not have the building any more
        ReturnBid(player, lot);
        lot.currentWinnerUserId = lot.currentWinnerUserName = "";
    }
    auction.winnerUserId = lot.currentWinnerUserId;
    player.call.store.Put(auction);
    Tell(player, auction.lot);
}

// The seller's game asks as soon as its clock says so.
void EndAuction(Player& player, const PropertyAuctionExpiredRequest& request, PropertyAuctionExpiredResponse& answer) {
    SettleDue(player);
    const auto auction = player.call.store.Find<Auction>(request.propertyAuctionId);
    if (!auction) return;  // long ago
    Require(auction->lot->expiredDate.Time() <= player.UtcNow() + kClockTolerance, "This auction is still running.");
    if (!auction->isClosed) Close(player, *auction);
    answer.updatedDivision = player.FindDivision(auction->lot->divisionId);
}

// ---- Selling and bidding

// The stamp duty for the rooms that the bidder has, in the currency of the auction: winning a room must not go round
// it.
int64_t DutyOf(const Player& bidder, const Auction& auction) {
    bidder.call.places.RoomsIn(auction.googlePlaceId);  // so that a resident's can be found
    const auto room = bidder.FindDivision(auction.lot->divisionId);
    if (!room) return 0;
    int64_t distanceDuty = 0, stampDuty = 0;
    room->PriceForUser(bidder, distanceDuty, stampDuty);
    return auction.lot->currencyType == CurrencyType::Gem ? Formulas::NeedGemForCash(bidder, stampDuty) : stampDuty;
}

// No bid may bring the seller less than the one before. A sum that does not fit wraps below the price, which nobody can
// pay then.
int64_t LeastPrice(const Player& bidder, const Auction& auction) {
    return std::max(auction.lot->currentBidPrice, WrapAdd(BidBeforeDuty(auction), DutyOf(bidder, auction)));
}

// As the player finds it in the list: the game lets nobody bid less than a step above that.
Ref<ZVPropertyAuction> AsOfferedTo(const Player& player, const Auction& auction) {
    ZVPropertyAuction& lot = *auction.lot;
    const bool isOpen = !auction.isClosed && lot.expiredDate.Time() > player.UtcNow();
    if (isOpen && auction.sellerUserId != player.user.userId && auction.winnerUserId != player.user.userId)
        lot.currentBidPrice = LeastPrice(player, auction);
    return auction.lot;
}

void PutOnAuction(Player& player, const PutPropertyOnAuctionRequest& request, PutPropertyOnAuctionResponse& answer) {
    SettleDue(player);
    RequireVerified(player);
    const auto running = player.FindDivision(request.divisionId);
    if (running && running->IsOwnedByUser(player) && running->IsInAuction()) {
        answer.updatedDivision = running;
        answer.propertyAuction = player.call.store.Find<Auction>(running->propertyAuctionId)->lot;
        return player.Show("cash");
    }
    const auto room = answer.updatedDivision = player.OwnRoom(request.divisionId);
    Require(request.currencyType == CurrencyType::Cash || request.currencyType == CurrencyType::Gem,
            "Auctions take only cash and gems.");
    Require(request.basePrice >= 1 && request.basePrice <= ZVMarketPlaceItem::maxPriceAllowed,
            "Nobody can pay this price.");
    Require(request.expiredInHours >= 1 && request.expiredInHours <= kLongestAuction, "No auction lasts for so long.");
    Require(room->GetDivisionDeliveryTrucks(player).empty(), "A delivery is still on its way to this property.");
    RequireEmpty(player, *room, request.forceEvictTenant);
    HandOverGift(player, *room);

    auto lot = std::make_shared<ZVPropertyAuction>();
    lot->propertyAuctionId = NewSecret();
    lot->sellerUserId = player.user.userId;
    lot->sellerUserName = player.OwnerName();
    lot->auctionTitle = request.auctionTitle;
    lot->currencyType = request.currencyType;
    lot->basePrice = request.basePrice;
    lot->expiredDate = player.UtcNow() + hours(request.expiredInHours);
    OfferRoom(player, lot, *room, player.user.country);
    room->propertyAuctionId = lot->propertyAuctionId;
    room->propertyAuctionExpiredDate = lot->expiredDate;
    player.call.places.Put(room);
    player.RoomsChanged();
    answer.propertyAuction = lot;
}

void RequireBidder(const Player& player, const Auction& auction, int64_t price) {
    const ZVPropertyAuction& lot = *auction.lot;
    Require(!auction.isClosed, "This auction is over.");
    Require(auction.sellerUserId != player.user.userId, "This is your own property.");
    Require(auction.winnerUserId != player.user.userId, "You've got the top bid currently!");
    Require(price >= kBidStep && price - kBidStep >= lot.currentBidPrice, "Somebody has bid as much already.");
    Require(price - kBidStep >= LeastPrice(player, auction), "With the duty for your properties, this one costs more.");
    Require(player.user.MayBidFor(player, lot), "You cannot bid for more properties at once.");
    Require(player.HasCapacityForRoom(), "Reached Building Capacity");
}

void Bid(Player& player, const BidForPropertyAuctionRequest& request, BidForPropertyAuctionResponse& answer) {
    SettleDue(player);
    RequireVerified(player);
    const auto auction = Required(player.call.store.Find<Auction>(request.propertyAuctionId), "This auction is over.");
    const auto lot = answer.propertyAuction = auction->lot;
    if (auction->winnerUserId == player.user.userId && lot->currentBidPrice == request.price)
        return player.Show(CurrencyOf(*lot));
    RequireBidder(player, *auction, request.price);
    const int64_t duty = DutyOf(player, *auction);  // before the bid itself counts as a room
    player.Change(CurrencyOf(*lot), -request.price);
    Hold(player, *lot, request.price);
    ReturnBid(player, *lot);
    AddBid(*lot, player.user.userId, player.OwnerName(), request.price, player.UtcNow());
    auction->winnerUserId = player.user.userId;
    auction->winnersDuty = duty;
    player.call.store.Put(*auction);
    Tell(player, lot);
}

// ---- Looking for one

bool IsWanted(const SearchAuctionRequest& request, const ZVPropertyAuction& lot) {
    return (request.City.empty() || (lot.placeAddress && lot.placeAddress->city == request.City)) &&
           lot.area >= request.MinArea && (request.MaxArea == 0 || lot.area <= request.MaxArea) &&
           (request.BuildingDesignId.empty() || request.BuildingDesignId == lot.divisionBuildingDesignId);
}

void Search(Player& player, const SearchAuctionRequest& request, SearchAuctionResponse& answer) {
    SettleDue(player);
    const std::string from = (request.Country.empty() ? player.user.country : request.Country).str() + ' ';
    std::string below =  // ':' comes behind all digits, and before the second word of a longer name
        from + (request.LastQueryMinExpiredDate.empty() ? std::string(":")
                                                        : Date(request.LastQueryMinExpiredDate.Time()).str());
    auto& page = answer.propertyAuctions.Edit();
    for (;;) {
        const auto found = player.call.store.FindBelow<Auction>("countryUntil", below, from, request.FetchCount);
        for (const auto& auction : found)
            if (std::ssize(page) < request.FetchCount && IsWanted(request, *auction->lot))
                page.push_back(AsOfferedTo(player, *auction));
        if (std::ssize(found) < request.FetchCount || std::ssize(page) == request.FetchCount) return;
        below = found.back()->countryUntil.str();
    }
}

List<ZVPropertyAuction> Running(const Player& player, std::string_view role) {
    List<ZVPropertyAuction> lots = Empty;
    for (const auto& auction : player.call.store.FindAll<Auction>(role, player.user.userId))
        if (!auction->isClosed) lots.Edit().push_back(auction->lot);
    return lots;
}

}  // namespace

void OfferRoom(Player& player, const Ref<ZVPropertyAuction>& lot, const ZVDivision& room, const Text& country) {
    Store& store = player.call.store;
    const auto place = [&] { return country.str() + ' ' + lot->expiredDate.str(); };
    while (!store.FindAll<Auction>("countryUntil", place()).empty())
        lot->expiredDate = lot->expiredDate.Time() + milliseconds(1);
    lot->currentBidPrice = lot->basePrice;
    lot->divisionId = room.divisionId;
    lot->divisionBuildingDesignId = room.buildingDesignId;
    lot->divisionSubLevel = room.divisionSubLevel;
    lot->area = room.DivisionArea(player);
    lot->roomCard = room.roomCard;
    lot->placeAddress = room.address;
    lot->placeName = room.placeName;

    Auction auction;
    auction.propertyAuctionId = lot->propertyAuctionId;
    auction.lot = lot;
    auction.googlePlaceId = room.googlePlaceId;
    auction.sellerUserId = lot->sellerUserId;
    auction.countryUntil = place();
    auction.nextDate = lot->expiredDate;
    store.Put(auction);
}

std::optional<DueEvent> NextAuctionEnd(Player& player) {
    const auto auction = player.call.store.FindLeast<Auction>("nextDate");
    if (!auction) return std::nullopt;
    return DueEvent{auction->nextDate.Time(), [&player, auction] {
                        auction->isClosed ? player.call.store.Remove(*auction) : Close(player, *auction);
                    }};
}

List<ZVPropertyAuction> RoomsOnAuction(const Player& player) { return Running(player, "sellerUserId"); }
List<ZVPropertyAuction> LeadingBids(const Player& player) { return Running(player, "winnerUserId"); }

void AddAuctionOperations(Operations& operations) {
    operations.Add(api::putPropertyOnAuction, PutOnAuction);
    operations.Add(api::bidForPropertyAuction, Bid);
    operations.Add(api::propertyAuctionExpired, EndAuction);
    operations.Add(api::searchAuction, Search);
}

}  // namespace server
