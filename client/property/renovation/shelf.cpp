#include "client/property/renovation/shelf.h"

#include <algorithm>

#include "client/frame/rules.h"
#include "design/tables/item_design.h"

namespace client {

using namespace game;

namespace {

Ref<ZVUserItem> NoneOf(const ZVUserItem& stack) {
    const auto none = std::make_shared<ZVUserItem>();
    none->userItemId = stack.userItemId;
    none->itemDesignId = stack.itemDesignId;
    return none;
}

EditItemsRef WithStack(const EditItemsElement& element, Ref<ZVUserItem> stack) {
    const auto newer = std::make_shared<EditItemsElement>(std::move(stack));
    newer->SetInCount(element.InCount());
    newer->SetOutCount(element.OutCount());
    newer->SetHideWhenEmpty(element.HideWhenEmpty());
    return newer;
}

}  // namespace

EditItemsRef Shelf::Find(std::string_view userItemId) const {
    const auto found = std::ranges::find(elements_, userItemId, [](const auto& e) { return e->userItem->ModelId(); });
    return found == elements_.end() ? nullptr : *found;
}

Ref<MovingItemWithCount> Shelf::FindLeaving(std::string_view userItemId) const {
    for (const auto& move : leaving_)
        if (std::string_view(move->userItemId) == userItemId) return move;
    return nullptr;
}

// A newer room has new records for its stacks, so what a truck has added to one would not show in the old record.
const std::vector<EditItemsRef>& Shelf::Merge(const Stacks& stacks) {
    for (EditItemsRef& element : elements_) {
        const auto now = std::ranges::find(stacks, element->userItem->ModelId(), &ZVUserItem::ModelId);
        if (now == stacks.end() && element->userItem->count() > 0)
            element = WithStack(*element, NoneOf(*element->userItem));
        else if (now != stacks.end() && *now != element->userItem) element = WithStack(*element, *now);
    }
    for (const auto& stack : stacks)
        if (!Find(stack->userItemId)) elements_.push_back(std::make_shared<EditItemsElement>(stack));
    return elements_;
}

EditItemsRef Shelf::MoveTo(Shelf& other, EditItemsElement& element) {
    const ZVUserItem& stack = *element.userItem;
    element.SetOutCount(element.OutCount() + 1);
    if (const auto opposite = other.FindLeaving(stack.userItemId)) {
        if (--opposite->count == 0) std::erase(other.leaving_.Edit(), opposite);
    } else if (const auto move = FindLeaving(stack.userItemId)) {
        ++move->count;
    } else {
        const auto first = leaving_.Edit().emplace_back(std::make_shared<MovingItemWithCount>());
        first->userItemId = stack.userItemId;
        first->itemDesign = stack.ItemDesign(Rules());
        first->count = 1;
    }

    const EditItemsRef known = other.Find(stack.userItemId);
    const EditItemsRef target =
        known ? known : other.elements_.emplace_back(std::make_shared<EditItemsElement>(NoneOf(stack)));
    target->SetInCount(target->InCount() + 1);
    return known ? nullptr : target;
}

int32_t Shelf::LeavingSpace() const {
    int32_t space = 0;
    for (const auto& move : leaving_) space += move->count * move->itemDesign->itemSpace;
    return space;
}

}  // namespace client
