// Steps of research, which take time and raise capacities or unlock designs.
#pragma once

#include "design/design_table.h"
#include "model/enums.h"

namespace game {

struct ZVResearchDesign : DesignRow {
    FIELDS(ZVResearchDesign, DesignRow,
        (Text,         researchDesignId)
        (Text,         researchDesignName)
        (Text,         researchDesignShortName)
        (ResearchType, researchType)
        (int32_t,      researchLevel)
        (Text,         iconAssetDesignId)
        (Text,         description)
        (Text,         rewardString)
        (Text,         visualRequirementString)  // to be listed
        (Text,         requirementString)        // to be started
        (Text,         costString)
        (int32_t,      researchDurationInSeconds)
    )
    std::string_view ModelId() const override { return researchDesignId; }
};

}  // namespace game
