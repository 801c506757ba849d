// Where things are: coordinates, addresses, the sizes of buildings and the numbers of their rooms.
#pragma once

#include "base/record.h"
#include "model/enums.h"

namespace game {

class RuleContext;

struct ZVLocation : Record {
    FIELDS(ZVLocation, Record,
        (double, lat)  // degrees
        (double, lng)
    )

    ZVLocation() = default;
    ZVLocation(double latitude, double longitude) : lat(latitude), lng(longitude) {}

    // The S2 cell of level 30. For regions, see PlaceHelper.
    uint64_t GetS2CellId() const;
    // In degrees, as if the earth were flat: tells what is near on the map.
    double DistanceTo(const ZVLocation& other) const;
    // Along the earth. Throws for coordinates that do not exist.
    int32_t DistanceInMeterTo(const ZVLocation& other) const;
    std::string ToString() const;
};

// 0 while one of them is unknown.
int32_t MetresToPlayer(const RuleContext& context, const ZVLocation* location);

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

// "Tower,Eastside 512", without a name the address line, without either "Unknown location".
std::string ReadableAddress(std::string_view placeName, const ZVAddress* address);

// The region that a player is ranked in.
struct AddressData : Record {
    FIELDS(AddressData, Record,
        (Text, streetName)
        (Text, country)
        (Text, city)
        (Text, suburb)
        (Text, postCode)
    )

    // Whether a player ranked here is ranked elsewhere from now on. Streets do not count.
    bool IsLeaderBoardChange(const AddressData* other) const;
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

    bool Is(int32_t otherFloor, int32_t otherRoomNumber) const {
        return floor == otherFloor && roomNumber == otherRoomNumber;
    }
    std::string ToString() const;
};

// A room that a player has sold back to the system landlord; anyone may buy it.
struct ZVSystemHoldRoomCard : ZVRoomCard {
    FIELDS(ZVSystemHoldRoomCard, ZVRoomCard,
        (int64_t, buyBackPrice)  // cash; the same for everybody, without duties
        (Text,    existingDivisionId)
    )

    // With the player's own stamp duty, which is also given back by itself.
    int64_t PriceForUser(const RuleContext& context, int64_t& stampDutyForUser) const;
};

// What one player says of a place: whether the stored data match the building.
struct ZVPlaceVerifier : Record {
    FIELDS(ZVPlaceVerifier, Record,
        (Text,         userId)
        (VerifyStatus, verifyStatus)
    )
};

}  // namespace game
