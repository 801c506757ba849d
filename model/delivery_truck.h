#pragma once

#include "base/record.h"
#include "model/enums.h"

namespace game {

struct ZVUserItem;

/// Brings items to a room, an inventory or another player, who then collects them.
struct ZVDeliveryTruck : Record {
    FIELDS(ZVDeliveryTruck, Record,
        (Text,                  deliverTruckId)
        (Text,                  senderUserId)
        (Text,                  senderUserName)
        (Text,                  receiverUserId)
        (Text,                  receiverUserName)
        (DeliveryTargetType,    deliveryTargetType)
        (Text,                  targetId)  // the room, if it goes to one
        (Date,                  arrivalTime)
        (DeliveryCollectStatus, collectedStatus)
        (Date,                  collectedDate)
        (List<ZVUserItem>,      userItems, Empty)
    )

    std::string_view ModelId() const override { return deliverTruckId; }
};

}  // namespace game
