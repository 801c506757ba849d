// Stacks of items, the player's market listings and the inbox.
#pragma once

#include "base/record.h"
#include "model/interfaces.h"

namespace game {

struct ZVMarketPlaceItem;

/// Items of one design in one owner's hands. Currencies are stacks like all others.
struct ZVUserItem : Record {
    FIELDS(ZVUserItem, Record,
        (Text,    userItemId)
        (Text,    itemDesignId)
        (int64_t, storedCount, JsonName("count"))  // as the server last sent it
    )

    int64_t reserved = 0;  // promised to requests that are still under way; see ZVUser::ReserveClientResource

    std::string_view ModelId() const override { return userItemId; }

    /// What the player can still spend.
    int64_t count() const { return storedCount - reserved; }
    int64_t Quantity() const { return count(); }

    /// The visible count travels.
    Ref<Record> AsSent() const override;
};

struct ZVUserInventory : Record {
    FIELDS(ZVUserInventory, Record,
        (Text,             userIdAdditionalDataType)
        (Dict<ZVUserItem>, userItems, Empty)  // by userItemId
    )
    std::string_view ModelId() const override { return userIdAdditionalDataType; }
};

struct ZVUserItemsOnSale : Record {
    FIELDS(ZVUserItemsOnSale, Record,
        (Text,                    userIdAdditionalDataType)
        (List<ZVMarketPlaceItem>, marketPlaceItems, Empty)
    )
    std::string_view ModelId() const override { return userIdAdditionalDataType; }
};

struct ZVUserInBoxMessage : Record {
    FIELDS(ZVUserInBoxMessage, Record,
        (Text,             inBoxMessageId)
        (Text,             userId)
        (Text,             title)
        (Text,             content)
        (Text,             rewardString)       // empty: no reward attached
        (bool,             isRewardCollected)
        (bool,             isRead)
        (Text,             argument)           // LevelUp: the new level
        (InBoxMessageType, inBoxMessageType)
        (Date,             createDate)
        (Date,             expiredDate)
    )
    std::string_view ModelId() const override { return inBoxMessageId; }
};

/// Items about to move between inventory and room.
struct MovingItemWithCount : Record {
    FIELDS(MovingItemWithCount, Record,
        (Text,    userItemId)
        (int32_t, count)
    )
    Ref<const ZVItemDesign> itemDesign;  // filled in when first needed
};

}  // namespace game
