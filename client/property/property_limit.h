// A player may own only so many rooms; research raises the number.
#pragma once

namespace client {

bool HasReachedCapacity();
void ShowPropertyLimit();  // says what can be done about it

}  // namespace client
