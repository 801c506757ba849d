#include "client/property/sheet/improvements.h"

#include <cmath>

#include "base/numbers.h"
#include "base/url_parameters.h"
#include "client/cells/attribute_cells.h"
#include "client/cells/tenant_sprites.h"
#include "client/frame/alerts/alert_elements.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/rules.h"
#include "client/frame/text/formatting.h"
#include "client/net/api_controller.h"
#include "design/designs.h"
#include "design/formulas/formulas.h"
#include "design/tables/building_design.h"
#include "model/user/user.h"

namespace client {

using namespace engine;
using namespace game;

namespace {

double Percent(double share) { return std::round(share * 10000) / 100; }

// Null for the types that raise no attribute.
const AttributeSpriteTable::Entry* AttributeOf(ImprovementType type) {
    switch (type) {
        case ImprovementType::ImproveDivisionLuxury: return &AttributeSpriteTable::luxury;
        case ImprovementType::ImproveDivisionComfort: return &AttributeSpriteTable::comfort;
        case ImprovementType::ImproveDivisionTechnology: return &AttributeSpriteTable::technology;
        case ImprovementType::ImproveDivisionFood: return &AttributeSpriteTable::food;
        case ImprovementType::ImproveDivisionIndustry: return &AttributeSpriteTable::industry;
        case ImprovementType::ImproveDivisionEntertainment: return &AttributeSpriteTable::entertain;
        case ImprovementType::ImproveDivisionCommerce: return &AttributeSpriteTable::commerce;
        default: return nullptr;
    }
}

double BenefitOf(const ZVImprovementDesign& design, const ZVDivision& division) {
    const auto alone = Clone(division);
    alone->improvementDesignIds = {design.improvementDesignId};
    alone->CalculateImprovementBenefit(Rules());
    return alone->GetImprovementBenefit(design.improvementType);
}

// What the improvements add to the rent, as a share of it: by themselves, and by what they make of the furniture.
double ShareOfRent(const ZVDivision& division, double rentWithoutThem) {
    if (rentWithoutThem <= 0) return 0;
    const auto furnished = Clone(division);
    furnished->improvementBenefits = Empty;
    furnished->boostedModifier = 1;
    Ref<CostRewardObject> unused;
    const double rent =
        Formulas::DailyRentalValueOf(Rules(), *furnished, division.BuildingDesign(Rules()).get(), unused, 1);
    const double byFurniture = rent / rentWithoutThem;
    return byFurniture - 1 + byFurniture * division.GetImprovementBenefit(ImprovementType::RentalIncrease);
}

// Of each type only the first counts, and none can be taken out again: the player is told before choosing one.
std::string NamesOfRivals(const ZVImprovementDesign& design, const ZVDivision& division) {
    std::string names;
    for (const auto& [id, other] : ZVBuildingDesign::GetBuildingImprovements(Rules(), division.buildingDesignId))
        if (other->improvementType == design.improvementType && id != design.improvementDesignId)
            names += (names.empty() ? "" : ", ") + Translate(other->improvementName);
    return names;
}

ImprovementCellData GetImprovementCellData(ImprovementCellState state, const Ref<const ZVImprovementDesign>& design,
                                           const ZVDivision& division) {
    return {.design = design,
            .State = state,
            .Cost = division.CostOfImprovementDesign(Rules(), *design)->InfluencePoint(),
            .Reward = BenefitOf(*design, division),
            .rivals = state == ImprovementCellState::Available ? NamesOfRivals(*design, division) : "",
            .isForOwner = division.IsOwnedByUser(Rules()) && !division.IsInAuction()};
}

}  // namespace

// ---- Improvements

std::string ImprovementSpriteTable::GetImprovementSpriteByType(ImprovementType type) {
    switch (type) {
        case ImprovementType::RentalIncrease: return rentalIncreaseIcon;
        case ImprovementType::RentalDurationExtend: return rentalDurationExtendIcon;
        case ImprovementType::RentalProtection: return rentalProtectionIcon;
        case ImprovementType::ImproveTenantHappiness:
            return TenantHappinessSpriteTable::GetSpriteForTenantHappiness(-50);
        default: return AttributeOf(type) ? AttributeOf(type)->sprite : "";
    }
}

void ImprovementCellController::Bind(Binder& binder) {
    ScrollCell::Bind(binder);
    BIND(binder, improvementIcon, rewardIcon, title, description, rewardText, influencePoint, upgradeText,
         installedState, invalidState, availableState, blockLayer, loadingImage, rewardIconAttributeColor);
}

void ImprovementCellController::UpdateCell(const ImprovementCellData& entry, int) {
    cellData = entry;
    loadingImage->SetActive(true);
    tracker_.Cleanup();
    tracker_.AddTracker(entry.design, [this] { UpdateUI(); });
    UpdateUI();
    UpdatePurchaseState();
}

void ImprovementCellController::UpdateUI() {
    const ZVImprovementDesign& design = *cellData.design;
    SetState(cellData.State);
    title->SetText(Translate(design.improvementName));
    const std::string warning = cellData.rivals.empty() ? "" : ' ' + Translate("Rules out {0}.", cellData.rivals);
    description->SetText(Translate(design.improvementDescription) + warning);
    rewardText->SetText(Fill("{0}{1}%", cellData.Reward >= 0 ? "+" : "", Percent(cellData.Reward)));
    rewardIcon->SetPicture(ImprovementSpriteTable::GetImprovementSpriteByType(design.improvementType));
    rewardIcon->SetColour(AttributeOf(design.improvementType) ? rewardIconAttributeColor : Colour());
    influencePoint->SetText(std::to_string(cellData.Cost));

    if (icon_) icon_->Invalidate();
    improvementIcon->SetPicture("");
    icon_ = WhenLoaded(GetObject(), [this](const Asset& icon) {
        icon.sprite ? improvementIcon->SetSprite(icon.sprite) : improvementIcon->SetPicture(icon.content);
        loadingImage->SetActive(false);
    });
    AssetBundlerLoader::Instance()->LoadAsset(Rules().GetDesigns().assets.FindById(design.iconAssetDesignId), icon_);
}

void ImprovementCellController::SetState(ImprovementCellState state) {
    using enum ImprovementCellState;
    availableState->GetObject().SetActive(state == Available && cellData.isForOwner);
    installedState->SetActive(state == Installed);
    invalidState->SetActive(state == Invalid || state == None);
    blockLayer->SetActive(state == Invalid);
}

void ImprovementCellController::MakePurchase(bool isPurchasing) {
    cellData.isPurchasing = isPurchasing;
    UpdatePurchaseState();
}

void ImprovementCellController::UpdatePurchaseState() {
    interactable = !cellData.isPurchasing;
    availableState->SetInteractable(!cellData.isPurchasing);
    upgradeText->SetText(cellData.isPurchasing ? Translate("Progressing") + "..." : Translate("Upgrade"));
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
    ShowPurchases();
}

// The list may be filled anew, or with another room, while an answer is awaited.
void ImprovementScrollPanelController::ShowPurchases() {
    for (auto* cell : GetObject().FindInTree<ImprovementCellController>(true))
        cell->MakePurchase(purchases_.contains({selectedDivision->divisionId.str(), cell->cellData.design}));
}

std::vector<ImprovementCellData> ImprovementScrollPanelController::EvaluateFinalImprovementDesigns(
    const ZVDivision& division) {
    using enum ImprovementCellState;
    const auto offered = ZVBuildingDesign::GetBuildingImprovements(Rules(), division.buildingDesignId);
    std::vector<ImprovementCellData> entries;
    for (const auto& [id, design] : offered)
        if (!division.IsHavingImprovementDesign(id) && division.GetImprovementBenefit(design->improvementType) == 0)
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
    const Purchase purchase{selectedDivision->divisionId.str(), cell.cellData.design};
    if (!purchases_.insert(purchase).second) return;
    ShowPurchases();
    const auto answered = [this, purchase](auto, bool success, int) {
        purchases_.erase(purchase);
        ShowPurchases();
        if (!success) return;
        GetRect().GetScreen().Renew(GetObject());  // the next improvement has moved up under the finger
        if (onImprovementFinishPurchase) onImprovementFinishPurchase();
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
        const std::string code = Rules().CurrentUser()->influenceCode.str();
        alert.DefaultIconType = AlertIconType::AlertPig;
        AddDescriptionElement(alert, Translate("You don't have enough Influence for this purchase."));
        AddCostRewardElement(alert, Translate("You still need:"),
                             CostRewardItem(CurrencyType::InfluencePoint, missing));
        AddDescriptionElement(
            alert, Fill("{0}: {1}",
                        Translate("Gain Influence by purchasing gems or sharing referral codes with friends"), code));
        AddCopyLinkElement(alert, APIController::InfluenceDeepLink() + base::PercentEncoded(code));
        AddCostRewardActionElement(alert, Fill("{0} ", Translate("Buy with")), CostRewardItem(CurrencyType::Gem, gems),
                                   [buy, &alert] {
                                       buy();
                                       alert.DismissAlert();
                                   });
        AddDismissActionElement(alert, Translate("Cancel"));
    });
}

// ---- What they add

std::string ImprovementBonusCellController::GetUserFriendlyBonusType(RentalBonusType type) {
    switch (type) {
        case RentalBonusType::Improvement: return Translate("Improvement");
        case RentalBonusType::Combo: return Translate("Combo");
        case RentalBonusType::TenantHappiness: return Translate("Tenant happiness");
    }
    return "";
}

std::string ImprovementBonusCellController::GetUserFriendlyImprovementType(ImprovementType type) {
    switch (type) {
        case ImprovementType::RentalIncrease: return Translate("Rental");
        case ImprovementType::RentalDurationExtend: return Translate("Duration extend");
        case ImprovementType::RentalProtection: return Translate("Rental protection");
        case ImprovementType::ImproveTenantHappiness: return Translate("Tenant happiness");
        default: return AttributeOf(type) ? Translate(AttributeOf(type)->title) : "";
    }
}

void ImprovementBonusCellController::UpdateCell(const ImprovementBonusData& bonus, int) {
    constexpr const char* kSprites[] = {"trendingUp", "city", "person"};
    improvementIcon->SetPicture(kSprites[static_cast<int>(bonus.BonusType)]);
    improvementType->SetText(GetUserFriendlyBonusType(bonus.BonusType));
    improvementPercent->SetText(Fill("({0}%)", Percent(bonus.BonusPercent)));
    improvementValue->SetText("+" + ToFormattedPriceString(bonus.BonusValue));
}

void ImprovementBonusScrollController::Bind(Binder& binder) {
    BaseScrollPanelController::Bind(binder);
    BIND(binder, emptyImprovement, baseRentCellInfo, baseRentText);
}

void ImprovementBonusScrollController::UpdateImprovementBonusCollapsePanel(const ZVDivision& division) {
    if (division.improvementDesignIds.empty()) return UpdateList({}, 0);
    Ref<CostRewardObject> rent;
    const double base = Formulas::GetDailyRentalWithoutImprovementsValueOf(
        Rules(), division, division.BuildingDesign(Rules()).get(), rent);
    std::vector<ImprovementBonusData> rows;
    const auto add = [&](RentalBonusType type, double share) {
        if (share != 0) rows.push_back({type, base::Truncate<int64_t>(share * base), share});
    };
    add(RentalBonusType::Improvement, ShareOfRent(division, base));
    if (division.HasBoost()) add(RentalBonusType::Combo, division.boostedModifier - 1);
    UpdateList(std::move(rows), rent ? rent->Cash() : 0);
}

void ImprovementBonusScrollController::UpdateList(std::vector<ImprovementBonusData> rows, int64_t baseRent) {
    data = std::move(rows);
    emptyImprovement->SetActive(data.empty());
    baseRentCellInfo->SetActive(!data.empty());
    baseRentText->SetText(ToFormattedPriceString(baseRent));
    ReloadData();
}

}  // namespace client
