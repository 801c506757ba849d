#include "client/property/tenants/eviction_alert.h"

#include "client/frame/alerts/alert_elements.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/rules.h"
#include "client/frame/text/translate.h"
#include "design/config/default_config.h"
#include "design/tables/tenant_design.h"
#include "model/user/user.h"

namespace client {

game::Ref<game::CostRewardObject> EvictionCost() {
    const auto cost = Rules().Config().tenantSetting->EvictTenantCostObject(Rules());
    return cost ? cost : std::make_shared<game::CostRewardObject>();
}

void ShowEvictionAlert(const std::string& question, std::function<void(bool)> answer) {
    ShowEvictionAlertForSale(question, 0, std::move(answer));
}

void ShowEvictionAlertForSale(const std::string& question, int64_t price, std::function<void(bool)> answer) {
    // An agreement is followed by the alert's dismissal: the first answer counts.
    const auto once = [answer, isOpen = std::make_shared<bool>(true)](bool agrees) {
        if (std::exchange(*isOpen, false)) answer(agrees);
    };
    const std::string title = Translate("Evict tenant"), agree = Translate("Evict");
    const auto cost = EvictionCost();
    if (cost->Gem() > 0)
        return AlertController::ShowSpendGemAlert(title, question, agree, cost->Gem(), std::bind_front(once, true),
                                                  std::bind_front(once, false));
    AlertController::ShowOptionAlert([&](ZVAlertPanel& alert) {
        AddTitleElement(alert, title);
        AddDescriptionElement(alert, question);
        AddCostRewardActionElement(alert, agree, *cost, [once, cost, price, &alert] {
            const bool canPay = price >= cost->Cash() || Rules().CurrentUser()->HasEnoughResources(Rules(), cost);
            if (!canPay) AlertController::ShowNotEnoughResourcesAlert(*cost);
            once(canPay);
            alert.DismissAlert();
        });
        AddDismissActionElement(alert, Translate("No"), std::bind_front(once, false));
    });
}

}  // namespace client
