#include "client/app/samples.h"
#include "client/cells/property_alerts.h"
#include "client/frame/alerts/alert_elements.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/text/translate.h"
#include "client/net/sample_data.h"
#include "client/net/start/loading_scene.h"
#include "design/costs/cost_reward_string.h"
#include "design/tables/item_design.h"
#include "design/tables/tenant_design.h"
#include "model/division/division.h"

namespace client {

namespace {

using Alerts = AlertController;
using Texts = const SampleTexts&;

void Add(Samples& samples, const std::string& name, const std::function<void(Texts)>& show) {
    samples.Add(name + " alert", [=](engine::Object&, Texts texts) {
        UseSampleData();
        show(texts);
    });
}

void AddFilled(Samples& samples, const std::string& name, const std::function<void(ZVAlertPanel&, Texts)>& fill) {
    Add(samples, name, [=](Texts texts) { Alerts::ShowOptionAlert([&](ZVAlertPanel& alert) { fill(alert, texts); }); });
}

base::Ref<game::CostRewardObject> Things(const char* text) {
    return game::CostRewardStringHelper::ExtractFromString(UseSampleData(), text);
}

void AddMessages(Samples& samples) {
    Add(samples, "Basic", [](Texts texts) { Alerts::ShowBasicAlert(texts.person, texts.message); });
    Add(samples, "Icon", [](Texts) {
        Alerts::ShowBasicAlert(Translate("Comfort"), Translate("Soft things make tenants stay longer."), "sofa",
                               engine::App::Current().theme.GetColour("attribute"));
    });
    for (const bool isOpen : {false, true})
        Add(samples, isOpen ? "Unfolded error" : "Error", [isOpen](Texts texts) {
            engine::App::Current().settings.SetInt("CollapsiblePanelPref_CollapsibleTextElement", isOpen);
            Alerts::ShowCollapsibleAlert(
                Translate("Oops") + " (500)", texts.message, Translate("Detailed Error"),
                "POST https://api.example.com/api/v1/DivisionService/CollectRental?d=0123456789abcdef\n" +
                    texts.street);
        });
    Add(samples, "GPS prompt", [](Texts) { Alerts::ShowGPSPrompt(); });
    Add(samples, "GPS wait", [](Texts) { Alerts::ShowGPSWaitAlert(); });
    Add(samples, "Waiting", [](Texts) { Alerts::ShowFullScreenIndicatorBlockAlert(); });
}

void AddQuestions(Samples& samples) {
    Add(samples, "Spend gems", [](Texts texts) {
        Alerts::ShowSpendGemAlert(Translate("Finish now?"), texts.message, Translate("Finish"), 12, {});
    });
    Add(samples, "Buy gems", [](Texts) { Alerts::ShowBuyGemsAlert(120); });
    Add(samples, "Not enough", [](Texts) {
        Alerts::ShowNotEnoughResourcesAlert(
            *Things("cash=99000000&&count(useritem:brick)=40&&count(useritem:plank)=12&&count(useritem:steelbeam)=3&&"
                    "count(useritem:goldleaf)=1&&count(useritem:sofa)=2"));
    });
    Add(samples, "VIP", [](Texts) { Alerts::ShowOnlyVIPPurchaseAlert(); });
    Add(samples, "Register", [](Texts) { Alerts::ShowRegisterAlert(); });
    Add(samples, "Logout", [](Texts) { Alerts::ShowLogoutAlert(); });
    Add(samples, "Report user", [](Texts texts) { Alerts::ShowReportUserAlert(texts.person, "player-2"); });
    Add(samples, "Report abuse", [](Texts texts) { Alerts::ShowReportAbuseAlert(texts.person, "player-2"); });
    Add(samples, "Drone", [](Texts) { Alerts::ShowDroneRefillAlert(); });
    Add(samples, "Research",
        [](Texts texts) { Alerts::ShowResearchAlert(Translate("Research needed"), texts.message); });
    Add(samples, "Quit", [](Texts) { Alerts::ShowQuitAlert(); });
}

void AddElements(Samples& samples) {
    AddFilled(samples, "Long", [](ZVAlertPanel& alert, Texts texts) {
        std::string message;
        for (int i = 0; i < 30; ++i) message += texts.message + " ";
        alert.DefaultIconType = AlertIconType::SleepingPig;
        AddTexts(alert, texts.company, message);
        AddOptionActionElement(alert, Translate("I've clicked the link"), {});
        AddDismissActionElement(alert, Translate("Cancel"));
    });
    AddFilled(samples, "Redeem", [](ZVAlertPanel& alert, Texts) {
        alert.DefaultIconType = AlertIconType::Gift;
        AddTitleElement(alert, Translate("Redeem a code"));
        AddRedeemActionElement(alert, Translate("Redeem"), {});
        AddDismissActionElement(alert, Translate("Cancel"));
    });
    AddFilled(samples, "Share", [](ZVAlertPanel& alert, Texts) {
        alert.DefaultIconType = AlertIconType::Share;
        AddTitleElement(alert, Translate("Invite your friends"));
        AddCopyLinkElement(alert, "https://example.com/invite/a-long-code-1234567");
        AddCostRewardCenterElement(alert, Translate("You both get"), {"gem", 20});
        AddButtonImageAlertActionElement(alert, Translate("Redeem a code"), AlertIconStyle::Redeem, {});
        AddDismissActionElement(alert, Translate("Ok"));
    });
    AddFilled(samples, "Price", [](ZVAlertPanel& alert, Texts texts) {
        alert.DefaultIconType = AlertIconType::LovePig;
        AddTexts(alert, texts.company, texts.street);
        AddCostRewardActionElement(alert, Translate("Upgrade now"), *Things("cash=18500&&count(useritem:brick)=4"), {});
        AddDismissActionElement(alert, Translate("No"));
    });
}

void AddPropertyAlerts(Samples& samples) {
    AddFilled(samples, "Renovate", [](ZVAlertPanel& alert, Texts texts) {
        const auto sofa = UseSampleData().GetDesigns().items.FindById("sofa");
        const game::BuildingDesignFactorRequirement needed({{"comfort", 400}, {"food", 25}, {"luxury", 8}});
        AddTitleElement(alert, texts.company);
        AddAttributeElement(alert, Translate("You have:"), sofa);
        AddAttributeElement(alert, Translate("You need:"), sofa, needed);
        AddRenovateActionElement(alert, {}, {});
        AddDismissActionElement(alert, Translate("Cancel"));
    });
    Add(samples, "Tenant's gift", [](Texts texts) {
        Alerts::ShowTetantRewardAlert(*UseSampleData().GetDesigns().tenants.FindById("greataunt"), game::ZVDivision(),
                                      *Things("cash=450&&gem=1&&count(useritem:teapot)=1"), texts.message);
    });
}

}  // namespace

void AddAlertSamples(Samples& samples) {
    AddMessages(samples);
    AddQuestions(samples);
    AddElements(samples);
    AddPropertyAlerts(samples);
    Add(samples, "Reward",
        [](Texts) { Alerts::ShowRewardAlert(*Things("cash=12450&&gem=5&&count(useritem:sofa)=1")); });
    Add(samples, "Many rewards", [](Texts texts) {
        Alerts::ShowRewardAlert(
            *Things("count(useritem:beanbag)=2&&count(useritem:armchair)=1&&count(useritem:sofa)=1&&count(useritem:"
                    "ornatefish)=1&&count(useritem:butlerrobot)=1&&count(useritem:chocolatefountain)=1&&xp=150"),
            texts.company);
    });
    samples.Add("LoadingScene", [](LoadingSceneController&, const SampleTexts&) {
        LoadingPanelController::Instance()->LoadToNumber(64);
    });
    samples.Add("EULAPage", [](EULAPageController&, const SampleTexts&) {});
}

}  // namespace client
