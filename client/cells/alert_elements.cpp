#include "client/cells/alert_elements.h"

#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/rules.h"
#include "engine/app.h"
#include "model/user/user.h"

using namespace engine;
using game::CostRewardItem;
using game::CostRewardObject;

namespace client {

namespace {

template <class Cost>
CostRewardAlertElement& AddRow(Alert& alert, const char* name, const std::string& label, const Cost& cost) {
    auto& element = AddContent<CostRewardAlertElement>(alert, name);
    element.SetCostReward(label, cost);
    return element;
}

template <class Cost> CostRewardAlertActionElement& AddPriceButton(Alert& alert, const std::string& text,
                                                                   const Cost& cost, std::function<void()> action) {
    auto& element =
        AddAction<CostRewardAlertActionElement>(alert, AlertController::CostRewardActionElement, std::move(action));
    element.SetCostReward(text, cost);
    return element;
}

}  // namespace

// --- A row

void CostRewardAlertElement::SetCostReward(const std::string& label, const CostRewardObject& costReward) {
    _costRewardItems = costReward.allItems;
    SetText(label);
}

void CostRewardAlertElement::SetCostReward(const std::string& label, const CostRewardItem& costReward) {
    _costRewardItems = {base::Clone(costReward)};
    SetText(label);
}

void CostRewardAlertElement::UpdateElement() {
    TextAlertElement::UpdateElement();
    costRewardCellController->UpdateRewards(_costRewardItems);
}

void CostRewardAlertElement::Bind(Binder& binder) {
    TextAlertElement::Bind(binder);
    BIND(binder, costRewardCellController);
}

CostRewardAlertElement& AddCostRewardElement(Alert& alert, const std::string& label, const CostRewardObject& cost) {
    return AddRow(alert, AlertController::CostRewardElement, label, cost);
}

CostRewardAlertElement& AddCostRewardElement(Alert& alert, const std::string& label, const CostRewardItem& cost) {
    return AddRow(alert, AlertController::CostRewardElement, label, cost);
}

CostRewardAlertElement& AddCostRewardCenterElement(Alert& alert, const std::string& label, const CostRewardItem& cost) {
    return AddRow(alert, AlertController::CostRewardCenterElement, label, cost);
}

// --- A button with a price

void CostRewardAlertActionElement::SetCostReward(const std::string& text, const CostRewardObject& costReward) {
    SetLabelText(text);
    costRewardCellController->UpdateRewards(costReward.allItems);
}

void CostRewardAlertActionElement::SetCostReward(const std::string& text, const CostRewardItem& costReward) {
    SetLabelText(text);
    costRewardCellController->UpdateReward(costReward);
}

void CostRewardAlertActionElement::Bind(Binder& binder) {
    GenericAlertActionElement::Bind(binder);
    BIND(binder, costRewardCellController);
}

CostRewardAlertActionElement& AddCostRewardActionElement(Alert& alert, const std::string& text,
                                                         const CostRewardObject& cost, std::function<void()> action) {
    return AddPriceButton(alert, text, cost, std::move(action));
}

CostRewardAlertActionElement& AddCostRewardActionElement(Alert& alert, const std::string& text,
                                                         const CostRewardItem& cost, std::function<void()> action) {
    return AddPriceButton(alert, text, cost, std::move(action));
}

// --- Videos

void AdAlertActionElement::Bind(Binder& binder) {
    AlertActionElement::Bind(binder);
    BIND(binder, adButton);
}

AdAlertActionElement& AddAdActionElement(Alert& alert, const std::string& adPurpose, std::function<void()> action) {
    auto& element = AddAction<AdAlertActionElement>(alert, AlertController::AdActionElement, std::move(action));
    element.SetAdPurpose(adPurpose);
    return element;
}

}  // namespace client
