/*
 * Copies the public part of a player into a shared view, and turns the look's text into an object
 * when it is first asked for.
 */
#include "model/others/shared_user.h"

#include "base/json.h"
#include "model/user/user.h"
#include "model/user/user_look.h"

namespace game {

// Fields not set here keep their defaults, so anything new about a player stays private until it
// is copied on purpose.
ZVSharedUserData::ZVSharedUserData(const ZVUser& player) {
    userId = player.userId;
    userName = player.userName;
    genderType = player.genderType;
    userLookString = player.userLookString;
    locationSharingType = player.locationSharingType;
    nameAddressData = std::make_shared<AddressData>();
    nameAddressData->country = player.country;
    nameAddressData->city = player.city;
    nameAddressData->postCode = player.postCode;
    nameAddressData->suburb = player.suburb;
    score = player.TotalScore();
    userLevel = player.Level();
}

Ref<const UserLookConfig> ZVSharedUserData::GetUserLookConfig() const try {
    // A look set through SetUserLookConfig comes before the text. Once there is a look, later
    // changes to userLookString have no effect on it.
    if (!look_) look_ = FromJson<UserLookConfig>(userLookString);
    return look_;
} catch (const JsonError&) {
    // The default is stored too, so the broken text is not parsed again.
    return look_ = std::make_shared<UserLookConfig>();  // one spoilt look must not hide a whole list of players
}

}  // namespace game
