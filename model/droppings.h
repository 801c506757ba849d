// What lies on the map to be picked up.
#pragma once

#include "model/location.h"

namespace game {

struct ZVDropping : Record {
    FIELDS(ZVDropping, Record,
        (Text,              droppingId)
        (uint64_t,          regionCellId)  // the S2 cell of level 13 around the drop
        (DroppingType,      droppingType)
        (DroppingScopeType, droppingScopeType)
        (int32_t,           quantity)
        (Text,              additionalObjectJson)  // one of the records below, as the type says
        (Ref<ZVLocation>,   location)
        (Date,              createDate)
        (Date,              expiredDate)
        (bool,              isEssential, JsonOnly)  // within reach from everywhere; the client's own
    )
};

struct DroppingItemInfo : Record {
    FIELDS(DroppingItemInfo, Record,
        (Text,    itemDesignId)
        (int32_t, countPerPickup)
    )
};

struct DroppingSpiritInfo : Record {
    FIELDS(DroppingSpiritInfo, Record,
        (Text, spiritDesignId)
    )
};

struct DroppingMissionInfo : Record {
    FIELDS(DroppingMissionInfo, Record,
        (Text,       npcDesignId)
        (Text,       missionDesignId)
        (Text,       linkedMissionEventDesign)
        (List<Text>, popupSayings)
        (Text,       visitedSaying)
        (bool,       alwaysShow)
        (bool,       isPublisher)  // gives the mission
        (Text,       missionRequirementString)
    )
};

/// Only the server keeps it.
struct ZVRecentPickupHistory : Record {
    FIELDS(ZVRecentPickupHistory, Record,
        (Text, droppintItemId)
        (Date, pickupDate)
    )
};

}  // namespace game
