#pragma once

#include <chrono>

namespace game {

class RuleContext;
struct ZVDivision;
struct ZVTenantDesign;

// How long a tenant stays in that room of the current player, whose research may prolong it, as may improvements.
std::chrono::seconds LeaseOf(const RuleContext& context, const ZVDivision& room, const ZVTenantDesign& tenant);

}  // namespace game
