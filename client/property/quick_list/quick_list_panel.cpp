#include "client/property/quick_list/quick_list_panel.h"

#include <algorithm>
#include <unordered_set>

#include "client/cells/filters/filter_controller.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/audio/sound_manager.h"
#include "client/frame/rules.h"
#include "client/frame/text/translate.h"
#include "client/frame/widgets/sprite_toggle.h"
#include "client/frame/widgets/updating_indicator.h"
#include "client/map/city/map_controller.h"
#include "client/map/main_scene_controller.h"
#include "client/net/current.h"
#include "client/net/data_controller.h"
#include "client/property/sheet/building_menu_panel.h"
#include "design/formulas/formulas.h"
#include "design/tables/building_design.h"
#include "model/map/place.h"

namespace client {

using namespace engine;
using namespace game;

namespace {

Ref<ZVPlace> RecordOf(const ZVPlaceComponent& piece) { return piece.hasZVData ? piece.ZVPlace() : nullptr; }

QuickListEntry Describe(ZVPlaceComponent& piece) {
    const auto data = std::make_shared<AssetQuickListData>();
    const PlaceMeasure measure = piece.GetVolumeAndSize();
    const auto record = RecordOf(piece);
    data->place = piece;
    data->Price = piece.GetPrice(measure, data->CheapestFloorNumber, data->RoomNumber, data->DistanceFromUser);
    data->Volume = measure.size;
    data->TotalFloor = record ? record->floorCount : Formulas::FloorCount(measure.size.y);
    data->Area = std::floor(measure.size.x * measure.size.z);  // of a known place these are the server's whole metres
    return data;
}

}  // namespace

void AssetQuickListPanel::Bind(Binder& binder) {
    using Self = AssetQuickListPanel;
    MenuPanel::Bind(binder);
    BIND(binder, scrollviewController_, costArrow, costToggle, distanceToggle, costButton, distanceButton,
         filterHighlight, filterBlockLayer, filterController, orderText_, indicator_, &Self::DistanceSortClicked,
         &Self::CostSortClicked, &Self::FilterClicked, &Self::InfoClicked);
}

// ---- The buildings

AssetQuickListPanel::Candidates AssetQuickListPanel::FilterZVPlaceComponentsData() {
    Candidates candidates;
    const auto scene = MainSceneController::instance;
    if (!scene || !CurrentPlayer()) return candidates;
    for (ZVPlaceComponent* piece : scene->mapController->AllPlaceComponents()) {
        const auto record = RecordOf(*piece);
        if (!record || !record->ZvBuildingDesign(Rules()) ||
            (record->AvailableShare() >= 1 && record->CurrentUserDivisions(Rules()).empty()))
            candidates.emplace_back(piece);
    }
    return candidates;
}

void AssetQuickListPanel::OnStart() {
    AssetQuickScrollCellController::assetQuickListCellClickDelegate.Connect(
        *this, [this](const QuickListEntry& data) { OnCellBuyButtonClick(data); });
    indicator_->SetState(UpdatingIndicatorState::Loading);
    _cacheZVPlaceComps = FilterZVPlaceComponentsData();
    Run(FetchDataRangeAsyn(0, _cacheZVPlaceComps.size()));
}

// Some hundreds a frame: prices follow records, and those belong to the main thread.
Routine AssetQuickListPanel::FetchDataRangeAsyn(std::size_t from, std::size_t number) {
    constexpr std::size_t kPerFrame = 600;
    std::vector<QuickListEntry> datas;
    std::unordered_set<std::string> placesId;
    for (std::size_t done = 0; done < number; ++done) {
        if (done % kPerFrame == 0) co_await NextFrame();
        if (!CurrentPlayer()) co_return;
        const auto piece = _cacheZVPlaceComps[from + done];
        if (!piece || !placesId.insert(piece->PlaceId).second) continue;
        if (QuickListEntry data = Describe(*piece); data->Price > 0) datas.push_back(std::move(data));
    }
    RefreshList(std::move(datas));
}

void AssetQuickListPanel::RefreshList(std::vector<QuickListEntry> datas) {
    _datas = std::move(datas);
    std::ranges::stable_sort(_datas, {}, [this](const QuickListEntry& data) -> int64_t {
        return _distanceSort ? data->DistanceFromUser : _costLowToHighSort ? data->Price : -data->Price;
    });
    scrollviewController_->UpdateData(_datas);
    indicator_->SetState(UpdatingIndicatorState::EmptyData);
    indicator_->GetObject().SetActive(_datas.empty());
}

// ---- Sorting

void AssetQuickListPanel::DistanceSortClicked() {
    _distanceSort = !_distanceSort;
    _costLowToHighSort = false;
    costArrow->SetOn(false);
    SortChanged(*distanceButton, _distanceSort);
}

void AssetQuickListPanel::CostSortClicked() {
    _costLowToHighSort = !_costLowToHighSort;
    _distanceSort = false;
    costArrow->SetOn(!_costLowToHighSort);
    SortChanged(*costButton, _costLowToHighSort);
}

void AssetQuickListPanel::SortChanged(Object& button, bool isOn) {
    costToggle->SetOn(_costLowToHighSort);
    distanceToggle->SetOn(_distanceSort);
    orderText_->SetText(Translate(_distanceSort        ? "Nearest first"
                                  : _costLowToHighSort ? "Lowest price first"
                                                       : "Highest price first"));
    if (!_datas.empty()) RefreshList(_datas);
    HighlightFilterButton(button, isOn);
    FilterClicked();
}

void AssetQuickListPanel::HighlightFilterButton(Object& button, bool show) {
    filterHighlight->SetActive(show);
    if (show) filterHighlight->SetParent(button);
}

void AssetQuickListPanel::FilterClicked() {
    filterController->ToggleFilterPanel();
    filterBlockLayer->SetActive(filterController->IsPanelOpen());
}

void AssetQuickListPanel::InfoClicked() {
    AlertController::ShowBasicAlert(Translate("Explore Properties"), Translate("Explore all properties nearby you!"));
    SoundManager::PlayTapSound();
}

// ---- Leaving

void AssetQuickListPanel::OnCellBuyButtonClick(const QuickListEntry& data) {
    if (!std::ranges::count(_quickListDatas, data)) _quickListDatas.push_back(data);
}

void AssetQuickListPanel::CloseMenu() {
    MenuPanel::CloseMenu();
    if (!CurrentPlayer()) return;
    for (const QuickListEntry& data : _datas) {
        if (!data->BuildingImage || !data->place) continue;
        const auto record = RecordOf(*data->place);
        auto design = record ? record->ZvBuildingDesign(Rules()) : nullptr;
        if (!design) design = ZVBuildingDesign::DefaultBuildingDesign(Rules());
        if (design)
            DataController::Instance()->ClearDivisionSpriteFromCache(data->place->PlaceId,
                                                                     design->buildingDesignId.str());
    }
}

void AssetQuickListPanel::OnDisable() {
    ZVPlaceComponent::Pieces pieces;
    for (const auto& piece : _cacheZVPlaceComps) pieces.push_back(piece.Get());
    ZVPlaceComponentExtensions::ResetExtrudedStructuresToNormal(pieces);

    ZVPlaceComponent* bought = nullptr;
    for (const QuickListEntry& data : std::exchange(_quickListDatas, {}))
        if (data->MakePurchase) bought = data->place.Get();
    BuildingMenuPanel::FlyAway(bought);
}

}  // namespace client
