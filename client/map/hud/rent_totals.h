#pragma once

#include <cstdint>

#include "design/costs/cost_reward.h"
#include "model/division/division.h"

namespace client {

inline int64_t CountOf(const game::Ref<game::CostRewardObject>& rent) {
    return rent ? rent->GetCostRewardItemCount() : 0;
}

// The rent of many rooms.
struct RentTotals {
    int64_t waiting = 0;  // can be collected now
    int64_t daily = 0;    // let or not
    int64_t most = 0;     // waits when they hold no more, or their tenants leave

    void Add(const game::RuleContext& rules, const std::vector<game::Ref<game::ZVDivision>>& rooms);
    float Share() const { return most > 0 ? static_cast<float>(waiting) / static_cast<float>(most) : 0; }
    bool HasReachedDailyRent() const { return waiting > 0 && waiting >= daily; }
};

}  // namespace client
