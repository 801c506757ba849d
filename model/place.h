// A building of the real world, in whose rooms players trade.
#pragma once

#include "model/location.h"

namespace game {

struct ZVPlace : Record {
    FIELDS(ZVPlace, Record,
        (Text,                       googlePlaceId)
        (uint64_t,                   regionCellId)  // the S2 cell of level 13 around the place
        (Text,                       mapBoxId)
        (Text,                       name)
        (Ref<ZVAddress>,             address)
        (Ref<ZVPlaceSize>,           placeSize)
        (Ref<ZVLocation>,            location)
        (PlaceType,                  placeType)
        (PlaceUsageType,             placeUsageType)
        (Text,                       buildingDesignId)
        (int32_t,                    floorCount)
        (int32_t,                    divisionPerFloor)
        (List<ZVRoomCard>,           soldRooms, Empty)        // owned by players
        (List<ZVSystemHoldRoomCard>, systemHoldRooms, Empty)  // owned by the system landlord; none is in both lists
        (Text,                       representerId)           // whose face the map shows on the building
        (Text,                       exploredByUserId)
        (Date,                       exploredDate)
        (Date,                       lastVerifiedDate)
        (List<ZVPlaceVerifier>,      verifiers, Empty)
        (int64_t,                    likes)
    )

    std::string_view ModelId() const override { return googlePlaceId; }
};

}  // namespace game
