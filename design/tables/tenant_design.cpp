#include "design/tables/tenant_design.h"

#include <algorithm>

#include "design/costs/cost_reward_string.h"
#include "design/expressions/numeric_expression.h"
#include "model/division/division.h"
#include "model/division/tenants.h"
#include "model/rule_context.h"
#include "model/user/user_side_tables.h"

namespace game {

Ref<const ZVAssetDesign> ZVTenantDesign::ZvIconAssetDesign(const RuleContext& context) const {
    return context.GetDesigns().assets.FindById(iconAssetDesignId);
}

double ZVTenantDesign::TenantRentalModifier(const RuleContext& context, const ZVDivision& division,
                                            const ZVSingleUserTenant& tenant) const {
    if (rentalModifierString.empty()) return 1;
    return ExpressionParser::Eval(
        tenant.ReplacePredefinedSymbol(division.ReplacePredefinedSymbol(context, rentalModifierString)));
}

Ref<ZVTenantDesign> ZVTenantDesign::TenantDesignFromTemplate(std::string_view friendsName,
                                                             const ZVTenantDesign& design) {
    if (!design.HasDesignTag("friendtenant"))
        throw RequestProcessException(
            {"Tenant " + design.tenantDesignId.str() + " is not a template for friend tenant"});
    auto tenant = Clone(design);
    tenant->tenantDesignName = friendsName;
    return tenant;
}

const Rows<ZVTenantEventDesign>& ZVTenantDesign::GeneralTenantEventDesigns(const RuleContext& context) {
    return context.GetDesigns().derived.generalEvents;
}
const Rows<ZVTenantEventDesign>& ZVTenantDesign::NonGeneralTenantEventDesigns(const RuleContext& context) {
    return context.GetDesigns().derived.otherEvents;
}

Rows<ZVTenantEventDesign> ZVTenantDesign::GetAllPossibleEventDesigns(const RuleContext& context) const {
    auto events = GeneralTenantEventDesigns(context);
    for (const auto& event : NonGeneralTenantEventDesigns(context))
        if (event->tenantEventType != TenantEventType::LogEvent && event->ContainSameTag(tags)) events.push_back(event);
    return events;
}

Ref<const ZVTenantEventDesign> ZVTenantDesign::FindTenantEventDesignById(const RuleContext& context,
                                                                         std::string_view id) const {
    return context.GetDesigns().tenantEvents.FindById(id);
}

Rows<ZVTenantDesign> ZVTenantDesign::FriendTenantDesigns(const RuleContext& context) {
    return context.GetDesigns().tenants.FindAll([](const auto& design) { return design.HasDesignTag("friendtenant"); });
}
Rows<ZVTenantDesign> ZVTenantDesign::NpcTenantDesigns(const RuleContext& context) {
    return context.GetDesigns().tenants.FindAll(
        [](const auto& design) { return !design.HasDesignTag("friendtenant"); });
}

Rows<ZVTenantDesign> ZVTenantDesign::FilterTenantApplications(const RuleContext& context, const List<Text>& ids) {
    std::vector<Text> inUse;
    if (const ZVUserTenant* tenants = context.UserTenant()) inUse = tenants->InUseTenantDesignIds(context);
    return context.GetDesigns().tenants.FindAll([&](const ZVTenantDesign& design) {
        return std::find(ids.begin(), ids.end(), design.tenantDesignId) != ids.end() &&
               std::find(inUse.begin(), inUse.end(), design.tenantDesignId) == inUse.end();
    });
}

Ref<CostRewardObject> ZVTenantDivisionEventDesign::CostRewardObject(const RuleContext& context) const {
    return CostRewardStringHelper::ExtractFromString(context, rewardString);
}

Ref<CostRewardObject> ZVTenantSetting::RefreshApplicantListCostObject(const RuleContext& context) const {
    return CostRewardStringHelper::ExtractFromString(context, refreshApplicantListCostString, nullptr);
}
Ref<CostRewardObject> ZVTenantSetting::EvictTenantCostObject(const RuleContext& context) const {
    return CostRewardStringHelper::ExtractFromString(context, evictTenantCostString, nullptr);
}

}  // namespace game
