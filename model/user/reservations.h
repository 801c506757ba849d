// What is held back of the player's money and items: by the server for bids, by the client for requests under way.
#pragma once

#include "base/record.h"
#include "model/enums.h"

namespace game {

// The server's hold for one bid.
struct ZVReservedResource : Record {
    FIELDS(ZVReservedResource, Record,
        (int64_t,      amount)
        (CurrencyType, currencyType)
        (Text,         propertyAuctionId)
        (int64_t,      stampDuty)
        (Date,         expiredDate)
    )
};

struct ZVReservedCash : Record {
    FIELDS(ZVReservedCash, Record,
        (int64_t, cash)
        (Date,    expiredDate)
    )
};

struct ZVReservedGem : Record {
    FIELDS(ZVReservedGem, Record,
        (int64_t, gem)
        (Date,    expiredDate)
    )
};

// What one request is about to spend. Stacks show as if it were paid already. Lives in memory only.
struct ClientReservedResources {
    struct ClientReservedResourceElement {
        Text UserItemId;
        int64_t Value = 0;  // below zero adds to the visible count
    };

    std::string Key;
    ReleaseMode CurrentReleaseMode = ReleaseMode::None;
    std::vector<ClientReservedResourceElement> ClientReservedResourceElements;  // at most one for each stack
};

}  // namespace game
