// A list of tiles that may be long. With a `scroller`, only the tiles in sight have a cell:
//
//     <StampList cellTemplate="StampCell"><List name="scroller" columns="4" gap="small"/></StampList>
//
// With a `contentContainer` in its place it is a plain list, for a few tiles inside something else that scrolls.
#pragma once

#include "client/frame/lists/scroll_panel.h"
#include "engine/ui/scrolling/list.h"

namespace client {

template <class T> class TileScrollPanelController : public BaseScrollPanelController<T> {
public:
    using Plain = BaseScrollPanelController<T>;

    engine::Optional<engine::List> scroller;

    void ReloadCells(const std::vector<T>& elements, float position = 0) override {
        if (!scroller) return Plain::ReloadCells(elements, position);
        scroller->Show(0, {});  // so that no tile is filled for the old position
        shown_ = elements;
        ShowTiles();
        scroller->SetNormalPosition(position);
    }
    engine::Object* AddCell(const T& element, bool checkFilters, bool shouldRecycle) override {
        if (!scroller) return Plain::AddCell(element, checkFilters, shouldRecycle);
        if (checkFilters && !this->CheckFilter(element)) return nullptr;
        shown_.push_back(element);
        ShowTiles();
        return scroller->FindCell(scroller->Count() - 1);
    }
    void ClearAllCells() override { scroller ? TileScrollPanelController::ReloadCells({}) : Plain::ClearAllCells(); }

    void Bind(engine::Binder& binder) override {
        BIND(binder, scroller);
        if (scroller) BIND(binder, this->cellTemplate, this->filterController);
        else Plain::Bind(binder);
    }

private:
    void ShowTiles() {
        scroller->templateOf = [this](int) { return this->cellTemplate.name; };
        scroller->Show(static_cast<int>(shown_.size()),
                       [this](engine::Object& cell, int index) { this->FillCell(cell, shown_[index], index); });
    }

    std::vector<T> shown_;
};

}  // namespace client
