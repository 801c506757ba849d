#include "client/app/samples.h"
#include "client/economy/online_store/bank_menu_panel.h"
#include "client/economy/online_store/promotions.h"
#include "client/frame/rules.h"
#include "client/map/hud/hud_samples.h"
#include "client/map/hud/main_scene_ui_controller.h"
#include "client/net/sample_data.h"
#include "client/property/sample_building.h"
#include "design/config/default_config.h"

namespace client {

namespace {

SaleBundleRef Bundle(const char* id) {
    UseSampleData();
    return Rules().Config().FindSaleBundleByBundleID(id);
}

}  // namespace

void AddOnlineStoreSamples(Samples& samples) {
    samples.Add("BankMenuPanel", [](engine::Object& parent, const SampleTexts&) {
        UseSampleData();
        OpenSampleHud(parent);
        ShowWithoutScene(*OpenPanel<BankMenuPanel>("BankMenuPanel"));
    });
    samples.Add("PromotionCell all offers", [](engine::Object& parent, const SampleTexts&) {
        UseSampleData();
        engine::Templates& templates = parent.GetRect()->GetScreen().templates;
        templates.Define("Offers", R"(<Grid columns="1" cellSize="310 170" gap="14" padding="25 0 20 0"/>)");
        engine::Object& offers = *templates.Create("Offers", parent);
        for (const auto& bundle : Rules().Config().inAppSale->saleSessions.Get()[0]->saleBundles)
            templates.Create("PromotionCell", offers)->Find<PromotionCell>()->UpdateCell(bundle, 0);
    });
    for (const char* id : {"dealoftheday", "welcomegift", "starterkit"})
        samples.Add("PromotionDetailsPanel " + std::string(id), [id](PromotionDetailPanel& panel, const SampleTexts&) {
            ShowWithoutScene(panel);
            panel.UpdateUI(Bundle(id));
        });
    samples.Add("MembershipDetailsPanel", [](MembershipDetailPanel& panel, const SampleTexts&) {
        ShowWithoutScene(panel);
        panel.UpdateUI(Bundle("member30"));
    });
}

}  // namespace client
