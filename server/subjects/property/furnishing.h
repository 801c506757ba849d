#pragma once

#include <string_view>

namespace game {
class RuleContext;
struct ZVDivision;
}  // namespace game

namespace server {

// Whether there is furniture with which the room would have the attributes that the requirement asks for, besides those
// that its design needs.
bool CanBeFurnishedFor(const game::RuleContext& context, const game::ZVDivision& room, std::string_view requirement);

}  // namespace server
