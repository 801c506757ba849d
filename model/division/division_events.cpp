// What happens to the tenant of a room.
#include <algorithm>
#include <stdexcept>

#include "base/translate.h"
#include "design/tables/tenant_design.h"
#include "model/division/division.h"
#include "model/division/tenants.h"
#include "model/rule_context.h"

namespace game {
namespace {

// Sent along with the report in CanGenerateEvent when the tenant's design cannot be found.
constexpr int32_t DivisionDesignDataIssue = 20;

// The line for the player; nothing for events without one.
std::optional<std::string> LogOf(const RuleContext& context, const ZVFinishedTenantEvent& event,
                                 const ZVTenantEventDesign& design) {
    switch (design.tenantEventType) {
        case TenantEventType::LogEvent: return event.FinishedEventString(context);
        case TenantEventType::DivisionEvent:
            // Without a division event design this is an empty line rather than nothing, so it
            // still takes its place among the logs.
            return design.tenantDivisionEventDesign ? design.tenantDivisionEventDesign->completePopupSaying.str() : "";
        case TenantEventType::MissionEvent:
            context.Report({"Log for mission event is not implemented."});
            return std::nullopt;
    }
    // Reached by a value outside the three cases; FinishedTenantEventLogs does not catch it.
    throw std::out_of_range("tenantEventType");
}

}  // namespace

List<Text> ZVDivision::CurrentTenantFinishedEventDesignIds() const {
    // Absent and empty are kept apart: no list gives the default value, a list without events
    // gives Empty.
    if (currentTenantFinishedEvents.IsAbsent()) return {};
    List<Text> ids = Empty;
    for (const auto& event : currentTenantFinishedEvents)
        if (event) ids.Edit().push_back(event->tenantEventDesignId);
    return ids;
}

std::vector<std::string> ZVDivision::FinishedTenantEventLogs(const RuleContext& context) const {
    std::vector<std::string> lines;
    for (const auto& event : currentTenantFinishedEvents) {
        if (!event) continue;
        const auto design = event->TenantEventDesign(context);
        if (!design) {
            context.Report({"Tenant event not found : " + event->tenantEventDesignId.str()});
            // Ends the list but keeps what was gathered: if the second of three events is unknown,
            // the first line alone is returned.
            break;
        }
        if (auto line = LogOf(context, *event, *design)) lines.push_back(std::move(*line));
    }
    return lines;
}

bool ZVDivision::HasTenantEvents(const RuleContext& context) const {
    // A tenant who leaves at this very moment no longer has events, as the date must lie ahead.
    return !ongoingTenantEventDesignIds.empty() && tenantLeavingDate.Time() > context.UtcNow() &&
           !context.IsTutorialRunning();
}

bool ZVDivision::CanGenerateEvent(const RuleContext& context, const ZVSingleUserTenant& singleUserTenant,
                                  Ref<const ZVTenantDesign> tenantDesign) const {
    if (!HasTenant()) return false;
    // A caller who has the design at hand can pass it and spare the lookup.
    if (!tenantDesign) tenantDesign = TenantDesign(context);
    if (!tenantDesign) {
        context.Report({"TenantDesign not found " + tenantDesignId.str(), DivisionDesignDataIssue});
        return false;
    }
    const auto events = tenantDesign->GetAllPossibleEventDesigns(context);
    // Counts the tenant's events whose own requirement is met for this user's tenant in this room.
    const auto possible = std::count_if(events.begin(), events.end(), [&](const auto& event) {
        return singleUserTenant.IsMeetRequirement(context, event->eventHappenRequirementString, *this);
    });
    // If either list is absent, the answer is yes whatever the count above came to.
    if (currentTenantFinishedEvents.IsAbsent() || ongoingTenantEventDesignIds.IsAbsent()) return true;
    // Finished and ongoing events both use up the possible ones: with 2 finished and 1 ongoing, 4
    // possible leave room for another, 3 do not.
    return currentTenantFinishedEvents.size() + ongoingTenantEventDesignIds.size() < size_t(possible);
}

}  // namespace game
