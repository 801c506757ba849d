// A player's tenants: how happy they are, where they live, and what happens while they do.
#pragma once

#include "base/record.h"

namespace game {

class RuleContext;
struct ZVDivision;
struct ZVTenantDesign;
struct ZVTenantEventDesign;

// One kind of tenant that the player has let to, now or before.
struct ZVSingleUserTenant : Record {
    FIELDS(ZVSingleUserTenant, Record,
        (Text,    tenantDesignId)
        (int32_t, happiness)
        (Text,    livedInDivision)  // empty: nowhere
        (Date,    leavingDate)
    )

    bool IsInUse(const RuleContext& context) const;
    // Seconds; negative once the lease has ended.
    double RemainingLeaseDuration(const RuleContext& context) const;
    Ref<const ZVTenantDesign> ZvTenantDesign(const RuleContext& context) const;

    // "#general#" stands for this tenant, whoever it is.
    std::string ReplaceGeneralTenantDesign(std::string_view requirementString) const;
    // Also puts in the happiness.
    std::string ReplacePredefinedSymbol(std::string_view requirementString) const;
    // Throws what the parser throws.
    bool IsMeetRequirement(const RuleContext& context, std::string_view requirementString,
                           const ZVDivision& division) const;
};

struct ZVFinishedTenantEvent : Record {
    FIELDS(ZVFinishedTenantEvent, Record,
        (Text,       tenantEventDesignId)
        (List<Text>, arguments, Empty)  // for the placeholders of the event's saying
        (Date,       finishedDate)
    )

    Ref<const ZVTenantEventDesign> TenantEventDesign(const RuleContext& context) const;
    // What the tenant says; empty for an unknown event.
    std::string FinishedEventString(const RuleContext& context) const;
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

// A change of happiness, as part of a cost or reward.
struct TenantHappinessReward : Record {
    FIELDS(TenantHappinessReward, Record,
        (Text,    tenantDesignId)
        (int32_t, happiness)
    )

    TenantHappinessReward() = default;
    TenantHappinessReward(Text tenantDesignId, int32_t rewardHappiness);
};

// Who applies for a room. Only the server keeps it.
struct ZVUserDivisionApplicants : Record {
    FIELDS(ZVUserDivisionApplicants, Record,
        (Text,       userIdAdditionalDataType)
        (List<Text>, tenantDesignIds, Empty)
        (Date,       expiredDate)
    )

    std::string_view ModelId() const override { return userIdAdditionalDataType; }

    ZVUserDivisionApplicants() = default;
    ZVUserDivisionApplicants(std::string_view divisionId, List<Text> tenantDesignIds, UtcTime expiredDate);
    static Text ZVUserDivisionApplicantsId(std::string_view divisionId);
};

}  // namespace game
