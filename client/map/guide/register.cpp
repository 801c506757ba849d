#include "client/frame/module.h"
#include "client/map/guide/guide_panel_controller.h"
#include "client/map/guide/main_scene_guide_manager.h"
#include "client/map/guide/tip_notification_controller.h"
#include "client/map/guide/tip_notification_view.h"
#include "client/map/guide/tutorial_object.h"

using namespace engine;

namespace client {

void AddGuideSamples(Samples& samples);
void AddGuideSteps(ScriptSteps& steps);

namespace {

void RegisterComponents(Templates& templates) {
    templates.Register<GuidePanelController>("GuidePanelController");
    templates.Register<MainSceneGuideManager>("MainSceneGuideManager");
    templates.Register<TipNotificationActionButton>("TipNotificationActionButton");
    templates.Register<TipNotificationController>("TipNotificationController");
    templates.Register<TipNotificationProgressButton>("TipNotificationProgressButton");
    templates.Register<TipNotificationView>("TipNotificationView");
    templates.Attach<GuideHalt>("GuideHalt");
    templates.Attach<GuideRequireObject>("GuideRequireObject");
    templates.Attach<TutorialObject>("TutorialObject");
    templates.Attach<TutorialRequiredObject>("TutorialRequiredObject");
}

}  // namespace

Module GuideModule() {
    return {.components = RegisterComponents, .samples = {AddGuideSamples}, .steps = {AddGuideSteps}};
}

}  // namespace client
