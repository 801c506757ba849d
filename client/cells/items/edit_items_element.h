#pragma once

#include <functional>
#include <memory>

#include "model/user/user_items.h"

namespace client {

// A stack while pieces of it are being moved between the inventory and a room, before the server is asked.
class EditItemsElement : public game::IRarity, public game::IAttribute {
public:
    using Context = game::RuleContext;

    explicit EditItemsElement(game::Ref<game::ZVUserItem> item) : userItem(std::move(item)) {}

    const game::Ref<game::ZVUserItem> userItem;
    std::function<void()> elementUpdated;  // after each Set; the cell that shows it sets this

    int32_t InCount() const { return inCount_; }
    int32_t OutCount() const { return outCount_; }
    bool HideWhenEmpty() const { return hideWhenEmpty_; }
    void SetInCount(int32_t count) { Set(inCount_, count); }
    void SetOutCount(int32_t count) { Set(outCount_, count); }
    void SetHideWhenEmpty(bool hides) { Set(hideWhenEmpty_, hides); }
    int64_t Quantity() const { return userItem->count() + inCount_ - outCount_; }

    game::RarityType GetRarityType(const Context& context) const override { return userItem->GetRarityType(context); }
    int32_t Comfort(const Context& context) const override { return userItem->Comfort(context); }
    int32_t Commerce(const Context& context) const override { return userItem->Commerce(context); }
    int32_t Entertainment(const Context& context) const override { return userItem->Entertainment(context); }
    int32_t Food(const Context& context) const override { return userItem->Food(context); }
    int32_t Industry(const Context& context) const override { return userItem->Industry(context); }
    int32_t Luxury(const Context& context) const override { return userItem->Luxury(context); }
    int32_t Technology(const Context& context) const override { return userItem->Technology(context); }

private:
    template <class T> void Set(T& field, T value) {
        field = value;
        if (elementUpdated) elementUpdated();
    }

    int32_t inCount_ = 0, outCount_ = 0;
    bool hideWhenEmpty_ = false;
};

// What lists hold. Filters look at the stack.
using EditItemsRef = std::shared_ptr<EditItemsElement>;
inline const base::Record* RecordOf(const EditItemsRef& element) { return element->userItem.get(); }

}  // namespace client
