// What market, auctions and the residents' trade need of each other.
#pragma once

#include "design/tables/item_design.h"
#include "model/others/market.h"
#include "server/subjects.h"

namespace server {

// Nobody may sell or bid without an account that can be found again.
void RequireVerified(const Player& player);

// ---- market.cpp

// Puts goods on the market. No two listings end at the same moment, since pages go by that.
Ref<ZVMarketPlaceItem> OfferGoods(Player& player, const Ref<ZVMarketPlaceItem>& goods);

// ---- auctions.cpp

// The same for a room. Its place is needed to find it again.
void OfferRoom(Player& player, const Ref<ZVPropertyAuction>& lot, const ZVDivision& room, const Text& country);

// ---- resident_trade.cpp

// Whether a resident will buy what a player offers.
bool IsWorthItToResidents(const Player& player, const ZVMarketPlaceItem& goods);
// Somebody who buys or sells, the same for the same number.
const Resident& SomeResident(int64_t number);

}  // namespace server
