/*
 * Answers questions about a tenant's lease, puts the tenant's id and happiness into requirement
 * texts, and builds the sayings and keys that go with tenants. A requirement passes through the
 * room's replacements, then the tenant's, and then the parser. Times are compared with the
 * context's clock, so a result holds for that moment.
 */
#include "model/division/tenants.h"

#include "base/texts.h"
#include "base/translate.h"
#include "design/expressions/logic_expression.h"
#include "design/names/vocabulary.h"
#include "design/tables/tenant_design.h"
#include "model/division/division.h"
#include "model/rule_context.h"

namespace game {

// Strictly later: at the very moment of leavingDate the tenant is no longer in use.
bool ZVSingleUserTenant::IsInUse(const RuleContext& context) const {
    return !livedInDivision.empty() && leavingDate.Time() > context.UtcNow();
}

// Counting in double keeps parts of a second, so half a second past the lease gives -0.5.
double ZVSingleUserTenant::RemainingLeaseDuration(const RuleContext& context) const {
    return std::chrono::duration<double>(leavingDate.Time() - context.UtcNow()).count();
}

std::string ZVSingleUserTenant::ReplaceGeneralTenantDesign(std::string_view requirementString) const {
    return Replaced(requirementString,
                    ExpressionStringHelper::SingleUserTenantPredefinedVariableNames::GeneralTenantDesignId,
                    tenantDesignId);
}

// The general id has to go first: "happiness(tenant:#general#)" becomes "happiness(tenant:chef)",
// and just that form is then replaced by the number, say 60.
std::string ZVSingleUserTenant::ReplacePredefinedSymbol(std::string_view requirementString) const {
    return Replaced(ReplaceGeneralTenantDesign(requirementString), "happiness(tenant:" + tenantDesignId.str() + ")",
                    std::to_string(happiness));
}

// An empty requirement is met without asking the parser.
bool ZVSingleUserTenant::IsMeetRequirement(const RuleContext& context, std::string_view requirementString,
                                           const ZVDivision& division) const {
    if (requirementString.empty()) return true;
    const std::string text = division.ReplacePredefinedSymbol(context, requirementString);
    return LogicExpressionParser::Parser().Parse(ReplacePredefinedSymbol(text)).GetResult();
}

// Without arguments the saying is returned as it stands, so a "{0}" in it stays visible.
std::string ZVFinishedTenantEvent::FinishedEventString(const RuleContext& context) const {
    const auto design = TenantEventDesign(context);
    if (!design || !design->tenantDivisionEventDesign) return {};
    const Text& saying = design->tenantDivisionEventDesign->completePopupSaying;
    return arguments.empty() ? saying.str() : FillText(saying, {arguments.begin(), arguments.end()});
}

TenantHappinessReward::TenantHappinessReward(Text id, int32_t rewardHappiness) {
    tenantDesignId = std::move(id);
    happiness = rewardHappiness;
}

ZVUserDivisionApplicants::ZVUserDivisionApplicants(std::string_view divisionId, List<Text> ids, UtcTime expires) {
    userIdAdditionalDataType = ZVUserDivisionApplicantsId(divisionId);
    tenantDesignIds = std::move(ids);
    expiredDate = expires;
}

// Room "r7" gives "r7Applicants", which ModelId then returns as the record's key.
Text ZVUserDivisionApplicants::ZVUserDivisionApplicantsId(std::string_view divisionId) {
    return std::string(divisionId) + "Applicants";
}

}  // namespace game
