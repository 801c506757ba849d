// What the player can answer, as large buttons.
#pragma once

#include "client/story/dialogue/tutorial_panel_controller.h"
#include "client/story/missions/mission_manager.h"

namespace client {

// As high as its text, which a player has to read to its end.
class ChoiceButton : public engine::Button {
public:
    void OnCreate() override {
        Button::OnCreate();
        wraps_ = true;
    }
    float ContentHeight(float width) override { return std::max(28.f, Block().Height(width)); }

protected:
    // Other buttons take their text's size from their height.
    engine::TextStyle Style() const override {
        engine::TextStyle style = GetRect().GetScreen().theme.GetText("buttonAmount");
        style.colour = Current().colour;
        return style;
    }
};

class NPCDialogueInteractButtonCellController : public engine::Component {
public:
    void UpdateUI(const MissionManager::Choice& choice, std::function<void()> clicked);
    void ButtonClicked() { clicked_(); }

    void Bind(engine::Binder& binder) override {
        BIND(binder, eventText, &NPCDialogueInteractButtonCellController::ButtonClicked);
    }

private:
    engine::Handle<engine::Button> eventText;
    MissionManager::Choice myModel;
    std::function<void()> clicked_;
};

class NPCDialogueButtonAreaController : public engine::Component, public DialogueChoices {
public:
    void UpdateSelections(const game::List<game::ZVChoiceToMissionEventDesignMap>& choices) override;
};

}  // namespace client
