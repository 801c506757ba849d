#pragma once

#include <vector>

#include "base/values.h"

namespace game {

class RuleContext;
struct ZVDivision;
struct ZVFriendship;

// Whether there is anybody whom another seed than the player's could bring to the empty room.
bool HasOtherApplicants(const RuleContext& context, const ZVDivision& room,
                        const std::vector<Ref<ZVFriendship>>& friendships);

}  // namespace game
