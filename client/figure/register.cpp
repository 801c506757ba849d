#include "client/figure/character_mini_panel.h"
#include "client/frame/module.h"

namespace client {

void AddFigureSamples(Samples& samples);

namespace {

void RegisterComponents(engine::Templates& templates) {
    templates.Register<CharacterMiniPanelContainerController>("CharacterMiniPanelContainerController");
}

}  // namespace

Module FigureModule() { return {.components = RegisterComponents, .samples = {AddFigureSamples}}; }

}  // namespace client
