// A player may own only so many rooms; research raises the number.
#pragma once

namespace game {
struct ZVPropertyAuction;
}

namespace client {

bool HasReachedCapacity();
// Who has bid for it before needs no further place.
bool HasReachedCapacityToBidFor(const game::ZVPropertyAuction& auction);
void ShowPropertyLimit();  // says what can be done about it

}  // namespace client
