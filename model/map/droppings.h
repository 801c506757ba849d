// What lies on the map to be picked up.
#pragma once

#include "base/json.h"
#include "model/map/location.h"

namespace game {

class IDroppingFileDesign;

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

    std::string_view ModelId() const override { return droppingId; }

    // The payload, read as the given record. Null when there is none or it cannot be read.
    template <class Payload> Ref<Payload> GetAdditionalObject() const try {
        return FromJson<Payload>(additionalObjectJson);
    } catch (const JsonError&) {
        return nullptr;
    }
    // What the map shows for it; null when there is nothing.
    Ref<const IDroppingFileDesign> droppingDeisng(const RuleContext& context) const;
    // Characters of missions show only in the player's own region.
    bool ShouldShowen(const RuleContext& context) const;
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

// Only the server keeps it.
struct ZVRecentPickupHistory : Record {
    FIELDS(ZVRecentPickupHistory, Record,
        (Text, droppintItemId)
        (Date, pickupDate)
    )
};

}  // namespace game
