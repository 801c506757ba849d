#include "client/frame/module.h"
#include "client/social/profile/profile_menu_panel.h"

using namespace engine;

namespace client {

void AddProfileSamples(Samples& samples);
void AddProfileSteps(ScriptSteps& steps);

namespace {

void RegisterComponents(Templates& templates) {
    templates.Register<ProfileMenuPanel>("ProfileMenuPanel");
    templates.Register<ProfileTabPanelController>("ProfileTabPanelController");
}

}  // namespace

Module ProfileModule() {
    return {.components = RegisterComponents, .samples = {AddProfileSamples}, .steps = {AddProfileSteps}};
}

}  // namespace client
