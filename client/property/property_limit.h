// A player may own only so many rooms; research raises the number.
#pragma once

namespace client {

bool HasReachedCapacity(int32_t freedPlaces = 0);  // such as that of an earlier bid, which a new one takes over
void ShowPropertyLimit();                          // says what can be done about it

}  // namespace client
