// The rows of the quick list. Those that come into sight get a picture of their building, one at a time.
#pragma once

#include "client/property/quick_list/quick_list_cell.h"
#include "engine/ui/scrolling/list.h"

namespace client {

class AssetQuickListScrollviewController : public engine::Component {
public:
    void UpdateData(std::vector<QuickListEntry> data);
    const std::vector<QuickListEntry>& GetData() const { return _data; }

    void OnEnable() override { Run(StartSlowlyLoadingBuildingTexture()); }
    void Bind(engine::Binder& binder) override { BIND(binder, scroller); }

private:
    using Cell = AssetQuickScrollCellController;

    void BackToTop() { scroller->SetPosition(0); }
    engine::Routine StartSlowlyLoadingBuildingTexture();
    engine::Routine LoadingBuildingScreenShot(QuickListEntry data);

    engine::Handle<engine::List> scroller;
    std::vector<QuickListEntry> _data;
    std::vector<engine::Handle<Cell>> _stack;  // whose pictures may be missing; the one filled last is on top
};

}  // namespace client
