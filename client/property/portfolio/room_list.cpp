#include "client/property/portfolio/room_list.h"

#include <algorithm>
#include <map>

#include "base/texts.h"
#include "client/frame/audio/sound_manager.h"
#include "client/frame/open_panel.h"
#include "client/frame/rules.h"
#include "client/frame/text/translate.h"
#include "client/frame/widgets/generic_button.h"
#include "client/frame/widgets/updating_indicator.h"
#include "client/map/hud/main_scene_ui_controller.h"
#include "client/map/hud/rent_totals.h"
#include "client/net/api_controller.h"
#include "client/net/current.h"
#include "client/property/portfolio/room_cell.h"
#include "design/formulas/formulas.h"
#include "design/tables/building_design.h"
#include "engine/device/locale.h"
#include "model/user/user.h"

namespace client {

using namespace engine;
using namespace game;

// ---- A room

RoomEntry::Rent RoomEntry::RentNow() const {
    Rent rent = std::make_shared<CostRewardObject>();
    if (division->HasTenant()) Formulas::RentalOf(Rules(), *division, Rules().UtcNow(), rent);
    return rent;
}

RoomEntry::Rent RoomEntry::DailyRent() const { return ZVDivisionExtensions::TotalDailyRent(Rules(), {division}); }

bool RoomEntry::IsConglomerate() const {
    const auto design = division->BuildingDesign(Rules());
    return design && design->HasDesignTag("conglomerate");
}

bool RoomEntry::IsCollectable() const { return CountOf(RentNow()) > 0; }

RoomCell* RoomEntry::CellInSight() const { return cell && cell->GetObject().IsActive() ? cell.Get() : nullptr; }

void RoomEntry::Redraw() const {
    if (RoomCell* shown = CellInSight()) shown->UpdateUI();
}

void RoomEntry::SetState(State newState) {
    state = newState;
    Redraw();
}

// ---- The rows

void RoomList::Bind(Binder& binder) {
    BIND(binder, scroller_, stickyHeader_, filterIndicator, cellTemplate_, headerTemplate_, quickAssetButtonPref);
}

void RoomList::CreatePropertyCells(const Divisions& divisions, bool readOnlyMode) {
    _readOnlyMode = readOnlyMode;
    _modelUpdateTracker.Cleanup();
    entries_.clear();
    for (const auto& division : divisions) {
        if (!division) continue;
        const EntryRef entry = entries_.emplace_back(std::make_shared<RoomEntry>());
        entry->division = division;
        _modelUpdateTracker.AddTracker(division, [this, entry] { ModelUpdated(entry); });
    }
    ReloadCells();
    scroller_->SetPosition(0);
    TellTutorial(TutorialPlayerAction::TapOnAssetPanel);
}

void RoomList::CalculateSections() {
    // In the order of the language; names that it takes for the same stay apart.
    std::map<std::pair<std::string, std::string>, std::vector<EntryRef>> bySuburb;
    for (const EntryRef& entry : entries_) {
        const std::string suburb = SuburbOf(*entry->division);
        bySuburb[{SortKey(base::Lowered(suburb)), suburb}].push_back(entry);
    }
    sections.clear();
    entries_.clear();
    for (const auto& [suburb, entries] : bySuburb) {
        sections.push_back(suburb.second);
        entries_.insert(entries_.end(), entries.begin(), entries.end());
    }
}

int RoomList::SectionIndexForModel(const ZVDivision& division) const {
    return static_cast<int>(std::ranges::find(sections, SuburbOf(division)) - sections.begin());
}

void RoomList::ReloadCells() {
    CalculateSections();
    rows_.clear();
    auto next = entries_.begin();
    for (int section = 0; section < NumberOfSections(); ++section) {
        if (SecondTitleOf(section)) rows_.push_back({Row::Kind::Header, section, nullptr});
        for (; next != entries_.end() && SectionIndexForModel(*(*next)->division) == section; ++next)
            rows_.push_back({Row::Kind::Room, section, *next});
        AddNearbyPropertyButton(section);
    }
    scroller_->templateOf = [this](int row) {
        const Row::Kind kind = rows_[row].kind;
        return (kind == Row::Kind::Room     ? cellTemplate_
                : kind == Row::Kind::Header ? headerTemplate_
                                            : quickAssetButtonPref)
            .name;
    };
    scroller_->Show(static_cast<int>(rows_.size()), [this](Object& cell, int row) { FillRow(cell, rows_[row]); });
    filterIndicator->GetObject().SetActive(rows_.empty() && !_readOnlyMode);  // another's profile tells it itself
    filterIndicator->EmptyString = Translate("No properties yet. Tap a building on the map to buy a room.");
    filterIndicator->SetState(UpdatingIndicatorState::EmptyData);
}

void RoomList::AddNearbyPropertyButton(int section) {
    const ZVUser* player = CurrentPlayer();
    if (player && !quickAssetButtonPref.name.empty() && sections[section] == player->suburb.str())
        rows_.push_back({Row::Kind::NearbyButton, section, nullptr});
}

void RoomList::NearbyPropertyButtonClicked() { OpenPanel("AssetQuickListMenuPanel"); }

void RoomList::FillRow(Object& cell, const Row& row) {
    switch (row.kind) {
        case Row::Kind::Header: return FillHeader(*cell.Find<ListHeader>(), row.section);
        case Row::Kind::Room: return cell.Find<RoomCell>()->UpdateCell(*this, row.entry);
        case Row::Kind::NearbyButton: return cell.Find<GenericButton>()->SetClickAction(NearbyPropertyButtonClicked);
    }
}

void RoomList::FillHeader(ListHeader& header, int section) const {
    header.titleText->SetText(HeaderTitleAtSectionIndex(section));
    header.secondText->SetText(SecondTitleOf(section).value_or(""));
}

// A copy of the header that has left at the top stays there until the next one pushes it out.
void RoomList::PlaceStickyHeader() {
    const double top = scroller_->Position();
    int current = -1;
    double pushed = 0;
    for (int row = 0; row < std::ssize(rows_); ++row) {
        if (rows_[row].kind != Row::Kind::Header) continue;
        const double below = scroller_->RowTop(row) - top;
        if (below >= 0) {
            pushed = std::max(0., stickyHeader_->GetRect().Size().y - below);
            break;
        }
        current = rows_[row].section;
    }
    stickyHeader_->GetObject().SetActive(current >= 0);
    stickyHeader_->GetObject().position.y = static_cast<float>(pushed);
    if (current >= 0) FillHeader(*stickyHeader_, current);
}

void RoomList::RedrawAll() const {
    for (const EntryRef& entry : entries_) entry->Redraw();
}

void RoomList::ModelUpdated(const EntryRef& entry) {
    if (_readOnlyMode || entry->division->IsOwnedByUser(Rules())) {
        if (RoomCell* cell = entry->CellInSight()) cell->ModelUpdated();
    } else if (std::erase(entries_, entry)) {
        ReloadCells();
    }
}

// ---- Rent

void RoomList::ToggleCellCollectButtons(bool collecting) {
    for (const EntryRef& entry : entries_) {
        if (collecting && entry->IsCollectable()) ShowCollectingState(*entry);
        else if (entry->state == RoomEntry::State::Collecting) EndCollectingState(entry);
    }
}

void RoomList::CancelCollecting() {
    for (const EntryRef& entry : entries_)
        if (entry->state == RoomEntry::State::Collecting) CollectionComplete(entry, false);
}

void RoomList::CollectRent(const EntryRef& entry) {
    if (!TutorialAllows(TouchTargetType::CollectRentalButton)) return;
    if (entry->IsConglomerate()) {
        if (const auto hud = MainSceneUIController::instance) hud->ConglomerateButtonClicked();
        return;
    }
    if (entry->state != RoomEntry::State::Normal) return;
    entry->_cacheRentCostRewardObject = entry->RentNow();
    ShowCollectingState(*entry);
    const auto answered = [this, entry](auto, bool success, int) { CollectionComplete(entry, success); };
    APIController::Instance()->CollectRental(entry->division, {*this, answered});
}

void RoomList::CollectionComplete(const EntryRef& entry, bool success) {
    if (!success) {
        entry->_cacheRentCostRewardObject = nullptr;
        return entry->SetState(RoomEntry::State::Normal);
    }
    FakeCollectRent(*entry);
    EndCollectingState(entry);
    SoundManager::PlayCashRegisterSound();
    if (IsTutorialRunning()) MenuPanelController::CloseAllMenuPanels();
}

// The rent of a room out of sight starts in the middle of the list.
bool RoomList::FakeCollectRent(RoomEntry& entry) {
    const RoomEntry::Rent rent = std::exchange(entry._cacheRentCostRewardObject, nullptr);
    const RoomCell* cell = entry.CellInSight();
    if (const auto hud = MainSceneUIController::instance; hud && rent)
        hud->StartFlyingResourceAnimation(cell ? cell->CollectButtonRect() : GetRect(), *rent, HasCollectEffect());
    return rent != nullptr;
}

}  // namespace client
