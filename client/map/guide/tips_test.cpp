#include "api/account/user_service.h"
#include "client/app/script/sight.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/map/guide/tip_notification_controller.h"
#include "client/map/guide/tip_notification_view.h"
#include "client/map/hud/main_scene_ui_controller.h"
#include "client/net/ads/ad_manager.h"
#include "client/net/sample_data.h"
#include "client/property/sample_building.h"
#include "client/testing/client_stage.h"

using namespace client;
using namespace engine;
using namespace std::chrono_literals;

namespace {

using Type = TipNotificationType;
using Pig = TipNotificationView::Pig;

struct TipStage : ClientStage {
    SampleBuilding house{"m"};
    MainSceneUIController& hud = *templates.Create("MainSceneUI", screen.Root())->Find<MainSceneUIController>();
    TipNotificationController& tips = *hud.tipNotificationController;
    TipNotificationView& pig = Get<TipNotificationView>("tipNotificationView");

    void Wait(double seconds) { Frames(static_cast<int>(seconds / kFrame + 0.5)); }
    std::string Said() { return pig.IsShown ? Get<Label>("notificationText").Text() : ""; }
    void Use(const std::string& widget) {
        const Sighting sighting = LookFor(screen, widget);
        REQUIRE_MESSAGE(sighting.object, sighting.whyNot);
        Tap(sighting.point);
    }
};

}  // namespace

TEST_CASE_FIXTURE(TipStage, "tips wait for alerts, then come by priority and stay for their time") {
    AdManager::currentAdHandler = nullptr;  // or the pig would offer a video
    AlertController::ShowBasicAlert("Stop", "Read this first");
    tips.ShowNotification({"general", Type::General});
    tips.ShowNotification({"tenant", Type::Tenant});
    tips.ShowNotification({"account", Type::Account});
    tips.ShowNotification({"urgent", Type::General, 101, 0});
    tips.ShowNotification({"button", Type::Reward, 50, 1000, {TipNotificationAction{}}});
    Wait(2);
    CHECK(Said() == "");
    AlertController::Instance().DismissAllAlerts();
    const std::pair<std::string, double> expected[] = {
        {"urgent", 0.7}, {"button", 10.7}, {"account", 10.7}, {"tenant", 5.7}, {"general", 5.7}};
    for (const auto& [text, seconds] : expected) {
        for (int i = 0; i < 60 && Said() == ""; ++i) Frames(1);
        int frames = 0;
        for (; Said() == text && frames < 1000; ++frames) Frames(1);
        CHECK_MESSAGE(std::abs(frames * kFrame - seconds) < 0.06, text);
    }
    Frames(1);
    CHECK(pig.PigState == Pig::Sleeping);
}

TEST_CASE_FIXTURE(TipStage, "a tip that is closed early acts once, and does not cut the next one short") {
    int acted = 0;
    const TipNotificationAction action{[&] { ++acted; }, "Do it"};
    std::string button = "\"Do it\"";
    SUBCASE("a button") { tips.ShowNotification({"first", Type::Tenant, -1, -1, {action}}); }
    SUBCASE("a row") {
        const std::vector<TipNotificationProgressAction> rows{{"begun", {}, 1, 4, {0x7be610ff}},
                                                              {"done", action, 0, 0}};
        tips.ShowNotification({"first", Type::Tenant, -1, -1, rows});
        Wait(1);
        CHECK(Get<Label>("progressText").Text() == "<color=#7BE610>1</color>");
        CHECK(RectOf("progressBarRectTransform").Size().x * 4 ==
              doctest::Approx(RectOf("progressBarBackgroundRectTransform").Size().x));
        button = "\"Completed!\"";
    }
    tips.ShowNotification({"second", Type::General});
    Wait(7);
    const Vec2 point = LookFor(screen, button).point;
    Tap(point);
    Tap(point);
    CHECK(acted == 1);
    Wait(5.5);
    CHECK(Said() == "second");
}

TEST_CASE_FIXTURE(TipStage, "a tip that a talk interrupts comes again afterwards, unless it has become untrue") {
    AdManager::currentAdHandler = nullptr;
    bool isOutdated = false;
    TipNotification tip("wish", Type::Tenant);
    tip.IsOutdated = [&] { return isOutdated; };
    tips.ShowNotification(tip);
    const auto talk = [&] {
        Wait(2);
        REQUIRE(Said() == "wish");
        tips.Hold(true);
        Wait(6);
        CHECK(Said() == "");
        tips.Hold(false);
    };
    talk();
    talk();
    isOutdated = true;
    Wait(2);
    CHECK(Said() == "");
}

TEST_CASE_FIXTURE(TipStage, "the pig offers a video, and rests after it was declined or watched") {
    std::string watched;
    services.videos.play = nullptr;
    services.videos.watched = [&](const std::string&, const std::string& purpose) { watched = purpose; };
    const auto offersAfter = [&](std::chrono::seconds time) {
        services.videos.Request("player");
        const auto login = SampleLogin(house.data.GetDesigns(), "Mira");
        login->timeDiffInSeconds = house.data.TimeDiffInSeconds() + time.count();
        house.data.PopulateUserData(*login);
        Wait(0.5);
        return pig.PigState == Pig::Reward;
    };
    REQUIRE(offersAfter(0s));
    for (int i = 0; i < 2; ++i) Tap("pig");
    Wait(1);
    CHECK(pig.IsShown);
    Use("pig");
    CHECK_FALSE(offersAfter(290s));
    CHECK_FALSE(pig.IsShown);
    REQUIRE(offersAfter(20s));
    Use("pig");
    Wait(1);
    Use("watchButton");
    Wait(0.5);
    CHECK(watched == "InstantPigReward");
    CHECK_FALSE(offersAfter(50s));
    CHECK(offersAfter(20s));
}

TEST_CASE_FIXTURE(TipStage,
                  "a guide message shows its seconds once, closes a second after them, and replaces another") {
    const auto shown = [&] {
        std::string texts;
        for (const auto& panel : Find("guideMessages").Children()) texts += panel->FindInTree<Label>().at(0)->Text();
        return texts;
    };
    hud.CreateGuideMessage("Stay", 0, true);
    Wait(5);
    CHECK(shown() == "Stay");
    hud.CreateGuideMessage("Go", 2, true);
    Wait(0.9);
    CHECK(shown() == "Go\n(2)");
    Wait(2);
    CHECK(shown() == "Go");
    Wait(0.5);
    CHECK(shown() == "");
}
