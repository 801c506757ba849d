// Reads through a set of designs as a sceptic: every id must lead to a row, and every string must evaluate.
#pragma once

#include <string>
#include <vector>

#include "design/designs.h"
#include "design/tables/missions.h"

namespace game {

// What is wrong, with the row and the field; empty for a good set.
std::vector<std::string> CheckDesigns(const Designs& designs);
std::vector<std::string> CheckMissions(const Designs& designs, const ZVMissionTable& missions);

}  // namespace game
