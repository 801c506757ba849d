// Kinds of tenants, and what can happen while they live in a room.
#pragma once

#include "design/tables/asset_design.h"

namespace game {

struct CostRewardObject;
struct ZVMissionDesign;
struct ZVSingleUserTenant;
struct ZVTenantEventDesign;
struct ZVDivision;
struct ZVUser;

struct ZVTenantAdditionReward : Record {
    FIELDS(ZVTenantAdditionReward, Record,
        (Text,    rewardConditionString)
        (Text,    rewardString)
        (int32_t, rewardWeight)
        (Text,    rewardMessage)
    )
};

struct ZVTenantDesign : ITenant, std::enable_shared_from_this<ZVTenantDesign>, DesignRow {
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

    // As an applicant: itself, and no home.
    Ref<const ZVTenantDesign> ZvTenantDesign(const RuleContext&) const override { return shared_from_this(); }
    const ZVDivision* ZvDivision() const override { return nullptr; }

    static constexpr double FullRateHappinessCount = 100;

    Ref<const ZVAssetDesign> ZvIconAssetDesign(const RuleContext& context) const;  // null when unknown

    // The factor on the room's rent.
    double TenantRentalModifier(const RuleContext& context, const ZVDivision& division,
                                const ZVSingleUserTenant& tenant) const;

    // The template under a friend's name. Throws RequestProcessException unless it is tagged "friendtenant".
    static Ref<ZVTenantDesign> TenantDesignFromTemplate(std::string_view friendsName, const ZVTenantDesign& design);

    static const Rows<ZVTenantEventDesign>& GeneralTenantEventDesigns(const RuleContext& context);
    static const Rows<ZVTenantEventDesign>& NonGeneralTenantEventDesigns(const RuleContext& context);
    // The general ones, then those that share a tag with the tenant.
    Rows<ZVTenantEventDesign> GetAllPossibleEventDesigns(const RuleContext& context) const;
    Ref<const ZVTenantEventDesign> FindTenantEventDesignById(const RuleContext& context, std::string_view id) const;

    static Rows<ZVTenantDesign> FriendTenantDesigns(const RuleContext& context);
    static Rows<ZVTenantDesign> NpcTenantDesigns(const RuleContext& context);
    // Those of the ids that live in none of the player's rooms.
    static Rows<ZVTenantDesign> FilterTenantApplications(const RuleContext& context, const List<Text>& tenantDesignIds);
};

// A tenant made from a friend of the player.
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
    // For the current player.
    Ref<game::CostRewardObject> CostRewardObject(const RuleContext& context) const;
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
    Ref<CostRewardObject> RefreshApplicantListCostObject(const RuleContext& context) const;
    Ref<CostRewardObject> EvictTenantCostObject(const RuleContext& context) const;
};

}  // namespace game
