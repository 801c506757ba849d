// Which steps back the scripted tutorial may take.
#pragma once

#include <array>

#include "model/enums.h"

namespace game::TutorialHelper {

// Done once, they are never done again.
inline constexpr std::array KeyPhases{TutorialPhase::SignContract, TutorialPhase::CollectItem,
                                      TutorialPhase::TapOnPutInOk, TutorialPhase::TapOnAvailableBuildingDesign};

// Throws std::out_of_range when the tutorial is over and `to` lies not ahead.
bool IsValidPhaseToUpdate(TutorialPhase from, TutorialPhase to);

}  // namespace game::TutorialHelper
