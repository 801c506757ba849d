#pragma once

#include "base/values.h"

namespace game {

class RuleContext;
struct ZVDivision;

// Into another building design, without steps. Whether its neighbours boost it is for BoostUpdate to find out.
void Rebuild(const RuleContext& context, ZVDivision& room, Text buildingDesignId);

}  // namespace game
