#include "client/app/samples.h"
#include "client/property/research/research_details_menu_panel.h"
#include "client/property/sample_building.h"
#include "design/designs.h"

namespace client {

using namespace game;

void AddResearchSamples(Samples& samples) {
    for (const bool isRunning : {false, true})
        samples.Add(isRunning ? "ResearchDetailsMenuPanel running" : "ResearchDetailsMenuPanel",
                    [=](ResearchDetailsMenuPanel& panel, const SampleTexts& texts) {
                        SampleBuilding house("m", texts);
                        if (isRunning) house.StartResearch("attic2", std::chrono::minutes(42));
                        ShowWithoutScene(panel);
                        panel.Init(house.data.GetDesigns().research.FindById("attic2"));
                    });
}

}  // namespace client
