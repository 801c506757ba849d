#include "client/app/samples.h"
#include "client/net/sample_data.h"
#include "client/story/dialogue/tutorial_panel_controller.h"
#include "engine/world.h"

using namespace engine;

namespace client {

void AddDialogueSamples(Samples& samples) {
    samples.Add("TutorialPanel", [](TutorialPanelController& panel, const SampleTexts& texts) {
        UseSampleData();
        panel.SimpleShowStory({texts.message});
        panel.OnClick({});
    });
}

}  // namespace client
