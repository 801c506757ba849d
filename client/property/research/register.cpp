#include "client/frame/module.h"
#include "client/property/research/research_details_menu_panel.h"

namespace client {

void AddResearchSamples(Samples& samples);

namespace {

void RegisterComponents(engine::Templates& templates) {
    templates.Register<ProfileResearchTab>("ProfileResearchTab");
    templates.Register<ResearchCellController>("ResearchCellController");
    templates.Register<ResearchDetailsMenuPanel>("ResearchDetailsMenuPanel");
    templates.Register<ResearchScrollPanelController>("ResearchScrollPanelController");
}

}  // namespace

Module ResearchModule() { return {.components = RegisterComponents, .samples = {AddResearchSamples}}; }

}  // namespace client
