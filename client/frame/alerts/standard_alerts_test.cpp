#include "api/account/quorbit_account_service.h"
#include "client/cells/alert_elements.h"
#include "client/cells/property_alerts.h"
#include "client/frame/widgets/collapsible_panel.h"
#include "client/net/api_controller.h"
#include "client/testing/session_stage.h"
#include "design/costs/cost_reward_string.h"
#include "design/tables/item_design.h"
#include "engine/ui/scrolling/scroll_view.h"

using namespace engine;
using namespace client;

namespace {

using Alerts = AlertController;
using Texts = std::vector<std::string>;

struct AlertsStage : SessionStage {
    Texts log;
    std::function<void()> Note(const std::string& entry) {
        return [=, this] { log.push_back(entry); };
    }
    base::Ref<game::CostRewardObject> Things(const char* text) {
        return game::CostRewardStringHelper::ExtractFromString(data, text);
    }
    Object& Top() { return Handle(Alerts::GetFocusedAlert())->GetObject(); }
    void Choose(const std::string& text) {
        Frames(30);
        for (TextWidget* widget : Top().FindInTree<TextWidget>())
            if (widget->Text() == text && widget->GetObject().FindInParents<Button>()) {
                const Vec2 middle = widget->GetRect().ScreenArea().Middle();
                return Tap(Vec2{middle.x, screen.Size().y - middle.y});
            }
        FAIL("no button " << text);
    }
};

}  // namespace

TEST_CASE_FIXTURE(AlertsStage, "gems are spent if the player has them, else the bank is offered") {
    REQUIRE(Player().Gem() == 25);
    Alerts::ShowSpendGemAlert("Finish?", "Now.", "Finish", 25, Note("spent"), Note("gone"));
    Choose("Finish");
    CHECK(log == Texts{"spent", "gone"});
    CHECK(AlertsShown(*this).empty());

    log.clear();
    Alerts::ShowSpendGemAlert("Finish?", "Now.", "Finish", 26, Note("spent"), Note("gone"));
    Choose("Finish");
    CHECK(log == Texts{"gone"});
    CHECK(AlertsShown(*this) == Texts{"Not enough gems|You don't have enough gems! Would you like to visit the "
                                      "bank?|You need:|1|Go to Bank|No|"});
}

TEST_CASE_FIXTURE(AlertsStage, "of a cost only what is missing is listed, and the cost stays as it is") {
    const auto cost = Things("gem=20&&count(useritem:brick)=1500");
    Alerts::ShowNotEnoughResourcesAlert(*cost, "Too dear.");
    Alerts::ShowNotEnoughResourcesAlert(*Things("gem=30&&count(useritem:brick)=1"), "Too dear.");
    const Texts shown = AlertsShown(*this);
    REQUIRE(shown.size() == 2);
    CHECK(shown[0] == "Not Enough Resources|Too dear.|You need:|1.5k|Ok|");
    CHECK(Contains(shown[1], "You need:|5|Go to Bank"));

    Alerts::ShowOptionAlert([&](ZVAlertPanel& alert) {
        AddCostRewardElement(alert, "All", *cost).SetCostReward("One", game::CostRewardItem("cash", 1));
    });
    CHECK(cost->Gem() == 20);
    CHECK(cost->allItems.size() == 2);
}

TEST_CASE_FIXTURE(AlertsStage, "an error's details unfold, can be scrolled to their end, and are open the next time") {
    std::string details;
    for (int i = 0; i < 60; ++i) details += "line\n";
    Alerts::ShowCollapsibleAlert("Oops", "No.", "Detailed Error", details, Note("reload"));
    Choose("Detailed Error");
    Frames(30);
    const Rect& text = Top().FindInTree<Label>().back()->GetRect();
    const Area view = Top().FindInTree<ScrollView>().front()->GetRect().ScreenArea();
    CHECK(text.ScreenArea().End() > screen.Size().y);
    for (int i = 0; i < 6; ++i) Drag({180, screen.Size().y - view.End() + 10}, {0, 200}, 10);
    Frames(90);
    CHECK(text.ScreenArea().End() <= view.End());
    Press("Escape");
    CHECK(log == Texts{"reload"});

    Frames(30);
    Alerts::ShowCollapsibleAlert("Oops", "No.", "Detailed Error", "short");
    CHECK(Top().FindInTree<CollapsiblePanel>().front()->IsOpen());
}

TEST_CASE_FIXTURE(AlertsStage, "the wait for a position survives taps and the back key") {
    Handle<ZVAlertPanel> waiting;
    Alerts::ShowGPSWaitAlert([&](ZVAlertPanel& alert) { waiting = alert; });
    Frames(30);
    Tap(Vec2{5, 5});
    Press("Escape");
    CHECK(waiting->IsShown());
}

TEST_CASE_FIXTURE(AlertsStage, "an alert that is used again has the pig back") {
    Alerts::ShowBasicAlert("Comfort", "Soft.", "sofa", Colour{0x112233ff});
    auto& alert = *Top().Find<ZVAlertPanel>();
    Choose("Ok");
    Frames(30);
    Alerts::ShowErrorAlert("Oops", "No room.");
    REQUIRE(&Top() == &alert.GetObject());
    CHECK(alert.IconColor() == Colour());
    CHECK(Find("iconImage").IsActive());
    CHECK(Contains(services.analytics.Latest().back(), "server_error"));
}

TEST_CASE_FIXTURE(AlertsStage, "rewards come one by one and go by themselves, each showing by its own clock") {
    Alerts::ShowRewardAlert(*Things("cash=1"));
    Frames(30);
    Tap(Vec2{180, 320});
    CHECK(AlertsShown(*this).empty());
    Frames(30);

    Alerts::ShowRewardAlert(*Things("cash=1&&gem=2&&count(useritem:sofa)=1"));
    Frames(46);
    const auto cells = Top().FindInTree<CostRewardCell>();
    REQUIRE(cells.size() == 3);
    CHECK(cells[1]->GetObject().alpha == 1);
    CHECK(cells[2]->GetObject().alpha == 0);
    Frames(143);
    CHECK(AlertsShown(*this).size() == 1);
    Frames(6);
    CHECK(AlertsShown(*this).empty());

    Alerts::ShowOnlineStoreRewardsAlert("no such bundle");
    CHECK(AlertsShown(*this).empty());
    Alerts::ShowOnlineStoreRewardsAlert("starterkit");
    CHECK(AlertsShown(*this).at(0).starts_with("Rewards!|"));
}

TEST_CASE_FIXTURE(AlertsStage, "the way to a verified account") {
    CHECK(Alerts::ShowRegisterAlert());
    Choose("Register");
    CHECK(MenuPanelController::IsMenuPanelOpen());

    Player().quorId = "mira";
    server.Refuse(::api::sendEmailVerificationLink, "No such address.");
    CHECK(Alerts::ShowRegisterAlert());
    Choose("Verify Email");
    Frames(3);
    REQUIRE(AlertsShown(*this).size() == 1);
    CHECK(Contains(AlertsShown(*this)[0], "No such address."));
    Choose("Ok");

    server.Accept(::api::sendEmailVerificationLink);
    Alerts::ShowVerifyEmailLinkAlert();
    Choose("I've clicked the link");
    CHECK(scene.reloads == 1);

    Player().isEmailVerified = true;
    CHECK_FALSE(Alerts::ShowRegisterAlert());
    CHECK(AlertsShown(*this).empty());
}

TEST_CASE_FIXTURE(AlertsStage, "a late answer to logging out does not dismiss another alert") {
    std::function<void(const web::Answer&)> answer;
    api.transport = [&](web::Request, auto done) { answer = done; };
    Alerts::ShowLogoutAlert();
    Choose("Logout");
    CHECK(AlertsShown(*this) == Texts{"Logging Out...|"});
    SUBCASE("in time") {
        answer({.status = 200, .body = "{}"});
        CHECK(AlertsShown(*this).empty());
    }
    SUBCASE("late") {
        Press("Escape");
        Frames(30);
        for (int i = 0; i < 2; ++i) Alerts::ShowBasicAlert("News", "", Note("dismissed"));
        answer({.status = 200, .body = "{}"});
        CHECK(log.empty());
    }
}

TEST_CASE_FIXTURE(AlertsStage, "who is reported is blocked, whatever their name is made of") {
    Alerts::ShowReportUserAlert("<b>{0}", "player-2");
    Choose("Report Abuse");
    CHECK_FALSE(data.IsUserBlocked("player-2"));
    Choose("Spam");
    CHECK(data.IsUserBlocked("player-2"));
    CHECK(AlertsShown(*this) == Texts{"User Reported|<b>{0} has been reported!|Ok|"});
}

TEST_CASE_FIXTURE(AlertsStage, "a link is copied, and the game quits only on a yes") {
    Alerts::ShowOptionAlert([](ZVAlertPanel& alert) { AddCopyLinkElement(alert, "https://example.com/a"); });
    Choose("");
    CHECK(device.Clipboard() == "https://example.com/a");
    Press("Escape");
    Press("Escape");
    Choose("No");
    CHECK_FALSE(HasQuit());
    Press("Escape");
    Choose("Yes");
    CHECK(HasQuit());
}

TEST_CASE_FIXTURE(AlertsStage, "an alert tells what a room lacks, and leads to renovating it") {
    struct Renovation : MenuPanel, Renovating {
        void Renovate(const RenovateSettings& settings) override { settings.RefreshRequestAction(); }
    };
    templates.Register<Renovation>("Renovation");
    templates.Define("DivisionEditItemsMenuPanel", "<Renovation/>");
    Alerts::ShowOptionAlert([&](ZVAlertPanel& alert) {
        const game::BuildingDesignFactorRequirement needed({{"comfort", 1}, {"food", 25}});
        AddAttributeElement(alert, "You need:", data.GetDesigns().items.FindById("sofa"), needed);
        AddRenovateActionElement(alert, {.RefreshRequestAction = Note("renovating")}, Note("pressed"));
    });
    CHECK(Top().FindInTree<AttributeCell>().size() == 1);
    Choose("Renovate");
    CHECK(log == Texts{"renovating", "pressed"});
}
