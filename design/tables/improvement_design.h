// Lasting improvements of one room.
#pragma once

#include "design/design_table.h"
#include "model/enums.h"

namespace game {

struct ZVImprovementDesign : DesignRow {
    FIELDS(ZVImprovementDesign, DesignRow,
        (Text,            improvementDesignId)
        (Text,            improvementName)
        (Text,            improvementDescription)
        (ImprovementType, improvementType)
        (Text,            improvementString)  // the benefit as a formula of the room
        (Text,            iconAssetDesignId)
        (Text,            costString)
    )
    std::string_view ModelId() const override { return improvementDesignId; }
};

}  // namespace game
