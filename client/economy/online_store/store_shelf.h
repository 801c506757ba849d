// One of the store's lists. Its heading and all are gone while it is empty:
//
//     <MembershipScrollController cellTemplate="MembershipCell"><Column name="shelf">...</Column></...>
#pragma once

#include "client/frame/lists/scroll_panel.h"
#include "design/tables/sales.h"

namespace client {

using SaleBundleRef = game::Ref<game::ZVSaleBundle>;

class StoreShelf : public BaseScrollPanelController<SaleBundleRef> {
public:
    void UpdateUI() { ReloadData(); }

    void ReloadCells(const std::vector<SaleBundleRef>& bundles, float position = 0) override {
        shelf->SetActive(!bundles.empty());
        BaseScrollPanelController::ReloadCells(bundles, position);
    }
    void OnEnable() override { UpdateUI(); }
    void Bind(engine::Binder& binder) override {
        BaseScrollPanelController::Bind(binder);
        BIND(binder, shelf);
    }

private:
    engine::Handle<engine::Object> shelf;
};

}  // namespace client
