/*
 * Turns audit records into the lines of the player's journal. GetShowableAudits picks and sorts
 * the entries, and ToString then words each by its auditType, reading the record inside objectJson
 * through GetObject. A record that can't be read gives null, and the line falls back to a
 * translated general text instead of failing.
 */
#include "model/user/user_audits.h"

#include <algorithm>
#include <stdexcept>

#include "base/translate.h"
#include "design/costs/cost_reward_string.h"
#include "model/division/division.h"
#include "model/lists.h"
#include "model/others/market.h"
#include "model/rule_context.h"
#include "model/user/user_items.h"
#include "model/user/user_tasks.h"

namespace game {
namespace {

// Marks a finalPrice that was not known; PurchaseLine then writes words instead of an amount.
constexpr int64_t unknownPrice = -1;

std::string ExpiredTaskLine(const ZVUserAudit& audit) {
    const auto task = audit.GetObject<ZVUserTask>();
    const bool hasTitle = task && !task->title.IsAbsent();
    return Translate("Task Expired:") + " " + (hasTitle ? task->title.str() : Translate("Unknown Task"));
}

std::string MessageLine(const ZVUserAudit& audit) {
    const auto message = audit.GetObject<ZVUserInBoxMessage>();
    return message && !message->content.IsAbsent() ? message->content.str() : Translate("** Deleted Message **");
}

// The address and the price fall back separately, so a division that is not found can still show
// its price.
std::string PurchaseLine(const RuleContext& context, const ZVUserAudit& audit) {
    const auto purchase = audit.GetObject<ZVBuyDivisionAudit>();
    const auto division = purchase ? context.FindDivision(purchase->divisionId) : nullptr;
    const bool isKnown = purchase && purchase->finalPrice != unknownPrice;
    return (division ? division->ReadableAddress() : Translate("Property was")) + " " + Translate("purchased for:") +
           " " + (isKnown ? "$" + FillValue(purchase->finalPrice).Grouped() : Translate("Unknown Amount"));
}

// One entry with an unreadable date must not hide all the others.
UtcTime TimeOf(const ZVUserAudit& audit) try { return audit.recordDate.Time(); } catch (const std::invalid_argument&) {
    return Date().Time();
}

}  // namespace

// Keep these types in step with the cases of ToString: one missing there would show as an empty
// line.
bool ZVUserAudit::ShouldShow() const {
    return auditType == AuditType::ExpiredTask || auditType == AuditType::InBoxMessage ||
           auditType == AuditType::BuyDivision;
}

std::string ZVUserAudit::ToString(const RuleContext& context) const {
    switch (auditType) {
        case AuditType::ExpiredTask: return ExpiredTaskLine(*this);
        case AuditType::InBoxMessage: return MessageLine(*this);
        case AuditType::BuyDivision: return PurchaseLine(context, *this);
        default: return {};
    }
}

std::vector<Ref<ZVUserAudit>> ZVUserAudit::GetShowableAudits(const List<ZVUserAudit>& audits) {
    auto shown = Select(audits.Get(), [](const ZVUserAudit& audit) { return audit.ShouldShow(); });
    // The sort is stable, so entries with equal times keep the order they had in the list.
    std::stable_sort(shown.begin(), shown.end(), [](const auto& a, const auto& b) { return TimeOf(*a) > TimeOf(*b); });
    return shown;
}

Ref<CostRewardObject> ZVDailyReward::CostRewardObject(const RuleContext& context) const {
    return CostRewardStringHelper::ExtractFromString(context, rewardString, nullptr);
}

}  // namespace game
