// Stacks of items, the player's market listings and the inbox.
#pragma once

#include "base/numbers.h"
#include "base/record.h"
#include "model/interfaces.h"

namespace game {

struct ZVMarketPlaceItem;
struct ZVUserItem;

// The first stack of the design; null when there is none.
Ref<ZVUserItem> FindByItemDesignId(const Dict<ZVUserItem>& items, std::string_view itemDesignId);
Ref<ZVUserItem> FindByUserItemId(const Dict<ZVUserItem>& items, std::string_view userItemId);

// Items of one design in one owner's hands. Currencies are stacks like all others.
struct ZVUserItem : IAttribute, IRarity, IItem, Record {
    FIELDS(ZVUserItem, Record,
        (Text,    userItemId)
        (Text,    itemDesignId)
        (int64_t, storedCount, JsonName("count"))  // as the server last sent it
    )

    int64_t reserved = 0;  // promised to requests that are still under way; see ZVUser::ReserveClientResource

    std::string_view ModelId() const override { return userItemId; }

    // What the player can still spend.
    int64_t count() const { return WrapSubtract(storedCount, reserved); }
    int64_t Quantity() const override { return count(); }

    // Null when unknown; attributes and rarity are then 0.
    Ref<const ZVItemDesign> ItemDesign(const RuleContext& context) const override;
    int32_t Comfort(const RuleContext& context) const override;
    int32_t Commerce(const RuleContext& context) const override;
    int32_t Entertainment(const RuleContext& context) const override;
    int32_t Food(const RuleContext& context) const override;
    int32_t Industry(const RuleContext& context) const override;
    int32_t Luxury(const RuleContext& context) const override;
    int32_t Technology(const RuleContext& context) const override;
    RarityType GetRarityType(const RuleContext& context) const override;

    // Whether the player holds this very stack.
    bool IsOwnItem(const RuleContext& context) const;
    // A currency.
    bool IsSpecialItem() const;

    // Has screens refresh that show the stack, though its fields are the same.
    void Update() { ++ModelVersion; }

    // The visible count travels.
    Ref<Record> AsSent() const override;
};

struct ZVUserInventory : Record {
    FIELDS(ZVUserInventory, Record,
        (Text,             userIdAdditionalDataType)
        (Dict<ZVUserItem>, userItems, Empty)  // by userItemId
    )
    std::string_view ModelId() const override { return userIdAdditionalDataType; }

    Ref<ZVUserItem> FindByUserItemId(std::string_view id) const { return game::FindByUserItemId(userItems, id); }
    Ref<ZVUserItem> FindByItemDesignId(std::string_view id) const { return game::FindByItemDesignId(userItems, id); }
};

struct ZVUserItemsOnSale : Record {
    FIELDS(ZVUserItemsOnSale, Record,
        (Text,                    userIdAdditionalDataType)
        (List<ZVMarketPlaceItem>, marketPlaceItems, Empty)
    )
    std::string_view ModelId() const override { return userIdAdditionalDataType; }

    // Copies the values into a listing of the same sale; otherwise keeps the given one.
    void AddMarketPlaceItem(const Ref<ZVMarketPlaceItem>& item);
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
        (Text,             argument)           // LevelUp: the new level; of the market: the offer's id
        (InBoxMessageType, inBoxMessageType)
        (Date,             createDate)
        (Date,             expiredDate)
    )
    std::string_view ModelId() const override { return inBoxMessageId; }
};

// Items about to move between inventory and room.
struct MovingItemWithCount : Record {
    FIELDS(MovingItemWithCount, Record,
        (Text,    userItemId)
        (int32_t, count)
    )
    Ref<const ZVItemDesign> itemDesign;  // filled in when first needed
};

}  // namespace game
