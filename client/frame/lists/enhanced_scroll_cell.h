// Cells of virtualised lists: a few objects that show other rows as the player scrolls.
#pragma once

#include <functional>
#include <memory>

#include "engine/template.h"
#include "engine/ui/rect.h"

namespace client {

template <class T> class EnhancedScrollCellController : public engine::Component {
public:
    // One row.
    struct CellData {
        float cellSize = 0;  // its height; 0 until a cell has shown it once
        T modelData;
    };
    using SimpleClickedDelegate = std::function<void(EnhancedScrollCellController&)>;

    SimpleClickedDelegate ClickedDelegate;
    std::shared_ptr<CellData> cellData;  // the row shown last, even if the list has dropped it since
    int dataIndex = -1;                  // of the row in the list, a load-more cell before it included

    // Draws the row from `cellData`.
    virtual void UpdateUI() {}
    virtual void CellClicked() {
        if (ClickedDelegate) ClickedDelegate(*this);
    }
    virtual void SetData(std::shared_ptr<CellData> data) {
        cellData = std::move(data);
        UpdateUI();
    }
    virtual void RefreshCellView() {
        if (cellData) UpdateUI();
    }
    void Bind(engine::Binder& binder) override { BIND(binder, &EnhancedScrollCellController::CellClicked); }
};

}  // namespace client
