/*
 * Expands DEFINE_RECORD for the record types of addresses, places, rooms, playable locations and
 * droppings.
 */
#include "base/record_table.h"
#include "model/map/droppings.h"
#include "model/map/location.h"
#include "model/map/place.h"
#include "model/map/playable_location.h"

namespace game {

// A type has to be declared by the headers above before it can be named here. The middle group
// belongs to playable_location.h.
DEFINE_RECORD(AddressData)
DEFINE_RECORD(ZVAddress)
DEFINE_RECORD(ZVLocation)
DEFINE_RECORD(ZVPlace)
DEFINE_RECORD(ZVPlaceSize)
DEFINE_RECORD(ZVPlaceVerifier)
DEFINE_RECORD(ZVRoomCard)
DEFINE_RECORD(ZVSystemHoldRoomCard)

DEFINE_RECORD(ZVPlayableLocation)
DEFINE_RECORD(ZVPlayableS2Cell)
DEFINE_RECORD(ZVPlayableStore)
DEFINE_RECORD(ZVStoreCosmetic)
DEFINE_RECORD(ZVStoreItem)

DEFINE_RECORD(DroppingItemInfo)
DEFINE_RECORD(DroppingMissionInfo)
DEFINE_RECORD(DroppingSpiritInfo)
DEFINE_RECORD(ZVDropping)
DEFINE_RECORD(ZVRecentPickupHistory)

}  // namespace game
