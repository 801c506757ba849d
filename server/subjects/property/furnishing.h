#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "base/record.h"

namespace game {
class RuleContext;
struct ZVDivision;
struct ZVItemDesign;
struct ZVUser;
}  // namespace game

namespace server {

using Furniture = std::vector<game::Ref<const game::ZVItemDesign>>;

// Pieces from the stores with which the room, as large as it is, would meet the requirement and still have what its
// design needs. Empty: the requirement asks for no furniture. None: there are no such pieces.
std::optional<Furniture> FurnitureFor(const game::RuleContext& context, const game::ZVDivision& room,
                                      std::string_view requirement);

// The room once the owner has put in, beside what stands there, what helps most to meet the requirement.
game::Ref<game::ZVDivision> FurnishedFor(const game::RuleContext& context, const game::ZVDivision& room,
                                         std::string_view requirement, const game::ZVUser& owner);

}  // namespace server
