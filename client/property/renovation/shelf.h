// Things that the player has moved between the inventory and one room, before the server is asked.
#pragma once

#include <vector>

#include "client/cells/items/edit_items_element.h"
#include "model/division/division.h"

namespace client {

// One side of a renovation: its stacks, and what is to leave it for the other.
class Shelf {
public:
    using Stacks = std::vector<game::Ref<game::ZVUserItem>>;

    // Takes over what the side holds now. No element is ever removed, and each keeps what has been moved.
    const std::vector<EditItemsRef>& Merge(const Stacks& stacks);
    const std::vector<EditItemsRef>& Elements() const { return elements_; }

    // One piece. Gives the other side's element if that is a new one.
    EditItemsRef MoveTo(Shelf& other, EditItemsElement& element);
    const game::List<game::MovingItemWithCount>& Leaving() const { return leaving_; }
    int32_t LeavingSpace() const;
    void ForgetLeaving() { leaving_ = game::Empty; }

private:
    EditItemsRef Find(std::string_view userItemId) const;
    game::Ref<game::MovingItemWithCount> FindLeaving(std::string_view userItemId) const;

    std::vector<EditItemsRef> elements_;
    game::List<game::MovingItemWithCount> leaving_ = game::Empty;  // a stack is in that of one side at most
};

}  // namespace client
