// Ride jobs: from a pick-up point to a drop point with the vehicle at hand.
#pragma once

#include "design/design_table.h"
#include "model/enums.h"

namespace game {

class RuleContext;
struct CostRewardObject;

struct ZVUberJobStop : Record {
    FIELDS(ZVUberJobStop, Record,
        (int32_t,      stopIndex)
        (Text,         stopDescription)
        (double,       distanceToPreviousStop)
        (PlayableType, playableType)
    )
};

struct ZVUberJobDesign : DesignRow {
    FIELDS(ZVUberJobDesign, DesignRow,
        (Text,               uberJobDesignId)
        (Text,               jobName)
        (Text,               jobDescription)
        (Text,               requirementString)
        (Text,               rewardString)
        (UberJobType,        uberJobType)
        (int32_t,            randomWeight)
        (Ref<ZVUberJobStop>, pickupPoint)
        (Ref<ZVUberJobStop>, deliverPoint)
    )
    std::string_view ModelId() const override { return uberJobDesignId; }

    double TotalDistance() const;
    double TotalTime() const;  // minutes, whole ones
    Ref<CostRewardObject> Reward(const RuleContext& context) const;
};

}  // namespace game
