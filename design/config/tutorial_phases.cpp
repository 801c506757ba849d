#include "design/config/tutorial_phases.h"

#include <algorithm>
#include <stdexcept>

namespace game {

bool TutorialHelper::IsValidPhaseToUpdate(TutorialPhase from, TutorialPhase to) {
    if (from < to) return true;
    if (std::find(KeyPhases.begin(), KeyPhases.end(), to) != KeyPhases.end()) return false;
    if (from <= TutorialPhase::BuyBuilding) return true;
    if (from <= TutorialPhase::SignContract) return to > TutorialPhase::BuyBuilding;
    if (from <= TutorialPhase::TapOnFirstTenant) return to > TutorialPhase::SignContract;
    if (from <= TutorialPhase::TapOnCollectAchievementReward) return to > TutorialPhase::TapOnAssetPanel3;
    if (from <= TutorialPhase::TapOnStartResearch) return to >= TutorialPhase::TapOnCollectAchievementReward;
    throw std::out_of_range("to");
}

}  // namespace game
