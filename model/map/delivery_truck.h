#pragma once

#include "base/record.h"
#include "model/enums.h"

namespace game {

class RuleContext;
struct ZVUserItem;

// Brings items to a room, an inventory or another player, who then collects them.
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
    // Whole seconds until arrival; negative afterwards.
    int64_t RemainingTime(const RuleContext& context) const;
    bool HasArrived(const RuleContext& context) const;
};

}  // namespace game
