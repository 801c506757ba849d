#include "client/property/upgrade/design_chooser.h"

#include "client/cells/attribute_cells.h"
#include "client/cells/cost_reward_cells.h"
#include "client/frame/audio/sound_manager.h"
#include "client/frame/colour_tables.h"
#include "client/frame/lists/list_header.h"
#include "client/frame/rules.h"
#include "client/frame/text/translate.h"
#include "client/frame/widgets/stars.h"
#include "client/frame/widgets/updating_indicator.h"
#include "client/map/guide/tutorial_object.h"
#include "client/map/previews/building_previews.h"
#include "client/net/api_controller.h"
#include "client/net/current.h"
#include "design/designs.h"
#include "model/user/user.h"

namespace client {

using namespace engine;
using namespace game;

// ---- A design with its picture

void UpgradeBuildingDesignCell::Bind(Binder& binder) {
    ScrollCell::Bind(binder);
    BIND(binder, _buildingImage, starsPopulator, typeText, descriptionText, differenceCostRewardCellController,
         designCostRewardCellController, attributeCellController, upgradeBackgroundColor, switchBackgroundColor,
         bottomLHSContentBackgroundImage, bottomRHSContentBackgroundImage, upgradeButton, switchButton,
         &UpgradeBuildingDesignCell::BuildingDesignPurchaseClicked);
}

void UpgradeBuildingDesignCell::UpdateCell(const BuildingDesignRef& design, int) {
    if (std::exchange(BuildingDesign, design) != design) shotSprite = {};
    starsPopulator->Populate(design->level);
    ShowShot();
    if (design == FirstTutorialDesign())
        TutorialRequiredObject::Mark(upgradeButton->GetObject(), TutorialGuideAction::TapOnBuildingDesign);
}

void UpgradeBuildingDesignCell::CheckAvailability() {
    ShowShot();
    if (!BuildingDesign) return;
    const auto room = GetCurrentDivisionDelegate();
    const auto current = room->BuildingDesign(Rules());
    const ZVBuildingDesign& design = *BuildingDesign;
    const ZVUser& player = *Rules().CurrentUser();
    upgradeButton->SetInteractable(player.HasEnoughResourceToUpgrade(Rules(), *room, design) &&
                                   room->IsMeetRequirement(Rules(), design.usageRequirementString, &player));
    ShowKindOfStep(current->level == 0 || IsNextInChain(*room, design));
    _requirementFactor = room->BaseRequirement(Rules(), design.usageRequirementString);
    attributeCellController->UpdateAttributes(*room, _requirementFactor);
    const auto change = Subtract(DailyRentOf(*Rebuilt(*room, design)), DailyRentOf(*room));
    differenceCostRewardCellController->UpdateRewards(
        change->allItems,
        {.prependText = change->Cash() > 0 ? "+" : "", .appendText = Translate("/day"), .showAsComparison = true});
    descriptionText->SetText(Translate(design.description));
    typeText->SetText(Translate(design.buildingDesignName));
    designCostRewardCellController->UpdateRewards(design.UpgradeCostObjectForDivision(Rules(), *room)->allItems);
}

void UpgradeBuildingDesignCell::ShowKindOfStep(bool isUpgrade) {
    upgradeButton->GetObject().SetActive(isUpgrade);
    switchButton->GetObject().SetActive(!isUpgrade);
    for (const auto& box : {bottomLHSContentBackgroundImage, bottomRHSContentBackgroundImage})
        box->SetColour(isUpgrade ? upgradeBackgroundColor : switchBackgroundColor);
}

void UpgradeBuildingDesignCell::ShowShot() {
    _buildingImage->GetObject().SetActive(!shotSprite.picture.empty());
    _buildingImage->SetPicture(shotSprite.picture);
}

void UpgradeBuildingDesignCell::BuildingDesignPurchaseClicked() {
    SoundManager::PlayUpgradePropertySound();
    CellClicked();
}

// ---- The list

void BuildingDesignPanelController::Bind(Binder& binder) {
    BaseScrollPanelController::Bind(binder);
    BIND(binder, listHeaderController, updatingIndicator);
}

void BuildingDesignPanelController::UpdateBuildingDesigns() {
    _data = DesignsForChooser(*GetDivision());
    if (listHeaderController) listHeaderController->ClearHeaders();
    ReloadData();
    if (updatingIndicator) updatingIndicator->GetObject().SetActive(_data.empty());
    if (_data.empty()) return ShowEmptyState();
    ShowShots({});
    if (listHeaderController)
        listHeaderController->AddHeader(0, GetDivision()->placeName.str(), "", ListHeader::HeaderType::Sticky);
    if (const auto previews = BuildingPreviews::Instance())
        previews->GenerateAllBuildingDesignShot(_data,
                                                WhileExists(*this, [this](const auto& shots) { ShowShots(shots); }));
}

void BuildingDesignPanelController::ShowEmptyState() {
    if (!updatingIndicator) return;
    const auto design = GetDivision()->BuildingDesign(Rules());
    updatingIndicator->EmptyString = design && design->HasDesignTag("conglomerate")
                                         ? Translate("No available Conglomerate upgrades")
                                         : Translate("No available upgrades");
    updatingIndicator->SetState(UpdatingIndicator::State::EmptyData);
}

void BuildingDesignPanelController::ShowShots(const std::map<std::string, CameraMapController::Shot>& shots) {
    for (std::size_t i = 0; i < _data.size(); ++i) {
        auto& cell = *allCells[i]->Find<UpgradeBuildingDesignCell>();
        if (const auto shot = shots.find(_data[i]->buildingDesignId.str()); shot != shots.end())
            cell.shotSprite = shot->second;
        cell.GetCurrentDivisionDelegate = [this] { return GetDivision(); };
        cell.CheckAvailability();
    }
}

void BuildingDesignPanelController::CellClicked(BaseScrollCellController& cell) {
    auto* design = dynamic_cast<UpgradeBuildingDesignCell*>(&cell);
    if (design && UpgradeCellClickedDelegate) UpgradeCellClickedDelegate(*design);
}

// ---- The panel

void UpgradeBuildingDesignPanel::Bind(Binder& binder) {
    MenuPanel::Bind(binder);
    BIND(binder, _buildingDesignPanelController);
}

void UpgradeBuildingDesignPanel::OnStart() {
    if (!myModel || !CurrentPlayer()) return;
    BuildingDesignPanelController& list = *_buildingDesignPanelController;
    list.GetCurrentDivisionDelegate = [this] { return myModel; };
    list.UpdateBuildingDesigns();
    list.UpgradeCellClickedDelegate = [this](const auto& cell) { Choose(*cell.BuildingDesign); };
    if (IsTutorialRunning()) TellTutorial(TutorialPlayerAction::TapOnUpgradeButton);
}

void UpgradeBuildingDesignPanel::Choose(const ZVBuildingDesign& design) {
    if (std::exchange(hasChosen_, true)) return;
    const auto answered = [this](bool) {
        if (IsTutorialRunning()) MenuPanelController::CloseAllMenuPanels();
        else if (IsShown()) CloseMenu();
    };
    APIController::Instance()->PlaceTransferBuildingDesign(myModel, design.buildingDesignId.str(), false,
                                                           {*this, answered});
}

// ---- A design's name alone

void BuildingDesignCellController::Bind(Binder& binder) {
    ScrollCell::Bind(binder);
    BIND(binder, _backgroundImage, _desText, _button);
}

BuildingDesignRef BuildingDesignCellController::ZvBuildingDesign() const {
    return Rules().GetDesigns().buildings.FindById(buildingDesignId);
}

void BuildingDesignCellController::SetAvailable(bool available) {
    _button->SetInteractable(available);
    _backgroundImage->SetColour(GetRect().GetScreen().theme.GetColour(available ? "green" : "red"));
}

void BuildingDesignCellController::UpdateCell(const BuildingDesignRef& design, int) {
    buildingDesignId = design->buildingDesignId.str();
    _desText->SetText(Translate(design->buildingDesignName));
}

void BuildingDesignCellController::CheckAvailability() {
    if (const auto design = ZvBuildingDesign())
        SetAvailable(GetCurrentDivisionDelegate()->IsMeetRequirement(Rules(), design->usageRequirementString,
                                                                     Rules().CurrentUser()));
}

}  // namespace client
