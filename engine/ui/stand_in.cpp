#include "engine/ui/stand_in.h"

#include "engine/object.h"

namespace engine {

Object* StandIn::Shown() const {
    if (!original || !original->IsActiveInTree() || !original->GetRect()->Parent()) return nullptr;
    for (const Object* around = original->Parent(); around && around->GetRect(); around = around->Parent())
        if (around->alpha <= 0 || around->GetRect()->touchThrough) return nullptr;
    return original.Get();
}

void StandIn::Follow() {
    const Rect* parent = GetRect().Parent();
    if (!original || !parent) return;
    const Area area = original->GetRect()->ScreenArea();
    const Vec2 from = parent->ToScreen().Undo({area.x, area.y}),
               to = parent->ToScreen().Undo({area.Right(), area.End()});
    GetRect().Place({from.x, from.y, to.x - from.x, to.y - from.y});
}

}  // namespace engine
