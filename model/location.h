// Where things are: coordinates, addresses, the sizes of buildings and the numbers of their rooms.
#pragma once

#include "base/record.h"
#include "model/enums.h"

namespace game {

struct ZVLocation : Record {
    FIELDS(ZVLocation, Record,
        (double, lat)  // degrees
        (double, lng)
    )
};

struct ZVAddress : Record {
    FIELDS(ZVAddress, Record,
        (Text, address)  // the full line
        (Text, streetName)
        (Text, country)
        (Text, city)
        (Text, suburb)
        (Text, postCode)
    )
};

/// The region that a player is ranked in.
struct AddressData : Record {
    FIELDS(AddressData, Record,
        (Text, streetName)
        (Text, country)
        (Text, city)
        (Text, suburb)
        (Text, postCode)
    )
};

struct ZVPlaceSize : Record {
    FIELDS(ZVPlaceSize, Record,
        (int32_t, length)  // whole metres
        (int32_t, width)
        (int32_t, height)
    )
};

struct ZVRoomCard : Record {
    FIELDS(ZVRoomCard, Record,
        (int32_t,       floor)       // 1 is the lowest
        (int32_t,       roomNumber)  // 1 is the first of each floor
        (List<int32_t>, mergedRoomNumbers, Empty)
    )
};

/// A room that a player has sold back to the system landlord; anyone may buy it.
struct ZVSystemHoldRoomCard : ZVRoomCard {
    FIELDS(ZVSystemHoldRoomCard, ZVRoomCard,
        (int64_t, buyBackPrice)  // cash
        (Text,    existingDivisionId)
    )
};

/// What one player says of a place: whether the stored data match the building.
struct ZVPlaceVerifier : Record {
    FIELDS(ZVPlaceVerifier, Record,
        (Text,         userId)
        (VerifyStatus, verifyStatus)
    )
};

}  // namespace game
