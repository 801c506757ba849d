// Rows of the price, tax and duty tables, in ascending order of their start.
#pragma once

#include "base/record.h"

namespace game {

class RoomFormula;

// Below 0: `tier` stands before `other`. It stands after none at all.
template <class Tier> int CompareStarts(const Tier& tier, const Tier* other) {
    if (!other) return 1;
    return int(tier.startFrom > other->startFrom) - int(tier.startFrom < other->startFrom);
}

struct ZVTiered : Record {
    FIELDS(ZVTiered, Record,
        (int64_t, startFrom)
        (int64_t, fullValueForPreviousTier)  // the value at startFrom
        (double,  currentTierRate)           // for each unit above it
    )

    int CompareTo(const ZVTiered* other) const { return CompareStarts(*this, other); }
};

struct ZVStampDutyRate : Record {
    FIELDS(ZVStampDutyRate, Record,
        (int32_t, startFrom)  // rooms held
        (double,  stampDutyRate)
    )

    int CompareTo(const ZVStampDutyRate* other) const { return CompareStarts(*this, other); }
};

struct ZVDivisionSqmPriceTier : Record {
    FIELDS(ZVDivisionSqmPriceTier, Record,
        (int64_t, startFrom)  // square metres
        (int64_t, fullPriceForPreviousTier)
        (int32_t, pricePerSqm)
    )

    int CompareTo(const ZVDivisionSqmPriceTier* other) const { return CompareStarts(*this, other); }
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
