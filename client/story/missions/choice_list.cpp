#include "client/story/missions/choice_list.h"

#include "client/frame/lists/children.h"
#include "client/net/current.h"
#include "client/net/data_controller.h"
#include "design/names/vocabulary.h"
#include "model/user/user.h"

using namespace engine;

namespace client {

void NPCDialogueInteractButtonCellController::UpdateUI(const MissionManager::Choice& choice,
                                                       std::function<void()> clicked) {
    constexpr float kOutOfReach = .7f;
    myModel = choice;
    clicked_ = std::move(clicked);
    eventText->SetText(choice->choiceTitle.str());
    const DataController& data = *DataController::Instance();
    const game::ZVUser* player = CurrentPlayer();
    const bool isEnabled = player && player->IsMeetRequirement(data, choice->requirementString) &&
                           player->IsMeetRequirement(
                               data, game::ExpressionStringHelper::CostStringToRequirementString(choice->costString));
    eventText->SetInteractable(isEnabled);
    eventText->SetDear(!choice->costString.empty());
    GetObject().alpha = isEnabled ? 1 : kOutOfReach;
}

// All go as soon as one is chosen, until the server has answered.
void NPCDialogueButtonAreaController::UpdateSelections(
    const game::List<game::ZVChoiceToMissionEventDesignMap>& choices) {
    DestroyChildObjects(GetObject());
    for (const auto& choice : choices) {
        Object& cell = *GetRect().GetScreen().templates.Create("NPCDialogueInteractButtonCell", GetObject());
        cell.Find<NPCDialogueInteractButtonCellController>()->UpdateUI(choice, [this, choice] {
            UpdateSelections(game::Empty);
            if (const auto missions = MissionManager::instance) missions->SelectChoiceFromNpc(choice);
        });
    }
}

}  // namespace client
