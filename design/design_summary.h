// When each design table was last changed.
#pragma once

#include "base/record.h"

namespace game {

struct ZVDesignSummary : Record {
    FIELDS(ZVDesignSummary, Record,
        (Date, buildingDesignLastUpdate)
        (Date, itemDesignLastUpdate)
        (Date, fileDesignLastUpdate)
        (Date, assetDesignLastUpdate)
        (Date, achievementDesignLastUpdate)
        (Date, spiritDesignLastUpdate)
        (Date, npcDesignLastUpdate)
        (Date, researchDesignLastUpdate)
        (Date, cosmeticDesignLastUpdate)
        (Date, tenantDesignLastUpdate)
        (Date, tenantEventDesignLastUpdate)
        (Date, tagDesignLastUpdate)
        (Date, languageManagementLastUpdate)
        (Date, uberJobDesignLastUpdate)
        (Date, improvementDesignLastUpdate)
    )

    // Asks for all tables that a request dates.
    static Ref<ZVDesignSummary> OfNothing();
};

}  // namespace game
