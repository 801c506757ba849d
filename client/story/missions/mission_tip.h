// The pig knows how many of the people that a mission names have been visited.
#pragma once

namespace client {

class DroppingItemComponent;

void ShowPigPopupMissionProgress();

}  // namespace client
