#include "client/property/quick_list/quick_list_view.h"

namespace client {

using namespace engine;
using Self = AssetQuickListScrollviewController;

void Self::UpdateData(std::vector<QuickListEntry> data) {
    BackToTop();
    _data = std::move(data);
    scroller->Show<Cell>(static_cast<int>(_data.size()), [this](Cell& cell, int row) {
        cell.UpdateUI(_data[row]);
        std::erase(_stack, Handle(cell));
        _stack.emplace_back(cell);
    });
}

Routine Self::StartSlowlyLoadingBuildingTexture() {
    for (;;) {
        if (_stack.empty()) {
            co_await Seconds(0.1);
            continue;
        }
        const Handle<Cell> cell = _stack.back();
        _stack.pop_back();
        if (cell && cell->GetObject().IsActive()) co_await LoadingBuildingScreenShot(cell->Data());
    }
}

Routine Self::LoadingBuildingScreenShot(QuickListEntry data) {
    if (data->BuildingImage || !data->place) co_return;
    const ZVPlaceComponent::PictureHandler keep(*this, [data](SpriteRef picture) { data->BuildingImage = picture; });
    co_await data->place->GetScreenShotByLoadingNewMap(keep);
}

}  // namespace client
