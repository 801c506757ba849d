#include "model/shared_user.h"

#include "base/json.h"
#include "model/user_look.h"

namespace game {

Ref<const UserLookConfig> ZVSharedUserData::GetUserLookConfig() const try {
    if (!look_) look_ = FromJson<UserLookConfig>(userLookString);
    return look_;
} catch (const JsonError&) {
    return nullptr;  // one spoilt look must not hide a whole list of players
}

}  // namespace game
