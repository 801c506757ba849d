// Which row of a price, tax or duty table applies.
#pragma once

#include "design/formulas/tiers.h"

namespace game {

template <class Tier> using Tiers = Shared<std::vector<Ref<Tier>>>;

// The last tier that starts at or below the amount; the first also covers what lies below its start. There must be one.
template <class Tier> size_t TierIndex(const Tiers<Tier>& tiers, int64_t amount) {
    size_t next = 1;
    while (next < tiers.size() && tiers.Get()[next]->startFrom <= amount) ++next;
    return next - 1;
}

// Null when the table is empty.
template <class Tier> const Tier* FindTier(const Tiers<Tier>& tiers, int64_t amount) {
    return tiers.empty() ? nullptr : tiers.Get()[TierIndex(tiers, amount)].get();
}

}  // namespace game
