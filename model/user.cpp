/*
 * Parses the player's look when first asked for it and hands out that same object from then on.
 */
#include "model/user.h"

#include "base/json.h"
#include "model/user_look.h"

namespace game {

Ref<const UserLookConfig> ZVUser::GetUserLookConfig() const {
    if (look_) return look_;
    look_ = userLookString.IsAbsent() ? std::make_shared<UserLookConfig>() : FromJson<UserLookConfig>(userLookString);
    return look_;
}

}  // namespace game
