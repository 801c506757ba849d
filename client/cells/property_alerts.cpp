#include "client/cells/property_alerts.h"

#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/audio/sound_manager.h"
#include "client/frame/open_panel.h"
#include "design/tables/tenant_design.h"
#include "model/division/division.h"

using namespace engine;

namespace client {

// --- Attributes

void AttributeAlertElement::SetAttributes(const std::string& label, Holders attributes,
                                          const Requirements& requirements) {
    _attributes = std::move(attributes);
    std::erase(_attributes, nullptr);
    _requirements = requirements;
    SetText(label);
}

void AttributeAlertElement::UpdateElement() {
    TextAlertElement::UpdateElement();
    AttributeCellController::Holders holders;
    for (const auto& holder : _attributes) holders.push_back(holder.get());
    if (_requirements) attributeCellController->UpdateAttributeRequirement(holders, *_requirements);
    else if (!holders.empty()) attributeCellController->UpdateAttributes(*holders.front(), false);
}

void AttributeAlertElement::Bind(Binder& binder) {
    TextAlertElement::Bind(binder);
    BIND(binder, attributeCellController);
}

AttributeAlertElement& AddAttributeElement(Alert& alert, const std::string& label,
                                           base::Ref<const game::IAttribute> attribute,
                                           const AttributeAlertElement::Requirements& requirements) {
    return AddAttributeElement(alert, label, AttributeAlertElement::Holders{std::move(attribute)}, requirements);
}

AttributeAlertElement& AddAttributeElement(Alert& alert, const std::string& label,
                                           AttributeAlertElement::Holders attributes,
                                           const AttributeAlertElement::Requirements& requirements) {
    auto& element = AddContent<AttributeAlertElement>(alert, AlertController::AttributeElement);
    element.SetAttributes(label, std::move(attributes), requirements);
    return element;
}

// --- Renovating

void RenovateButton::RenovateButtonPressed() {
    if (auto* panel = OpenPanel<Renovating>("DivisionEditItemsMenuPanel")) panel->Renovate(*this);
}

void RenovateAlertActionElement::SetRenovateSettings(RenovateSettings settings) {
    static_cast<RenovateSettings&>(*renovateButton) = std::move(settings);
    SetLabelText(base::Translate("Renovate"));
}

void RenovateAlertActionElement::InvokeAction() {
    renovateButton->RenovateButtonPressed();
    GenericAlertActionElement::InvokeAction();
}

void RenovateAlertActionElement::Bind(Binder& binder) {
    GenericAlertActionElement::Bind(binder);
    BIND(binder, renovateButton);
}

RenovateAlertActionElement& AddRenovateActionElement(Alert& alert, RenovateSettings settings,
                                                     std::function<void()> action) {
    auto& element =
        AddAction<RenovateAlertActionElement>(alert, AlertController::RenovateActionElement, std::move(action));
    element.SetRenovateSettings(std::move(settings));
    return element;
}

// --- A tenant's gift

void RewardTenantAlertPanel::SetTenantAvatar(const game::ZVTenantDesign& tenantDesign,
                                             const game::ZVDivision& division) {
    // By now somebody else may live there.
    if (tenantDesign.HasDesignTag("friendtenant"))
        return tenantAvatar->ShowPlayer(division.lastFriendTenantUserId.str());
    ApplyImageOn(*tenantAvatar, tenantDesign, &division);
}

void RewardTenantAlertPanel::ShowAlert() {
    RewardAlertPanel::ShowAlert();
    FadeIn(*rewardCanvasGroup, 0.2);
}

void RewardTenantAlertPanel::Bind(Binder& binder) {
    RewardAlertPanel::Bind(binder);
    BIND(binder, rewardCanvasGroup, tenantAvatar);
}

void AlertController::ShowTetantRewardAlert(const game::ZVTenantDesign& tenantDesign, const game::ZVDivision& division,
                                            const game::CostRewardObject& costObject, const std::string& titleMessage) {
    SoundManager::PlayClaimSound();
    Instance().ShowAlert<RewardTenantAlertPanel>("ZVRewardAlertPanelExtension", [&](RewardTenantAlertPanel& alert) {
        alert.Init(titleMessage, costObject);
        alert.SetTenantAvatar(tenantDesign, division);
    });
}

}  // namespace client
