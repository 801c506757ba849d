// A player's tenants: how happy they are, where they live, and what happens while they do.
#pragma once

#include "base/record.h"

namespace game {

/// One kind of tenant that the player has let to, now or before.
struct ZVSingleUserTenant : Record {
    FIELDS(ZVSingleUserTenant, Record,
        (Text,    tenantDesignId)
        (int32_t, happiness)
        (Text,    livedInDivision)  // empty: nowhere
        (Date,    leavingDate)
    )
};

struct ZVFinishedTenantEvent : Record {
    FIELDS(ZVFinishedTenantEvent, Record,
        (Text,       tenantEventDesignId)
        (List<Text>, arguments, Empty)  // for the placeholders of the event's saying
        (Date,       finishedDate)
    )
};

struct ZVTenantMissionStatus : Record {
    FIELDS(ZVTenantMissionStatus, Record,
        (Text, eventDesignId)
        (Text, currentEventDesignId)  // the step that the tenant is at
    )
};

struct ZVTenantHappiness : Record {
    FIELDS(ZVTenantHappiness, Record,
        (Text,    tenantDesignId)
        (int32_t, happiness)
        (Text,    livedInDivision)
    )
};

/// A change of happiness, as part of a cost or reward.
struct TenantHappinessReward : Record {
    FIELDS(TenantHappinessReward, Record,
        (Text,    tenantDesignId)
        (int32_t, happiness)
    )
};

/// Who applies for a room. Only the server keeps it.
struct ZVUserDivisionApplicants : Record {
    FIELDS(ZVUserDivisionApplicants, Record,
        (Text,       userIdAdditionalDataType)
        (List<Text>, tenantDesignIds, Empty)
        (Date,       expiredDate)
    )

    std::string_view ModelId() const override { return userIdAdditionalDataType; }
};

}  // namespace game
