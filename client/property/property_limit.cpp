#include "client/property/property_limit.h"

#include <algorithm>

#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/rules.h"
#include "client/frame/text/translate.h"
#include "client/property/research/research_list.h"
#include "design/designs.h"
#include "design/tables/research_design.h"
#include "model/user/user.h"

namespace client {

using namespace game;

namespace {

bool CanResearchMoreCapacity() {
    const auto steps = Rules().GetDesigns().research.FindAll(
        [](const ZVResearchDesign& design) { return design.researchType == ResearchType::PropertyCapacity; });
    const auto last = std::ranges::max_element(steps, {}, [](const auto& step) { return step->researchLevel; });
    return last != steps.end() && !Rules().CurrentUser()->HasUnlockedResearch(Rules(), (*last)->researchDesignId);
}

}  // namespace

bool HasReachedCapacity(int32_t freedPlaces) {
    const ZVUser& player = *Rules().CurrentUser();
    // A room that the player bids for needs its place, too.
    const auto held = std::ssize(Rules().CurrentUserDivisions()) + std::ssize(player.reservedResources) - freedPlaces;
    return player.userAbility && held >= player.userAbility->buildingCapacity;
}

void ShowPropertyLimit() {
    if (CanResearchMoreCapacity()) {
        const std::string next = NextLevelText(ResearchType::PropertyCapacity);
        return AlertController::ShowResearchAlert(
            Translate("Property Limit Reached"),
            Translate("You'll need to complete some research in order to manage more properties") +
                (next.empty() ? "" : ". " + next));
    }
    AlertController::ShowBasicAlert(Translate("Property Limit Reached"),
                                    Translate("You have so many properties! Consider selling some cheaper properties "
                                              "before purchasing more real estate!"));
}

}  // namespace client
