#include "client/frame/alerts/alert_elements.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/testing/client_stage.h"
#include "client/testing/test_scene.h"

using namespace engine;
using namespace client;

namespace {

class AlertStage : public ClientStage {
public:
    TestScene& scene = TestScene::In(screen);
    AlertController& alerts = AlertController::Instance();
    std::vector<std::string> log;

    std::function<void()> Note(const std::string& entry) {
        return [=, this] { log.push_back(entry); };
    }
    Handle<ZVAlertPanel> Show(const std::function<void(ZVAlertPanel&)>& fill = {}) {
        Handle<ZVAlertPanel> shown;
        alerts.ShowAlert<ZVAlertPanel>("ZVAlertPanel", [&](ZVAlertPanel& alert) {
            shown = alert;
            if (fill) fill(alert);
        });
        return shown;
    }
    void TapText(const std::string& text) {
        for (Button* button : screen.Root().FindInTree<Button>())
            if (button->Text() == text) {
                const Vec2 middle = button->GetRect().ScreenArea().Middle();
                return Tap(Vec2{middle.x, screen.Size().y - middle.y});
            }
        FAIL("no button " << text);
    }
    bool IsBlocked() { return Find("greyScreen").GetRect()->takesTouches; }
    static constexpr Vec2 kBeside{10, 10};
};

}  // namespace

TEST_CASE_FIXTURE(AlertStage, "a question: the option runs its own action, every way out the dismiss action") {
    templates.Define("Behind", R"(<Button left="0" right="0" top="0" bottom="0"/>)");
    templates.Create("Behind", screen.Root())->Find<Button>()->clicked.Connect(Note("behind"));
    const auto ask = [&] {
        return Show([&](ZVAlertPanel& alert) {
            AddTitleElement(alert, "Sell?");
            AddOptionActionElement(alert, "Sell", [&] {
                log.push_back("sold");
                alert.DismissAlert();
            });
            AddOptionActionElement(alert, "Wait", Note("waited"));
            AddDismissActionElement(alert, "No", Note("dismissed"));
        });
    };
    const auto alert = ask();
    Frames(30);
    TapText("Wait");
    CHECK(alerts.IsAlertShown());
    for (int half = 0; half < 2; ++half) TapText("Sell");  // a double tap
    CHECK(log == std::vector<std::string>{"waited", "sold", "dismissed"});
    CHECK_FALSE(alerts.IsAlertShown());
    CHECK_FALSE(IsBlocked());
    CHECK(&Find("greyScreen").Find<Button>()->Current() == &theme.GetButton("greyScreen"));  // as it fades
    Frames(30);
    CHECK_FALSE(alert->GetObject().IsActive());

    log.clear();
    CHECK(ask() == alert);
    Tap(kBeside);  // the second half of a double tap
    CHECK(log.empty());
    Frames(30);
    Tap(kBeside);
    CHECK(log == std::vector<std::string>{"dismissed"});
    alert->DismissAlert();
    CHECK(log.size() == 1);
}

TEST_CASE_FIXTURE(AlertStage, "what the player must not dismiss stays until it is hidden") {
    const auto alert = Show([&](ZVAlertPanel& panel) {
        panel.UserDismissible = false;
        AddDismissActionElement(panel, "Ok", Note("dismissed"));
    });
    Frames(30);
    CHECK_FALSE(alerts.IsFocusedAlertUserDismissible());
    Tap(kBeside);
    CHECK(alert->IsShown());
    alerts.HideAllAlerts();
    CHECK(log.empty());
    CHECK(alerts.IsFocusedAlertUserDismissible());
    Frames(30);
    CHECK(Show()->UserDismissible);
}

TEST_CASE_FIXTURE(AlertStage, "alerts lie over each other and are used again in the order in which they were made") {
    const auto first = Show(), second = Show();
    CHECK(first != second);
    CHECK(alerts.GetFocusedAlert() == second.Get());
    alerts.DismissFocusedAlert();
    CHECK(alerts.GetFocusedAlert() == first.Get());
    CHECK(IsBlocked());
    alerts.DismissFocusedAlert();
    Frames(30);
    CHECK(Show() == first);
    CHECK(Show() == second);
}

TEST_CASE_FIXTURE(AlertStage, "an alert that a dismissal opens stays, and the screen stays grey") {
    Show([&](ZVAlertPanel& alert) { AddDismissActionElement(alert, "Ok", [&] { Show(); }); });
    Frames(30);
    Tap(kBeside);
    CHECK(alerts.IsAlertShown());
    CHECK(IsBlocked());
}

TEST_CASE_FIXTURE(AlertStage,
                  "an alert shown while another is being filled is another one, and a failure leaves no trace") {
    Handle<ZVAlertPanel> inner;
    const auto outer = Show([&](ZVAlertPanel&) { inner = Show(); });
    CHECK(inner != outer);
    alerts.HideAllAlerts();
    Frames(30);
    CHECK_THROWS(Show([&](ZVAlertPanel& alert) {
        AddTitleElement(alert, "Half");
        throw std::runtime_error("filled badly");
    }));
    Frames(1);
    CHECK_FALSE(alerts.IsAlertShown());
    CHECK(Show([](ZVAlertPanel& alert) { CHECK(alert.GetObject().FindInTree<TextAlertElement>(true).empty()); }));
}

TEST_CASE_FIXTURE(AlertStage, "an alert goes even if its actions fail") {
    int mistakes = 0;
    world.logError = [&](const std::string&) { ++mistakes; };
    Show([](ZVAlertPanel& alert) {
        alert.DismissAction = alert.CloseAction = [] { throw std::runtime_error("its panel has gone"); };
    });
    Frames(30);
    Tap(kBeside);
    CHECK(mistakes == 2);
    CHECK_FALSE(IsBlocked());
    CHECK_FALSE(alerts.IsAlertShown());
}

TEST_CASE_FIXTURE(AlertStage, "a text is shown as it is, whatever stands in it") {
    Show([](ZVAlertPanel& alert) { AddTitleElement(alert, "<b>{0}</b> %s"); });
    Frames(1);
    CHECK(Get<Label>("text").Text() == "<b>{0}</b> %s");
}

TEST_CASE_FIXTURE(AlertStage, "what is written into an alert reaches the caller") {
    std::string code;
    Show([&](ZVAlertPanel& alert) {
        AddRedeemActionElement(alert, "Redeem", [&](TextInput& input) { code = input.Text(); });
    });
    Frames(30);
    Tap("inputField");
    Type("GOLD-7");
    TapText("Redeem");
    CHECK(code == "GOLD-7");
}
