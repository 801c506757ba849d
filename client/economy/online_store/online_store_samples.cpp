#include "client/app/samples.h"
#include "client/economy/online_store/bank_menu_panel.h"
#include "client/economy/online_store/promotions.h"
#include "client/frame/rules.h"
#include "client/map/hud/hud_samples.h"
#include "client/map/hud/main_scene_ui_controller.h"
#include "client/net/sample_data.h"
#include "client/property/sample_building.h"
#include "design/default_config.h"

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
