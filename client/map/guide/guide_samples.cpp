#include "client/app/samples.h"
#include "client/frame/text/translate.h"
#include "client/map/guide/main_scene_guide_manager.h"
#include "client/map/guide/tip_notification_controller.h"
#include "client/map/guide/tip_notification_view.h"
#include "client/map/hud/hud_samples.h"
#include "client/property/sample_building.h"
#include "engine/app.h"

using namespace engine;

namespace client {

namespace {

void AddTip(Samples& samples, const std::string& name, std::function<TipNotification(const SampleTexts&)> tip) {
    samples.Add("Tip " + name, [tip](Object& parent, const SampleTexts& texts) {
        const SampleBuilding house("m", texts);
        OpenSampleHud(parent).tipNotificationController->ShowNotification(tip(texts));
    });
}

}  // namespace

void AddGuideSamples(Samples& samples) {
    AddTip(samples, "with buttons", [](const SampleTexts& texts) {
        return TipNotification(texts.person + " : " + texts.message, TipNotificationType::Tenant, -1, -1,
                               std::vector<TipNotificationAction>{{{}, Translate("Ok")}, {{}, Translate("Cancel")}});
    });
    AddTip(samples, "with progress", [](const SampleTexts& texts) {
        constexpr Colour kLime{0x7be610ff};
        return TipNotification("Hi boss!", TipNotificationType::General, 101, -1,
                               std::vector<TipNotificationProgressAction>{{texts.message, {}, 2, 3, kLime},
                                                                          {texts.street, {}, 2, 2, kLime}});
    });
    samples.Add("Tip with a video", [](Object& parent, const SampleTexts& texts) {
        SampleBuilding house("m", texts);
        App::Current().services.videos.Request("player");
        auto& pig = *OpenSampleHud(parent).GetObject().FindInTree<TipNotificationView>().front();
        pig.Run(After(0.5, [&pig] { pig.PigClicked(); }));
    });
    samples.Add("Guide arrow and message", [](Object& parent, const SampleTexts& texts) {
        const SampleBuilding house("m", texts);
        MainSceneUIController& hud = OpenSampleHud(parent);
        hud.CreateGuideMessage("Driving to pick up location!", 0, false);
        hud.Run(After(1, [] { MainSceneGuideManager::instance->GuideToStep(GuideType::CollectRent); }));
    });
}

}  // namespace client
