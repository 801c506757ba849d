// The small records around the player's capacities, rank and level.
#pragma once

#include "base/record.h"

namespace game {

// Capacities and rates; also a change of them inside a reward.
struct ZVUserAbility : Record {
    FIELDS(ZVUserAbility, Record,
        (int32_t, inventoryCapacity)        // space units
        (int32_t, buildingCapacity)
        (int32_t, spiritCapacity)
        (int32_t, droneBatteryCapacity)     // charges
        (double,  marketTaxDeductRate)
        (double,  tenantDurationModifier)
        (double,  bankInterestRatePerDay)
    )
};

struct UserRank : Record {
    FIELDS(UserRank, Record,
        (Text,    country)
        (Text,    city)
        (Text,    suburb)
        (int64_t, globalRank)
        (int64_t, countryRank)
        (int64_t, suburbRank)
    )
};

struct UserXpObject {
    int32_t currentLevel = 0;
    int64_t xpRequiredForNextLevel = 0;
    int64_t xpProcessedForNextLevel = 0;
};

}  // namespace game
