// Points of interest on the map, and what the shops on them sell.
#pragma once

#include "model/interfaces.h"
#include "model/map/location.h"

namespace game {

struct CostRewardObject;
struct ZVCosmeticDesign;

struct ZVPlayableLocation : Record {
    FIELDS(ZVPlayableLocation, Record,
        (Text,               linkedToPlaceId, JsonOnly)  // heads the group of this one; found by the client
        (Text,               googlePlaceId)
        (uint64_t,           s2CellId)
        (Text,               displayName)
        (Ref<ZVLocation>,    centerPoint)
        (List<PlayableType>, types, Empty)
        (Text,               address)
        (int32_t,            maxHeight)
        (int32_t,            maxWidth)
    )

    std::string_view ModelId() const override { return googlePlaceId; }
    std::string PhotoUrl(std::string_view assetUrl) const;

    // Groups the shops and the grocery stores of each cell, so that no cell is overcrowded. Those that belong to a
    // group already are left as they are.
    static void ArrangePlaybleLinks(const List<ZVPlayableLocation>& newLocations);
};

// The playable locations of one map cell. Only the server keeps it.
struct ZVPlayableS2Cell : Record {
    FIELDS(ZVPlayableS2Cell, Record,
        (uint64_t,                 s2CellId)
        (Dict<ZVPlayableLocation>, playableLocations, Empty)
        (int32_t,                  ttl)
    )
};

struct ZVStoreItem : IItem, Record {
    FIELDS(ZVStoreItem, Record,
        (Text,    itemDesignId)
        (Text,    costString)  // of one item
        (int32_t, quantity)
    )

    std::string_view ModelId() const override { return itemDesignId; }
    Ref<const ZVItemDesign> ItemDesign(const RuleContext& context) const override;
    int64_t Quantity() const override { return quantity; }
    void UpdateQuantity(int32_t count);
};

struct ZVStoreCosmetic : Record {
    FIELDS(ZVStoreCosmetic, Record,
        (Text, cosmeticDesignId)
        (Text, costString)
    )

    Ref<const ZVCosmeticDesign> zvCosmeticDesign(const RuleContext& context) const;
    Ref<CostRewardObject> Cost(const RuleContext& context) const;
};

struct ZVPlayableStore : Record {
    FIELDS(ZVPlayableStore, Record,
        (List<ZVStoreItem>,     sellingItems, Empty)
        (Date,                  expiredDate)
        (List<ZVStoreCosmetic>, sellingCosmeticDesigns, Empty)
        (Ref<ZVLocation>,       location)
    )

    // In the order of their ids. Cosmetics without a design are left out.

    // Those for the player's gender.
    std::vector<Ref<ZVStoreCosmetic>> FindStoreCosmeticsByType(const RuleContext& context,
                                                               CosmeticType cosmeticType) const;
    std::vector<Ref<ZVStoreCosmetic>> FindStoreCosmeticsBySubType(const RuleContext& context, CosmeticType cosmeticType,
                                                                  SubCosmeticType subCosmeticType) const;
};

}  // namespace game
