/*
 * Keeps the player's look and applies small changes to the player's record. The look exists twice,
 * as JSON in userLookString and parsed in look_; SetUserLookConfig writes both, while the getter
 * parses the string only when look_ is null.
 */
#include "model/user/user.h"

#include "base/json.h"
#include "model/others/social.h"
#include "model/user/user_audits.h"
#include "model/user/user_items.h"
#include "model/user/user_look.h"

namespace game {

Ref<const UserLookConfig> ZVUser::GetUserLookConfig() const try {
    if (look_) return look_;
    if (!userLookString.IsAbsent()) return look_ = FromJson<UserLookConfig>(userLookString);
    // The default look becomes the player's own, as on the server. Players are never made as constants.
    const_cast<ZVUser*>(this)->SetUserLookConfig(std::make_shared<UserLookConfig>());
    return look_;
} catch (const JsonError&) {
    // Only the parsed copy falls back to the default; userLookString keeps its text, unlike the
    // case of an absent string.
    return look_ = std::make_shared<UserLookConfig>();  // one spoilt look must not hide a whole list of players
}

void ZVUser::SetUserLookConfig(Ref<const UserLookConfig> look) {
    look_ = std::move(look);
    // Tests the member, since the parameter has been moved from. A null look leaves the string
    // alone, so the next GetUserLookConfig() parses it again.
    if (look_) userLookString = ToJson(*look_);
}

Ref<ZVUserItem> ZVUser::GetUserItemByItemDesignId(std::string_view itemDesignId) const {
    return FindByItemDesignId(userItems, itemDesignId);
}

Ref<ZVUserItem> ZVUser::GetUserItemByIUserItemId(std::string_view userItemId) const {
    return FindByUserItemId(userItems, userItemId);
}

bool ZVUser::IsAllowAdminPageLogin() const {
    return userType == UserType::Administrator || userType == UserType::CommunityManager;
}

void ZVUser::RegisterQuorID(Text newQuorId) {
    quorId = std::move(newQuorId);
    ++ModelVersion;
}

void ZVUser::NewVIPExpiredDateReceive(UtcTime date) {
    vipExpiredDate = date;
    ++ModelVersion;
}

void ZVUser::UpdatePlayedPvpGameCount(int32_t count) {
    // The daily record may not exist yet; it is created here so that the count has a place.
    if (!dailyResetData) dailyResetData = std::make_shared<ZVDailyResetData>();
    dailyResetData->playedPvpGameCount = count;
    ++ModelVersion;
}

void ZVUser::CleanupConglomerateInfo() {
    conglomerateId = conglomerateCountry = conglomerateName = appliedConglomerateId = Text();
}

void ZVUser::RecordConglomerateInfo(const ZVConglomerate& conglomerate) {
    conglomerateId = conglomerate.conglomerateId;
    conglomerateName = conglomerate.conglomerateName;
    conglomerateCountry = conglomerate.country;
    // Joining settles any open application, so it must not linger beside the new membership.
    appliedConglomerateId = Text();
}

}  // namespace game
