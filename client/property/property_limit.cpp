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

// A room that the player bids for needs its place, too.
std::ptrdiff_t PlacesTaken() {
    return std::ssize(Rules().CurrentUserDivisions()) + std::ssize(Rules().CurrentUser()->reservedResources);
}

bool IsAllThePlace(std::ptrdiff_t taken) {
    const auto& ability = Rules().CurrentUser()->userAbility;
    return ability && taken >= ability->buildingCapacity;
}

}  // namespace

bool HasReachedCapacity() { return IsAllThePlace(PlacesTaken()); }

bool HasReachedCapacityToBidFor(const ZVPropertyAuction& auction) {
    return IsAllThePlace(PlacesTaken() - (Rules().CurrentUser()->ReservedResourcesFor(auction) ? 1 : 0));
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
