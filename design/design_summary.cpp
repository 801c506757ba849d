/*
 * Makes a summary in which twelve table dates are set to the time of a default Date.
 */
#include "design/design_summary.h"

namespace game {

Ref<ZVDesignSummary> ZVDesignSummary::OfNothing() {
    auto summary = std::make_shared<ZVDesignSummary>();
    const Date earliest(Date().Time());
    // Tenant events, tags and language management are not listed and keep their default dates; a
    // new table needs its field here to get the earliest date.
    for (Date ZVDesignSummary::* date :
         {&ZVDesignSummary::itemDesignLastUpdate, &ZVDesignSummary::buildingDesignLastUpdate,
          &ZVDesignSummary::fileDesignLastUpdate, &ZVDesignSummary::assetDesignLastUpdate,
          &ZVDesignSummary::achievementDesignLastUpdate, &ZVDesignSummary::spiritDesignLastUpdate,
          &ZVDesignSummary::npcDesignLastUpdate, &ZVDesignSummary::researchDesignLastUpdate,
          &ZVDesignSummary::cosmeticDesignLastUpdate, &ZVDesignSummary::tenantDesignLastUpdate,
          &ZVDesignSummary::uberJobDesignLastUpdate, &ZVDesignSummary::improvementDesignLastUpdate})
        (*summary).*date = earliest;
    return summary;
}

}  // namespace game
