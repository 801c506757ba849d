// Trade between players: listings of items, auctions of rooms, and what was paid before.
#pragma once

#include "model/interfaces.h"
#include "model/map/location.h"

namespace game {

// A declaration is enough for the Ref returned below; whoever uses the object's members needs its
// full header.
struct CostRewardItem;

// One offer of a quantity of one item design. As an IItem it can stand wherever an item is
// expected.
struct ZVMarketPlaceItem : IItem, Record {
    FIELDS(ZVMarketPlaceItem, Record,
        (Text,          marketSaleId)
        (int64_t,       price)  // of the whole listing
        (Text,          itemDesignId)
        (Text,          sellerUserId)
        (Text,          sellerUsername)
        (CurrencyType,  currencyType)
        (int32_t,       quantity)
        (Date,          listedDate)
        (Date,          expiredTime)
        (PurchaseState, purchaseState, JsonOnly)  // of a request under way; the client's own
    )

    static constexpr int64_t maxPriceAllowed = 9223372036854775000;
    // What the market keeps of the current player's prices.
    static double TaxRate(const RuleContext& context);

    // The id of the sale, not of the design, so two listings of the same item remain distinct.
    std::string_view ModelId() const override { return marketSaleId; }
    Ref<const ZVItemDesign> ItemDesign(const RuleContext& context) const override;
    // The price covers this whole quantity: 750 for 3 items is 250 each.
    int64_t Quantity() const override { return quantity; }
    // Builds a new object at each call from the currency and the full price, so changing the
    // result does not change the listing.
    Ref<CostRewardItem> PriceCostRewardItem() const;
    // Use this instead of assigning the field, because it also raises ModelVersion, even if the
    // state is the same as before.
    void UpdatePurchaseState(PurchaseState state);
};

// An entry in the auctionHistory of a ZVPropertyAuction. It has no currency of its own, so the
// price means little apart from its auction.
struct ZVAuctionHistory : Record {
    FIELDS(ZVAuctionHistory, Record,
        (Text,    userId)
        (Text,    firebaseToken)
        (Text,    userName)
        (int64_t, price)
        (Date,    auctionDate)
    )
};

// A room under the hammer. It implements IDivision from its own fields, so code that shows rooms
// can show an auction without having the room's record at hand.
struct ZVPropertyAuction : IDivision, Record {
    FIELDS(ZVPropertyAuction, Record,
        (Text,                   propertyAuctionId)
        (Text,                   sellerUserId)
        (Text,                   divisionBuildingDesignId)
        (Text,                   currentWinnerUserId)  // empty: no bid
        (Text,                   sellerFirebaseToken)
        (double,                 area)
        (Text,                   auctionTitle)
        (int64_t,                basePrice)
        (Text,                   sellerUserName)
        (LanguageType,           sellerLanguageType)
        (CurrencyType,           currencyType)
        (Text,                   divisionId)
        (Ref<ZVRoomCard>,        roomCard)
        (Ref<ZVAddress>,         placeAddress)
        (Text,                   placeName)
        (int32_t,                divisionSubLevel)
        (Text,                   currentWinnerUserName)
        (int64_t,                currentBidPrice)
        (List<ZVAuctionHistory>, auctionHistory, Empty)
        (Date,                   expiredDate)
        (int64_t,                expiredDateInHour)
        (int64_t,                expiredDateInSecond)
    )

    std::string_view ModelId() const override { return propertyAuctionId; }
    // "$750" or "750 gems"
    std::string PriceString() const;

    // This and the other views returned here own no text, so they must not outlive the auction or
    // a change to the field.
    std::string_view DivisionBuildingDesignId() const override { return divisionBuildingDesignId; }
    // The context goes unused because the area is stored with the auction.
    double DivisionArea(const RuleContext&) const override { return area; }
    std::string_view DivisionId() const override { return divisionId; }
    // Hands out the auction's own card, not a copy; a change made through it shows in the auction.
    // It is null when no card is set.
    Ref<ZVRoomCard> DivisionRoomCard() const override { return roomCard; }
    // The address is passed as a plain pointer, which is null when the auction has none.
    std::string DivisionReadableAddress(const RuleContext&) const override {
        return ReadableAddress(placeName, placeAddress.get());
    }
    // Shared with the auction in the same way as the room card, and possibly null.
    Ref<ZVAddress> DivisionPlaceAddress() const override { return placeAddress; }
    std::string_view DivisionPlaceName() const override { return placeName; }
    int32_t DivisionSubLevel() const override { return divisionSubLevel; }
};

// What an item design cost on the market at a time.
struct ZVItemPriceHistory : Record {
    // Both prices are 32 bits wide, while a listing's price has 64, so a large price has to be
    // checked before it is stored here.
    FIELDS(ZVItemPriceHistory, Record,
        (Date,    recordDate)
        (int32_t, cashPrice)
        (int32_t, gemPrice)
    )
};

// Only the server keeps it.
struct ZVOneDataSoldData : Record {
    // The average is a whole number, so a total worked back from it is approximate: 3 sold for 100
    // in all cannot be held exactly.
    FIELDS(ZVOneDataSoldData, Record,
        (int32_t, count)
        (int32_t, currentAvgPrice)
    )
};

// The player's journal of a room bought.
struct ZVBuyDivisionAudit : Record {
    // Test finalPrice for -1 before using it in a sum, or an unknown price would quietly take one
    // off.
    FIELDS(ZVBuyDivisionAudit, Record,
        (Text,    divisionId)
        (Text,    googlePlaceId)
        (int64_t, basePrice)
        (int64_t, totalPrice)
        (int64_t, finalPrice)  // -1: unknown
    )
};

}  // namespace game
