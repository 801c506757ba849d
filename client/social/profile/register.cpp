#include "client/frame/module.h"
#include "client/social/profile/journal.h"
#include "client/social/profile/profile_menu_panel.h"
#include "client/social/profile/public_profile_menu_panel.h"
#include "client/social/profile/user_profile_panel_controller.h"

using namespace engine;

namespace client {

void AddProfileSamples(Samples& samples);
void AddProfileSteps(ScriptSteps& steps);

namespace {

void RegisterComponents(Templates& templates) {
    templates.Register<JournalCellController>("JournalCellController");
    templates.Register<JournalScrollPanelController>("JournalScrollPanelController");
    templates.Register<ProfileJournalTab>("ProfileJournalTab");
    templates.Register<ProfileMenuPanel>("ProfileMenuPanel");
    templates.Register<ProfileTabPanelController>("ProfileTabPanelController");
    templates.Register<PublicProfileMenuPanel>("PublicProfileMenuPanel");
    templates.Register<PublicProfileTabPanelController>("PublicProfileTabPanelController");
    templates.Register<UserProfilePanelController>("UserProfilePanelController");
}

}  // namespace

Module ProfileModule() {
    return {.components = RegisterComponents, .samples = {AddProfileSamples}, .steps = {AddProfileSteps}};
}

}  // namespace client
