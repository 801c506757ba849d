#include "client/app/samples.h"
#include "client/net/sample_data.h"
#include "client/story/dialogue/tutorial_panel_controller.h"

using namespace engine;

namespace client {

void AddMissionSamples(Samples& samples) {
    samples.Add("TutorialPanel with choices", [](TutorialPanelController& panel, const SampleTexts& texts) {
        UseSampleData();
        panel.SimpleShowStory({texts.message});
        panel.OnClick({});
        game::List<game::ZVChoiceToMissionEventDesignMap> choices = game::Empty;
        for (const std::string& title : {texts.message, texts.street, texts.person}) {
            const auto& choice = choices.Edit().emplace_back(std::make_shared<game::ZVChoiceToMissionEventDesignMap>());
            choice->choiceTitle = title;
            if (choices.size() == 2) choice->costString = "cash=999999999";
        }
        panel.DisplayChoices(choices);
    });
}

}  // namespace client
