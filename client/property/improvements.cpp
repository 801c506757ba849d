#include "client/property/improvements.h"

#include <cmath>

#include "base/numbers.h"
#include "client/cells/attribute_cells.h"
#include "client/frame/alert_elements.h"
#include "client/frame/rules.h"
#include "client/frame/standard_alerts.h"
#include "client/frame/text/formatting.h"
#include "client/net/api_controller.h"
#include "design/building_design.h"
#include "design/formulas.h"
#include "model/user.h"

namespace client {

using namespace engine;
using namespace game;

namespace {

double Percent(double share) { return std::round(share * 10000) / 100; }

std::string IconOf(ImprovementType type) {
    switch (type) {
        case ImprovementType::RentalIncrease: return "trendingUp";
        case ImprovementType::RentalDurationExtend: return "hourglass";
        case ImprovementType::RentalProtection: return "shield";
        case ImprovementType::ImproveTenantHappiness: return "person";
        case ImprovementType::ImproveDivisionLuxury: return AttributeSpriteTable::luxury.sprite;
        case ImprovementType::ImproveDivisionComfort: return AttributeSpriteTable::comfort.sprite;
        case ImprovementType::ImproveDivisionTechnology: return AttributeSpriteTable::technology.sprite;
        case ImprovementType::ImproveDivisionFood: return AttributeSpriteTable::food.sprite;
        case ImprovementType::ImproveDivisionIndustry: return AttributeSpriteTable::industry.sprite;
        case ImprovementType::ImproveDivisionEntertainment: return AttributeSpriteTable::entertain.sprite;
        case ImprovementType::ImproveDivisionCommerce: return AttributeSpriteTable::commerce.sprite;
    }
    return "";
}

// A copy of the room with just these improvements. What it works out must not reach the store's record.
Ref<ZVDivision> WithImprovements(const ZVDivision& division, List<Text> designIds) {
    const auto copy = Clone(division);
    copy->improvementDesignIds = std::move(designIds);
    copy->improvementBenefits = Empty;
    copy->attributes = Empty;
    copy->CalculateImprovementBenefit(Rules());
    return copy;
}

ImprovementCellData GetImprovementCellData(ImprovementCellState state, const Ref<const ZVImprovementDesign>& design,
                                           const ZVDivision& division) {
    List<Text> alone = Empty;
    alone.Edit().push_back(design->improvementDesignId);
    return {.design = design,
            .State = state,
            .Cost = division.CostOfImprovementDesign(Rules(), *design)->InfluencePoint(),
            .Reward = WithImprovements(division, alone)->GetImprovementBenefit(design->improvementType),
            .isOwn = division.IsOwnedByUser(Rules())};
}

}  // namespace

// ---- Improvements

void ImprovementCellController::Bind(Binder& binder) {
    ScrollCell::Bind(binder);
    BIND(binder, improvementIcon, rewardIcon, title, description, rewardText, influencePoint, installedState,
         invalidState, availableState);
}

void ImprovementCellController::UpdateCell(const ImprovementCellData& entry, int) {
    cellData = entry;
    MakePurchase(false);
    availableState->GetObject().SetActive(entry.State == ImprovementCellState::Available && entry.isOwn);
    installedState->SetActive(entry.State == ImprovementCellState::Installed);
    invalidState->SetActive(entry.State == ImprovementCellState::Invalid);
    title->SetText(Translate(entry.design->improvementName));
    description->SetText(Translate(entry.design->improvementDescription));
    rewardText->SetText(Fill("{0}{1}%", entry.Reward >= 0 ? "+" : "", Percent(entry.Reward)));
    rewardIcon->SetPicture(IconOf(entry.design->improvementType));
    influencePoint->SetText(std::to_string(entry.Cost));
    if (icon_) icon_->Invalidate();
    icon_ = AssetBundlerLoader::Show(*improvementIcon,
                                     Rules().GetDesigns().assets.FindById(entry.design->iconAssetDesignId));
}

void ImprovementScrollPanelController::Bind(Binder& binder) {
    BaseScrollPanelController::Bind(binder);
    BIND(binder, emptyText);
}

void ImprovementScrollPanelController::UpdateList(Ref<ZVDivision> division) {
    selectedDivision = std::move(division);
    data = EvaluateFinalImprovementDesigns(*selectedDivision);
    emptyText->SetActive(data.empty());
    ReloadData();
}

std::vector<ImprovementCellData> ImprovementScrollPanelController::EvaluateFinalImprovementDesigns(
    const ZVDivision& division) {
    using enum ImprovementCellState;
    const auto offered = ZVBuildingDesign::GetBuildingImprovements(Rules(), division.buildingDesignId);
    std::vector<ImprovementCellData> entries;
    for (const auto& [id, design] : offered)
        if (!division.IsHavingImprovementDesign(id))
            entries.push_back(GetImprovementCellData(Available, design, division));
    for (const Text& id : division.improvementDesignIds)
        if (const auto design = Rules().GetDesigns().improvements.FindById(id))
            entries.push_back(GetImprovementCellData(offered.Find(id) ? Installed : Invalid, design, division));
    return entries;
}

void ImprovementScrollPanelController::CellClicked(BaseScrollCellController& clicked) {
    auto& cell = static_cast<ImprovementCellController&>(clicked);
    const int64_t missing = cell.cellData.Cost - Rules().CurrentUser()->Influence();
    missing > 0 ? ShowAlertNotEnoughInfluence(cell, missing) : MakeImprovementPurchase(cell, false);
}

void ImprovementScrollPanelController::MakeImprovementPurchase(ImprovementCellController& cell, bool useGems) {
    cell.MakePurchase(true);
    const auto answered = [this, cell = Handle(cell)](auto, bool success, int) {
        if (cell) cell->MakePurchase(false);
        if (success && onImprovementFinishPurchase) onImprovementFinishPurchase();
    };
    APIController::Instance()->MakeImprovement(*selectedDivision, cell.cellData.design->improvementDesignId.str(),
                                               useGems, {*this, answered});
}

void ImprovementScrollPanelController::ShowAlertNotEnoughInfluence(ImprovementCellController& cell, int64_t missing) {
    const int64_t gems = Formulas::NeedGemForInfluence(Rules(), missing);
    const auto buy = [list = Handle(this), cell = Handle(cell), design = cell.cellData.design, gems] {
        if (Rules().CurrentUser()->Gem() < gems) return AlertController::ShowBuyGemsAlert(gems);
        if (list && cell && cell->cellData.design == design) list->MakeImprovementPurchase(*cell, true);
    };
    AlertController::ShowOptionAlert([&](ZVAlertPanel& alert) {
        AddDescriptionElement(alert, Translate("You don't have enough Influence for this purchase."));
        AddCostRewardElement(alert, Translate("You still need:"),
                             CostRewardItem(CurrencyType::InfluencePoint, missing));
        AddCostRewardActionElement(alert, Translate("Buy with"), CostRewardItem(CurrencyType::Gem, gems),
                                   [buy, &alert] {
                                       buy();
                                       alert.DismissAlert();
                                   });
        AddDismissActionElement(alert, Translate("Cancel"));
    });
}

// ---- What they add

void ImprovementBonusCellController::UpdateCell(const ImprovementBonusData& bonus, int) {
    improvementType->SetText(Translate(bonus.BonusType == RentalBonusType::Combo ? "Combo" : "Improvement"));
    improvementPercent->SetText(Fill("({0}%)", Percent(bonus.BonusPercent)));
    improvementValue->SetText("+" + ToFormattedPriceString(bonus.BonusValue));
}

void ImprovementBonusScrollController::Bind(Binder& binder) {
    BaseScrollPanelController::Bind(binder);
    BIND(binder, baseRentText);
}

void ImprovementBonusScrollController::UpdateImprovementBonusCollapsePanel(const ZVDivision& division) {
    data.clear();
    GetObject().SetActive(!division.improvementDesignIds.empty());
    if (division.improvementDesignIds.empty()) return;

    Ref<CostRewardObject> rent;
    const double base = Formulas::GetDailyRentalWithoutImprovementsValueOf(
        Rules(), division, division.BuildingDesign(Rules()).get(), rent);
    const auto add = [&](RentalBonusType type, double share) {
        if (share != 0) data.push_back({type, base::Truncate<int64_t>(share * base), share});
    };
    add(RentalBonusType::Improvement,
        WithImprovements(division, division.improvementDesignIds)->GetTotalImprovementBenefit());
    if (division.HasBoost()) add(RentalBonusType::Combo, division.boostedModifier - 1);
    baseRentText->SetText(ToFormattedPriceString(rent->Cash()));
    ReloadData();
}

}  // namespace client
