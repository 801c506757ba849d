#include "client/property/upgrade/upgrade_division_cell.h"

#include "client/cells/attribute_cells.h"
#include "client/cells/cost_reward_cells.h"
#include "client/cells/level_asked.h"
#include "client/frame/audio/sound_manager.h"
#include "client/frame/colour_tables.h"
#include "client/frame/feature_manager.h"
#include "client/frame/rules.h"
#include "client/frame/text/formatting.h"
#include "client/frame/widgets/stars.h"
#include "client/map/guide/tutorial_object.h"
#include "client/net/current.h"
#include "design/designs.h"
#include "design/formulas/tiers.h"
#include "design/tables/tenant_design.h"
#include "engine/motion/sprinkler.h"
#include "model/division/lease.h"
#include "model/division/room_value.h"
#include "model/user/user.h"

namespace client {

using namespace engine;
using namespace game;
using enum UpdateCostRewardType;
using Amounts = UpgradeDivisionCell::Amounts;

namespace {

int64_t FirstCount(const Amounts& amounts) {
    return amounts && !amounts->allItems.empty() ? (*amounts->allItems.begin())->count : 0;
}

// However small the step is: the rows' own animation leaves out short ways.
void CountUp(CostRewardCellController& row, int64_t from, int64_t to, const std::string& appended) {
    const auto cells = row.GetObject().FindInTree<CostRewardCell>();
    if (cells.empty()) return;
    Label& text = *cells.front()->amountText;
    row.GetWorld().tweens.AnimateValue(text.GetObject(), 0, 1, 0.4, [&text, from, to, appended](float share) {
        text.SetText(ToFormattedString(from + static_cast<int64_t>(static_cast<double>(to - from) * share)) + appended);
    });
}

// A step that changes nothing leaves the row as it is; a page that is drawn anew shows the amount alone.
void ShowChange(CostRewardCellController& row, const Amounts& now, const Amounts& after, const std::string& suffix,
                bool isNewStep) {
    const int64_t change = FirstCount(after) - FirstCount(now);
    if (change == 0 && isNewStep) return;
    std::string appended = suffix;
    if (change > 0) appended += "<color=#76de00> +" + ToFormattedString(change) + "</color>";
    if (change < 0) appended += "<color=#EB3232> -" + ToFormattedString(-change) + "</color>";
    const CostRewardStyle style{.appendText = appended};
    if (after && !after->allItems.empty()) row.UpdateRewards(after->allItems, style);
    else row.UpdateReward(CostRewardItem(CurrencyType::Cash, 0), style);
    if (change != 0) row.ShowComparisonSprite(change > 0);
    if (isNewStep) CountUp(row, FirstCount(now), FirstCount(after), appended);
}

}  // namespace

void UpgradeDivisionCell::Bind(Binder& binder) {
    HorizontalScrollCell::Bind(binder);
    BIND(binder, _buildingImage, titleText, typeText, descriptionText, areaText, starsPopulator,
         differenceCostRewardCellController, valueDifferenceCostRewardCellController,
         durationDifferenceCostRewardCellController, upgradeCostRewardCellController, switchCostRewardCellController,
         attributeRequirementsContainer, maxLevelText, upgradeIcon, upgradeBtText, unsuitedText_,
         attributeCellController, upgradeButton, switchButton, rarityUiController, confettiParticle);
    using Cell = UpgradeDivisionCell;
    BIND(binder, &Cell::BuildingDesignPurchaseClicked, &Cell::ShowStarAni, &Cell::SubUpgradeAniFinished,
         &Cell::UpgradeAniFinished, &Cell::UpgradeButtonStateChange, &Cell::PlayParticle, &Cell::DownloadIconImage);
}

void UpgradeDivisionCell::SetAvailable(bool available) {
    _available = available;
    SetProcessing(_isProcessing);
}

void UpgradeDivisionCell::SetProcessing(bool isProcessing) {
    _isProcessing = isProcessing;
    for (const auto& button : {upgradeButton, switchButton}) button->SetInteractable(_available && !_isProcessing);
}

void UpgradeDivisionCell::UpdateCell(const BuildingDesignRef& design, int index) {
    HorizontalScrollCell::UpdateCell(design, index);
    BuildingDesign = design;
    isDrawn_ = false;
    if (_isPlayingAni || isPlayingMajor_) {
        _isPlayingAni = isPlayingMajor_ = false;
        Animator::Of(*this).Play("idle");
        UpgradeButtonStateChange(0);
    }
    _subLevelCount = 0;
    _subUpgradeCacheList.clear();
    _subLevelCacheList.clear();
    DownloadPreviousLvlIconImage();
}

void UpgradeDivisionCell::BuildingDesignPurchaseClicked() {
    SoundManager::PlayQuickUpgradeSound();
    CellClicked();
}

// ---- What the step is

void UpgradeDivisionCell::CheckAvailability(bool isFirstTimeLoad) {
    currentDivision = GetCurrentDivisionDelegate();
    if (!BuildingDesign) return;
    MarkTutorialTarget();
    FindKindOfStep();
    FindStepAndCost();
    CheckRequirements();
    FindValues();
    if (!std::exchange(isDrawn_, true) || isFirstTimeLoad || (currentSubLevel == 0 && BuildingDesign->level == 1)) {
        UpdateCostButton(IsSwitchDesign);
        UpdateAmounts(AmountsOfStep(), false);
        SetAvailable(hasEnoughResource);
        ShowStars(*comparisonBuildingDesign, subLevel);
        if (HasTakenAllSteps()) SetLastStar(StarState::Full);
        DownloadPreviousLvlIconImage();
    }
    if (HasTakenAllSteps() && _isPlayingAni) SetAvailable(false);
    ShowDesign();
}

void UpgradeDivisionCell::MarkTutorialTarget() {
    if (IsTutorialRunning() && std::ranges::count(TutorialDesignsForFurniture(*currentDivision), BuildingDesign))
        TutorialRequiredObject::Mark(upgradeButton->GetObject(), TutorialGuideAction::TapOnBuildingDesign);
}

void UpgradeDivisionCell::FindKindOfStep() {
    const ZVDivision& room = *currentDivision;
    const auto current = room.BuildingDesign(Rules());
    isAtTop_ = false;
    if (BuildingDesign == current && room.divisionSubLevel >= current->maxSubLevel) {
        const auto next = current->UpgradeDesign(Rules());
        isAtTop_ = !next;
        if (next) BuildingDesign = next;
    }
    IsSwitchDesign = current->level != 0 && BuildingDesign != current && !IsNextInChain(room, *BuildingDesign);
    titleText->SetText(Translate(isAtTop_ ? "Max Level" : IsSwitchDesign ? "Switch to" : "Upgrade to"));
    maxLevelText->SetActive(isAtTop_);
    upgradeButton->GetObject().SetActive(!isAtTop_ && !IsSwitchDesign);
    switchButton->GetObject().SetActive(IsSwitchDesign);
}

void UpgradeDivisionCell::FindStepAndCost() {
    const ZVDivision& room = *currentDivision;
    const bool isNextStep = BuildingDesign->buildingDesignId == room.buildingDesignId;
    // The same button asks for the price of another design now.
    if (std::exchange(IsSubLevelUpgrade, isNextStep) && !isNextStep) GetRect().GetScreen().Renew(GetObject());
    comparisonBuildingDesign = BuildingDesign;
    comparisonDivision = AfterStep();
    UpgradeCost = IsSubLevelUpgrade
                      ? BuildingDesign->SubLevelCostObjectForDivision(Rules(), room, room.divisionSubLevel + 1)
                      : BuildingDesign->UpgradeCostObjectForDivision(Rules(), room);
    const bool climbs = !IsSwitchDesign && !isAtTop_;
    subLevel = climbs ? comparisonDivision->divisionSubLevel : 0;
    currentSubLevel = climbs ? room.divisionSubLevel : 0;
}

Ref<ZVDivision> UpgradeDivisionCell::AfterStep() const {
    if (!IsSubLevelUpgrade) return Rebuilt(*currentDivision, *BuildingDesign);
    const auto room = Clone(*currentDivision);
    if (isAtTop_) return room;  // no step is left to promise anything for
    ++room->divisionSubLevel;
    room->CalculateImprovementBenefit(Rules());
    return room;
}

// Missing attributes leave the button alive: its tap leads to renovating.
void UpgradeDivisionCell::CheckRequirements() {
    const std::string_view requirement = comparisonBuildingDesign->usageRequirementString;
    _requirementFactor = comparisonDivision->BaseRequirement(Rules(), requirement);
    attributeCellController->UpdateAttributes(*currentDivision, _requirementFactor);
    attributeRequirementsContainer->SetActive(attributeCellController->CellCount() > 0);

    const ZVUser& player = *Rules().CurrentUser();
    hasEnoughAttributes = _requirementFactor.HasEnoughRequirements(Rules(), *currentDivision);
    const bool suits = !hasEnoughAttributes || currentDivision->IsMeetRequirement(Rules(), requirement, &player);
    hasEnoughResource = suits && player.HasEnoughResources(Rules(), UpgradeCost);

    // Said before the attributes are there, or the player would furnish the room in vain.
    const int32_t level = LevelAskedBy(comparisonBuildingDesign->usageRequirementString.str());
    const bool isTooSoon = player.Level() < level;
    unsuitedText_->SetText(isTooSoon ? Translate("Reach level {0} first.", level)
                                     : Translate("It does not suit this room."));
    unsuitedText_->GetObject().SetActive(!isAtTop_ && (isTooSoon || !suits));
}

// As the room's sheet tells them, before and after.
void UpgradeDivisionCell::FindValues() {
    divisionValueCostRewardObject = RoomValue(Rules(), *currentDivision);
    upgradeDivisionValueCostRewardObject = RoomValue(Rules(), *comparisonDivision);
}

int64_t UpgradeDivisionCell::LostValue() const {
    const int64_t change = upgradeDivisionValueCostRewardObject->Cash() - divisionValueCostRewardObject->Cash();
    return IsSwitchDesign ? std::max<int64_t>(-change, 0) : 0;
}

// ---- What it shows

void UpgradeDivisionCell::ShowDesign() {
    descriptionText->SetText(Translate(comparisonBuildingDesign->description));
    typeText->SetText(Translate(comparisonBuildingDesign->buildingDesignName));
    areaText->SetText(Fill("{0}m²", comparisonDivision->Area()));
    rarityUiController->SetRarityColor(BuildingDesign->rarityType);
}

void UpgradeDivisionCell::UpdateCostButton(bool isSwitching) {
    CostRewardCellController& row = isSwitching ? *switchCostRewardCellController : *upgradeCostRewardCellController;
    if (!UpgradeCost || UpgradeCost->allItems.empty()) row.UpdateReward(Translate("FREE"));
    else row.UpdateRewards(UpgradeCost->allItems, {.showAffordState = true});
}

UpgradeDivisionCell::StepAmounts UpgradeDivisionCell::AmountsOfStep() const {
    return {{CurrentRent, DailyRentOf(*currentDivision)},
            {UpgradeRent, DailyRentOf(*comparisonDivision)},
            {CurrentValue, divisionValueCostRewardObject},
            {UpgradeValue, upgradeDivisionValueCostRewardObject}};
}

void UpgradeDivisionCell::UpdateAmounts(const StepAmounts& amounts, bool isNewStep) {
    Amounts now = amounts.at(CurrentRent), after = amounts.at(UpgradeRent);
    std::string suffix = Translate("/day");
    if (FeatureManager::ShowRentalCapacity) {
        // Also what the room brings now: in the time for which the other design holds its rent.
        const double held = comparisonBuildingDesign->DailyRentHoldingModifier();
        now = Multiply(now, held > 0 ? held : currentDivision->BuildingDesign(Rules())->DailyRentHoldingModifier());
        after = Multiply(after, held);
        const int32_t seconds =
            comparisonDivision->CanHaveTenant(Rules()) ? comparisonBuildingDesign->rentHoldingCapacityInSeconds : 0;
        suffix = seconds > 0 ? "/" + SecondsToShortDateTimeString(seconds) : "";
    }
    ShowChange(*differenceCostRewardCellController, now, after, TextBlock::Escape(suffix), isNewStep);
    ShowChange(*valueDifferenceCostRewardCellController, amounts.at(CurrentValue), amounts.at(UpgradeValue), "",
               isNewStep);
}

// Its neighbours peek in, so they need theirs too.
void UpgradeDivisionCell::CellFocused(int pageIndex) {
    HorizontalScrollCell::CellFocused(pageIndex);
    if (currentDivision && std::abs(pageIndex - CellIndex) <= 1) ShowRentPeriod();
}

void UpgradeDivisionCell::ShowRentPeriod() {
    const auto room = BuildingDesign->buildingDesignId == currentDivision->buildingDesignId
                          ? currentDivision
                          : Rebuilt(*currentDivision, *BuildingDesign);
    const auto tenants = Rules().GetDesigns().tenants.FindAll([&](const ZVTenantDesign& tenant) {
        return room->IsMeetRequirement(Rules(), tenant.divisionRequirementString);
    });
    if (tenants.empty() || !room->CanHaveTenant(Rules()))
        return durationDifferenceCostRewardCellController->UpdateReward(Translate("No tenants"));
    int64_t seconds = 0;
    for (const auto& tenant : tenants) seconds += LeaseOf(Rules(), *room, *tenant).count();
    durationDifferenceCostRewardCellController->UpdateReward(
        ToDaysAndHoursString(std::chrono::seconds(seconds / std::ssize(tenants))));
}

// A design shows its own icon only once the room has reached it.
void UpgradeDivisionCell::DownloadPreviousLvlIconImage() {
    const auto previous = subLevel <= 0 && !isAtTop_ ? BuildingDesign->DowngradeDesign(Rules()) : nullptr;
    ShowIconOf(previous ? *previous : *BuildingDesign);
}

void UpgradeDivisionCell::DownloadIconImage() { ShowIconOf(*BuildingDesign); }

void UpgradeDivisionCell::ShowIconOf(const ZVBuildingDesign& design) {
    if (loadedIconImage) loadedIconImage->Invalidate();
    loadedIconImage = AssetBundlerLoader::Show(*_buildingImage, design.IconImageDesign(Rules()));
}

}  // namespace client
