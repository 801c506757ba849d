#include "model/user_items.h"

namespace game {

Ref<Record> ZVUserItem::AsSent() const {
    if (!reserved) return nullptr;
    auto sent = Clone(*this);
    sent->storedCount = count();
    return sent;
}

}  // namespace game
