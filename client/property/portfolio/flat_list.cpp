#include "client/property/portfolio/flat_list.h"

#include <algorithm>

#include "client/assets/asset_bundler_loader.h"
#include "client/frame/component_extensions.h"
#include "client/frame/text/translate.h"
#include "client/map/places/place_pictures.h"
#include "client/net/data_controller.h"

namespace client {

using namespace engine;
using Self = DivisionScrollPanelController;

void Self::OnEnable() {
    RoomList::OnEnable();
    Run(AssignImageToPropertyCell());
}

std::optional<std::string> Self::SecondTitleOf(int section) const {
    if (HeaderTitleAtSectionIndex(section).empty()) return std::nullopt;
    return section == 0 ? Translate("Revenue") : "";
}

void Self::EndCollectingState(const EntryRef& entry) {
    constexpr double kSeconds = 3;
    entry->SetState(RoomEntry::State::Collected);
    Later(GetObject(), kSeconds, [entry] {
        if (entry->state == RoomEntry::State::Collected) entry->SetState(RoomEntry::State::Normal);
    });
}

// One at a time, from the top, for the rooms in sight.
Routine Self::AssignImageToPropertyCell() {
    for (;;) {
        const auto next = std::ranges::find_if(
            entries_, [](const EntryRef& entry) { return entry->_needToLoadImage && entry->CellInSight(); });
        if (next == entries_.end()) co_await Seconds(0.1);
        else co_await LoadImageToCell(*next);
    }
}

Routine Self::LoadImageToCell(EntryRef entry) {
    const game::ZVDivision& room = *entry->division;
    const std::string id = room.divisionId.str(), design = room.buildingDesignId.str();
    SpriteRef sprite = DataController::Instance()->GetDivisionSpriteFromCache(id, design);
    if (!sprite) {
        co_await NextFrame();
        sprite = AssetBundlerLoader::TryLoadFileFromDisk(id + design);
    }
    if (!sprite && room.location) {
        const ShotHandler keep(*this, [entry](const CameraMapController::Shot& shot) {
            entry->picture = shot.picture;
            entry->sprite = shot.isReal ? shot.sprite : nullptr;  // a design's icon is no picture of this room
        });
        co_await GetScreenShotOfBuildingDesign(room.location->lat, room.location->lng, room, keep);
        sprite = entry->sprite;
    }
    if (const auto data = DataController::Instance()) data->AddDivisionSpriteToCache(id, design, sprite);
    entry->sprite = sprite;
    entry->_needToLoadImage = false;
    entry->Redraw();
}

}  // namespace client
