#include "client/property/portfolio/assets_menu_panel.h"

#include <algorithm>

#include "client/cells/item_pictures.h"
#include "client/frame/audio/sound_manager.h"
#include "client/frame/feature_manager.h"
#include "client/frame/rules.h"
#include "client/frame/text/formatting.h"
#include "client/frame/widgets/tabs.h"
#include "client/map/guide/main_scene_guide_manager.h"
#include "client/map/hud/main_scene_ui_controller.h"
#include "client/map/hud/rent_totals.h"
#include "client/map/main_scene_controller.h"
#include "client/map/scene_transitions.h"
#include "client/net/api_controller.h"
#include "client/net/current.h"
#include "client/property/portfolio/flat_list.h"
#include "client/property/portfolio/section_list.h"
#include "design/tables/item_design.h"

namespace client {

using namespace engine;
using namespace game;

void AssetsMenuPanel::Bind(Binder& binder) {
    MenuPanel::Bind(binder);
    BIND(binder, collectAllButton, assetsMenuTabPanelController, divisionScrollPanelController,
         divisionSectionScrollPanelController, jobs_, rentSummary_, itemSummary_, waitingRent_, fullRent_, itemName_,
         rentBar_, itemImage_, &AssetsMenuPanel::CollectAllPressed, &AssetsMenuPanel::GoToEarthButtonClicked);
}

void AssetsMenuPanel::OnStart() {
    constexpr int kRoomsTab = 0, kJobsTab = 2;
    const bool hasSections = FeatureManager::UseGridAssetPage;
    divisionSectionScrollPanelController->GetObject().SetActive(hasSections);
    divisionScrollPanelController->GetObject().SetActive(!hasSections);
    if (hasSections) _currentScrollPanel = divisionSectionScrollPanelController.Get();
    else _currentScrollPanel = divisionScrollPanelController.Get();
    GetRect().Rebuild();  // the list has to know how much of it is in sight
    if (CurrentPlayer()) _currentScrollPanel->CreatePropertyCells(Rules().CurrentUserDivisions(), false);

    // No door leads to what the game does not have.
    if (!FeatureManager::EnableUberMinigame || jobs_->Children().empty())
        assetsMenuTabPanelController->DisableTab(kJobsTab);
    GetRect().Rebuild();
    assetsMenuTabPanelController->ChangeTab(kRoomsTab);
    if (controlItem) UpdateToPutInItemMode(controlItem);
}

void AssetsMenuPanel::CloseMenu() {
    MenuPanel::CloseMenu();
    SoundManager::FadeInMainMusic();
    TellGuides();
}

Routine AssetsMenuPanel::UpdateUI() {
    waitingRent_->format = [](int64_t amount) { return ToFormattedString(amount); };
    for (;;) {
        ShowSummary();
        co_await Seconds(1);
    }
}

void AssetsMenuPanel::ShowSummary() {
    if (!CurrentPlayer()) return;
    const auto rooms = Rules().CurrentUserDivisions();
    collectAllButton->GetObject().SetActive(!_isPutInDivisionMode &&
                                            std::ranges::any_of(rooms, &ZVDivision::HasTenant));
    RentTotals rent;
    rent.Add(Rules(), rooms);
    waitingRent_->Show(rent.waiting);
    fullRent_->SetText(rent.most > 0 ? Translate("full at {0}", ToFormattedString(rent.most)) : "");
    rentBar_->value = rent.Share();
}

void AssetsMenuPanel::UpdateToPutInItemMode(Ref<ZVUserItem> targetItem) {
    _isPutInDivisionMode = true;
    controlItem = std::move(targetItem);
    divisionSectionScrollPanelController->UpdateToPutInItemMode(controlItem);
    collectAllButton->GetObject().SetActive(false);
    if (!FeatureManager::UseGridAssetPage) return;  // no room of the flat list takes an item
    rentSummary_->SetActive(false);
    itemSummary_->SetActive(true);
    if (const auto design = controlItem->ItemDesign(Rules())) {
        ApplyItemOn(*itemImage_, *design);
        itemName_->SetText(Translate(design->itemName));
    }
}

void AssetsMenuPanel::CollectAllPressed() {
    if (!_currentScrollPanel || std::exchange(isCollecting_, true)) return;
    collectAllButton->SetInteractable(false);
    _currentScrollPanel->ToggleCellCollectButtons(true);
    divisionSectionScrollPanelController->FakeCachePropertyCurrentRent();
    APIController::Instance()->CollectRental(nullptr,
                                             {*this, [this](auto, bool success, int) { CollectionComplete(success); }});
    TellGuides();
    if (const auto hud = MainSceneUIController::instance) hud->UpdateTabbletOverlayUI();
}

void AssetsMenuPanel::CollectionComplete(bool success) {
    isCollecting_ = false;
    collectAllButton->SetInteractable(true);
    if (!success) return _currentScrollPanel->CancelCollecting();
    _currentScrollPanel->ToggleCellCollectButtons(false);
    divisionSectionScrollPanelController->FakeCollectRents();
    SoundManager::PlayCashRegisterSound();
    ShowSummary();
}

void AssetsMenuPanel::GoToEarthButtonClicked() {
    if (const auto scene = MainSceneController::instance) scene->transitions->FlyToEarth();
}

}  // namespace client
