// Rows of the price, tax and duty tables, in ascending order of their start.
#pragma once

#include "base/record.h"

namespace game {

class RoomFormula;

struct ZVTiered : Record {
    FIELDS(ZVTiered, Record,
        (int64_t, startFrom)
        (int64_t, fullValueForPreviousTier)  // the value at startFrom
        (double,  currentTierRate)           // for each unit above it
    )
};

struct ZVStampDutyRate : Record {
    FIELDS(ZVStampDutyRate, Record,
        (int32_t, startFrom)  // rooms held
        (double,  stampDutyRate)
    )
};

struct ZVDivisionSqmPriceTier : Record {
    FIELDS(ZVDivisionSqmPriceTier, Record,
        (int64_t, startFrom)  // square metres
        (int64_t, fullPriceForPreviousTier)
        (int32_t, pricePerSqm)
    )
};

// How a building design earns rent.
struct ZVRentalCalculator : Record {
    FIELDS(ZVRentalCalculator, Record,
        (Text,   rentalObjectDesignId)
        (Text,   rentalString)  // the rent of a day as a formula of the room; empty: takes no tenants
        (double, baseRentalPerSqm)
    )
    Ref<const RoomFormula> parsedRental;  // of rentalString, once the set of designs is complete
};

}  // namespace game
