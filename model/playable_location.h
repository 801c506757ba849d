// Points of interest on the map, and what the shops on them sell.
#pragma once

#include "model/location.h"

namespace game {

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
};

/// The playable locations of one map cell. Only the server keeps it.
struct ZVPlayableS2Cell : Record {
    FIELDS(ZVPlayableS2Cell, Record,
        (uint64_t,                 s2CellId)
        (Dict<ZVPlayableLocation>, playableLocations, Empty)
        (int32_t,                  ttl)
    )
};

struct ZVStoreItem : Record {
    FIELDS(ZVStoreItem, Record,
        (Text,    itemDesignId)
        (Text,    costString)  // of one item
        (int32_t, quantity)
    )

    std::string_view ModelId() const override { return itemDesignId; }
};

struct ZVStoreCosmetic : Record {
    FIELDS(ZVStoreCosmetic, Record,
        (Text, cosmeticDesignId)
        (Text, costString)
    )
};

struct ZVPlayableStore : Record {
    FIELDS(ZVPlayableStore, Record,
        (List<ZVStoreItem>,     sellingItems, Empty)
        (Date,                  expiredDate)
        (List<ZVStoreCosmetic>, sellingCosmeticDesigns, Empty)
        (Ref<ZVLocation>,       location)
    )
};

}  // namespace game
