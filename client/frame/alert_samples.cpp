#include "client/frame/alert_elements.h"
#include "client/frame/loading_scene.h"
#include "client/frame/standard_alerts.h"
#include "client/frame/text/translate.h"
#include "client/samples.h"

namespace client {

namespace {

using Fill = std::function<void(ZVAlertPanel&, const SampleTexts&)>;

void AddAlert(Samples& samples, const std::string& name, const std::string& templateName, const Fill& fill) {
    samples.Add(name, [=](engine::Object&, const SampleTexts& texts) {
        AlertController::Instance().ShowAlert<ZVAlertPanel>(templateName, [&](ZVAlertPanel& alert) { fill(alert, texts); });
    });
}

}  // namespace

void AddAlertSamples(Samples& samples) {
    AddAlert(samples, "Message alert", "ZVAlertPanel", [](ZVAlertPanel& alert, const SampleTexts& texts) {
        AddTitleElement(alert, Translate("Message from {0}", texts.person));
        AddDescriptionElement(alert, texts.message);
        AddDismissActionElement(alert, Translate("Ok"));
    });
    AddAlert(samples, "Question alert", "ZVAlertPanel", [](ZVAlertPanel& alert, const SampleTexts& texts) {
        alert.DefaultIconType = AlertIconType::LovePig;
        AddTitleElement(alert, Translate("User: {0}", texts.person));
        AddDescriptionElement(alert, Translate("What would you like to do?"));
        AddOptionActionElement(alert, Translate("Ignore User"), {});
        AddOptionActionElement(alert, Translate("Report Abuse"), {});
        AddDismissActionElement(alert, Translate("Cancel"));
    });
    AddAlert(samples, "Long alert", "ZVAlertPanel", [](ZVAlertPanel& alert, const SampleTexts& texts) {
        alert.DefaultIconType = AlertIconType::SleepingPig;
        AddTitleElement(alert, texts.company);
        std::string message;
        for (int i = 0; i < 30; ++i) message += texts.message + " ";
        AddDescriptionElement(alert, message);
        AddOptionActionElement(alert, Translate("I've clicked the link"), {});
        AddDismissActionElement(alert, Translate("Cancel"));
    });
    AddAlert(samples, "Icon alert", "ZVAlertPanel", [](ZVAlertPanel& alert, const SampleTexts&) {
        alert.IconSprite = "sofa";
        alert.SetIconColor(alert.GetRect().GetScreen().theme.GetColour("attribute"));
        AddTitleElement(alert, Translate("Comfort"));
        AddDescriptionElement(alert, Translate("Soft things make tenants stay longer."));
        AddDismissActionElement(alert, Translate("Ok"));
    });
    AddAlert(samples, "Redeem alert", "ZVAlertPanel", [](ZVAlertPanel& alert, const SampleTexts&) {
        alert.DefaultIconType = AlertIconType::Gift;
        AddTitleElement(alert, Translate("Redeem a code"));
        AddRedeemActionElement(alert, Translate("Redeem"), {});
        AddDismissActionElement(alert, Translate("Cancel"));
    });
    AddAlert(samples, "Share alert", "ZVAlertPanel", [](ZVAlertPanel& alert, const SampleTexts&) {
        alert.DefaultIconType = AlertIconType::Share;
        AddTitleElement(alert, Translate("Invite your friends"));
        AddCopyLinkElement(alert, "https://example.com/invite/a-long-code-1234567");
        AddDismissActionElement(alert, Translate("Ok"));
    });
    AddAlert(samples, "GPS alert", "GPSAlertPanel", [](ZVAlertPanel& alert, const SampleTexts&) {
        alert.DefaultIconType = AlertIconType::None;
        AddTitleElement(alert, Translate("GPS Location"));
        AddDescriptionElement(alert, Translate("Waiting for GPS to activate..."));
    });
    samples.Add("LoadingScene", [](LoadingSceneController&, const SampleTexts&) {
        LoadingPanelController::Instance()->LoadToNumber(64);
    });
    samples.Add("EULAPage", [](EULAPageController&, const SampleTexts&) {});
    samples.Add("Waiting alert", [](engine::Object&, const SampleTexts&) {
        AlertController::Instance().ShowAlert<FullScreenUpdateIndicatorAlert>("FullScreenUpdatingIndicator");
    });
}

}  // namespace client
