// Cells of lists. A cell's template has the cell class as its root and binds a button to CellClicked:
//
//     class ChefCell final : public client::ScrollCell<base::Ref<game::ZVChef>> {
//     public:
//         void UpdateCell(const base::Ref<game::ZVChef>& chef, int) override { name->SetText(chef->name.str()); }
//         void Bind(engine::Binder& binder) override { BaseScrollCellController::Bind(binder); BIND(binder, name); }
//     private:
//         engine::Handle<engine::Label> name;
//     };
//
//     <ChefCell ...><Label name="name"/><Button clicked="CellClicked">Hire</Button></ChefCell>
#pragma once

#include <functional>

#include "engine/template.h"

namespace client {

class BaseScrollCellController : public engine::Component {
public:
    using SimpleClickedDelegate = std::function<void(BaseScrollCellController&)>;

    SimpleClickedDelegate ClickedDelegate;  // the list sets it to its own CellClicked
    bool interactable = true;               // taps are reported

    virtual void CellClicked() {
        if (interactable && ClickedDelegate) ClickedDelegate(*this);
    }
    void Bind(engine::Binder& binder) override { BIND(binder, &BaseScrollCellController::CellClicked); }
};

// T is what the list holds for one row: mostly a Ref to a record.
template <class T> class CellOf {
public:
    virtual ~CellOf() = default;
    virtual void UpdateCell(const T& element, int index) = 0;
};

template <class T> class ScrollCell : public BaseScrollCellController, public CellOf<T> {};

}  // namespace client
