// Kinds of tenants, and what can happen while they live in a room.
#pragma once

#include "design/design_table.h"
#include "model/enums.h"

namespace game {

struct ZVMissionDesign;
struct ZVUser;

struct ZVTenantAdditionReward : Record {
    FIELDS(ZVTenantAdditionReward, Record,
        (Text,    rewardConditionString)
        (Text,    rewardString)
        (int32_t, rewardWeight)
        (Text,    rewardMessage)
    )
};

struct ZVTenantDesign : DesignRow {
    FIELDS(ZVTenantDesign, DesignRow,
        (Text,                         tenantDesignId)
        (Text,                         tenantDesignName)
        (Text,                         tenantDesignDescription)
        (Text,                         divisionRequirementString)  // of a room, to apply for it
        (int32_t,                      randomWeight)
        (Text,                         iconAssetDesignId)
        (Text,                         soundAssetDesignId)
        (Text,                         modelAssetDesignId)
        (List<ZVTenantAdditionReward>, additionalRewards, Empty)
        (Text,                         happinessCostStringToReduceIfFired)
        (Text,                         happinessRewardStringToGiveIfFinished)
        (int32_t,                      rentPeriodInSeconds)
        (RarityType,                   rarityType)
        (TenantType,                   tenantType)
        (int32_t,                      memberCount)
        (Text,                         rentalModifierString)
        (Text,                         thankYouMessage)
    )
    std::string_view ModelId() const override { return tenantDesignId; }
};

/// A tenant made from a friend of the player.
struct ZVFriendTenantDesign : ZVTenantDesign {
    Ref<ZVUser> stickedFriendUser;
};

struct ZVTenantDivisionEventDesign : Record {
    FIELDS(ZVTenantDivisionEventDesign, Record,
        (Text, tenantEventTitle)
        (Text, tenantEventDescription)
        (Text, startPopupSaying)
        (Text, divisionTargetRequirementString)
        (Text, completePopupSaying)
        (Text, rewardString)
    )
};

struct ZVTenantEventDesign : DesignRow {
    FIELDS(ZVTenantEventDesign, DesignRow,
        (Text,                             tenantEventDesignId)
        (TenantEventType,                  tenantEventType)
        (Ref<ZVTenantDivisionEventDesign>, tenantDivisionEventDesign)
        (Ref<ZVMissionDesign>,             missionDesign)
        (int32_t,                          randomWeight)
        (Text,                             eventHappenRequirementString)
    )
    std::string_view ModelId() const override { return tenantEventDesignId; }
};

struct ZVTenantSetting : Record {
    FIELDS(ZVTenantSetting, Record,
        (Text,    refreshApplicantListCostString)
        (Text,    evictTenantCostString)
        (int32_t, tenantCountPerApplicantQuery)
    )
};

}  // namespace game
