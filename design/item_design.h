// Kinds of items: currencies, furniture, vehicles, gift boxes, things to use and things to trade.
#pragma once

#include "design/design_table.h"
#include "model/enums.h"

namespace game {

struct ZVItemPriceHistory;

struct ZVItemDesign : DesignRow {
    FIELDS(ZVItemDesign, DesignRow,
        (Text,                     itemDesignId)
        (Text,                     itemName)
        (Text,                     itemShortName)
        (Text,                     description)
        (int32_t,                  storeCashPrice)  // also what the item is worth
        (int32_t,                  storeGemPrice)
        (int32_t,                  itemSpace)       // of one piece, in the inventory and in a room
        (RarityType,               rarityType)
        (double,                   rentalFeeIncreasePercentage)
        (int32_t,                  luxury)
        (int32_t,                  comfort)
        (int32_t,                  technology)
        (int32_t,                  food)
        (int32_t,                  industry)
        (int32_t,                  entertainment)
        (int32_t,                  commerce)
        (int32_t,                  stackCapacity)
        (Text,                     combineFormula)  // ingredients as a cost string; absent: cannot be combined
        (Text,                     modelAssetDesignId)
        (Text,                     iconAssetDesignId)
        (Dict<Text>,               iconAssetDesignIdVariationsStringKey, Empty)  // by the smallest count shown so
        (Text,                     additionalObjectJson)
        (int32_t,                  droppingWeight)
        (GetItemEffectType,        getItemEffectType)
        (List<ZVItemPriceHistory>, itemPriceHistories, Empty)
    )
    std::string_view ModelId() const override { return itemDesignId; }
};

}  // namespace game
