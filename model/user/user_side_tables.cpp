/*
 * Looks up and changes the player's side tables, with designs, time and the current user coming
 * from the RuleContext. Tenant updates go through one find-or-add step, so a tenant keeps the same
 * record object for as long as it stays in the table. Ride jobs are narrowed in steps, from
 * vehicle type and expiry to those not yet finished. Unlocks are added one by one, except that an
 * empty list takes a whole batch at once.
 */
#include "model/user/user_side_tables.h"

#include "design/designs.h"
#include "design/tables/item_design.h"
#include "model/division/tenants.h"
#include "model/lists.h"
#include "model/rule_context.h"
#include "model/user/user.h"

namespace game {

std::vector<Text> ZVUserTenant::InUseTenantDesignIds(const RuleContext& context) const {
    std::vector<Text> ids;
    for (const auto& [id, tenant] : tenants)
        if (tenant && tenant->IsInUse(context)) ids.emplace_back(id);
    return ids;
}

// The reference points into the table, so assigning to it stores the new record there. An entry
// that is present but null is filled in the same way, and the result is never null.
Ref<ZVSingleUserTenant> ZVUserTenant::FindByTenantDesignId(const Text& tenantDesignId) {
    Ref<ZVSingleUserTenant>& tenant = tenants.Edit()[tenantDesignId.str()];
    if (!tenant) {
        tenant = std::make_shared<ZVSingleUserTenant>();
        tenant->tenantDesignId = tenantDesignId;
    }
    return tenant;
}

Ref<ZVSingleUserTenant> ZVUserTenant::CreateOrUpdate(const ZVSingleUserTenant& tenant) {
    auto held = FindByTenantDesignId(tenant.tenantDesignId);
    held->CopyFrom(tenant);
    return held;
}

void ZVUserTenant::CreateOrUpdate(const List<ZVSingleUserTenant>& newTenants) {
    for (const auto& tenant : newTenants)
        if (tenant) CreateOrUpdate(*tenant);
}

Ref<const ZVUberJobDesign> ZVUserUberJob::UberJobDesign(const RuleContext& context) const {
    return context.GetDesigns().uberJobs.FindById(uberJobDesignId);
}

// An id with no item design counts as walking. The expiry is strict: a job that ends exactly now
// is no longer offered.
std::vector<Ref<ZVUserUberJob>> ZVUserUberJobPool::UserUberJobsCreatedByType(const RuleContext& context,
                                                                             std::string_view vehicleDesignId) const {
    const auto vehicle = context.GetDesigns().items.FindById(vehicleDesignId);
    const UberJobType type = vehicle ? vehicle->GetUberJobType() : UberJobType::Walking;
    return Select(uberJobs.Get(), [&](const ZVUserUberJob& job) {
        return job.createdByVehicleType == type && job.expiredDate.Time() > context.UtcNow();
    });
}

std::vector<Ref<ZVUserUberJob>> ZVUserUberJobPool::GetValidJobs(const RuleContext& context) const {
    const ZVUser* user = context.CurrentUser();
    return UserUberJobsCreatedByType(context, user ? user->vehicleItemDesignId : Text());
}

std::vector<Ref<ZVUserUberJob>> ZVUserUberJobPool::GetActiveJobs(const RuleContext& context) const {
    auto jobs = GetValidJobs(context);
    // The jobs are a list of their own, so erasing here leaves the pool unchanged.
    std::erase_if(jobs, [](const auto& job) { return job->isFinished; });
    return jobs;
}

// Returns true when the design was added and false when it was there before; the latter is
// reported just when existingCheck is set. ModelVersion is left to the caller.
bool ZVUserUnlock::TryAdd(const RuleContext& context, const Text& newDesignId, bool existingCheck) {
    if (unlockDesignIds.empty()) {
        unlockDesignIds = {newDesignId};
        return true;
    }
    if (!Contains(unlockDesignIds, newDesignId)) {
        unlockDesignIds.Edit().push_back(newDesignId);
        return true;
    }
    if (existingCheck) context.Report({"Player already has design " + newDesignId.str()});
    return false;
}

void ZVUserUnlock::TryAddRange(const RuleContext& context, const List<Text>& newDesignIds, bool existingCheck) {
    // An empty table takes the list as a whole, with no look at duplicates inside it and no
    // report, even with the check on.
    if (unlockDesignIds.empty()) {
        unlockDesignIds = newDesignIds;
        return;
    }
    for (const Text& id : newDesignIds)
        if (!TryAdd(context, id, existingCheck) && existingCheck) return;
}

void ZVUserUnlock::UpdateUnlocks(const RuleContext& context, const List<Text>& newDesignIds) {
    TryAddRange(context, newDesignIds, false);
    // Counts as a change even when all the designs were unlocked before.
    ++ModelVersion;
}

Ref<const ZVResearchDesign> ZVUnderResearch::ResearchDesign(const RuleContext& context) const {
    return context.GetDesigns().research.FindById(researchDesignId);
}

Ref<const ZVSpiritDesign> ZVSpiritOnUser::SpiritDesign(const RuleContext& context) const {
    return context.GetDesigns().spirits.FindById(spiritDesignId);
}

}  // namespace game
