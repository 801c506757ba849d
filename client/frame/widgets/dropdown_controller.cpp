#include "client/frame/widgets/dropdown_controller.h"

using namespace engine;

namespace client {

void DropdownController::Bind(Binder& binder) {
    Button::Bind(binder);
    BIND(binder, listGroup);
    binder.Bind("ToggleDropdown", static_cast<void (DropdownController::*)()>(&DropdownController::ToggleDropdown));
}

void DropdownController::OnCreate() {
    Dropdown::OnCreate();
    face_ = GetObject().AddChild("face");
    face_->GetRect()->takesTouches = true;
    ReturnList(*listGroup);
}

// The list is inside the button, which so hears of taps between its rows as well.
void DropdownController::OnClick(const Pointer& pointer) {
    const Vec2 at{pointer.position.x, GetRect().GetScreen().Size().y - pointer.position.y};
    if (!IsOpen() || !listGroup->GetRect()->ScreenArea().Contains(at)) Dropdown::OnClick(pointer);
}

Object& DropdownController::TakeList() {
    listGroup->SetActive(true);
    return *listGroup;
}

}  // namespace client
