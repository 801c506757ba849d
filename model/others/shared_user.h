// Players and conglomerates as everybody may see them.
#pragma once

#include "model/interfaces.h"
#include "model/map/location.h"

namespace game {

struct ZVAssetDesign;
struct ZVUser;

struct ZVSharedUserData : IUser, Record {
    FIELDS(ZVSharedUserData, Record,
        (Text,                userId)
        (Text,                userName)
        (GenderType,          genderType)
        (Text,                userLookString)  // a UserLookConfig as JSON
        (int64_t,             score)
        (int64_t,             influence)
        (Ref<ZVLocation>,     currentLocation)
        (LocationSharingType, locationSharingType)
        (MessagePrivacyType,  messagePrivacyType)
        (Ref<AddressData>,    nameAddressData)
        (int32_t,             userLevel)
        (Text,                cacheDayId)
    )

    ZVSharedUserData() = default;
    // As others see the player.
    explicit ZVSharedUserData(const ZVUser& player);

    std::string_view UserName(const RuleContext&) const override { return userName; }
    std::string_view UserId(const RuleContext&) const override { return userId; }
    GenderType GetGenderType() const override { return genderType; }
    // Read from the text once. Null when that is empty, the default look when it is unreadable.
    Ref<const UserLookConfig> GetUserLookConfig() const override;
    void SetUserLookConfig(Ref<const UserLookConfig> look) { look_ = std::move(look); }

private:
    mutable Ref<const UserLookConfig> look_;
};

struct ZVSharedConglomerateData : Record {
    FIELDS(ZVSharedConglomerateData, Record,
        (Text,    conglomerateId)
        (Text,    conglomerateName)
        (int32_t, memberCount)
        (Text,    iconAssetDesignId)
        (Text,    founderUserId)
        (Text,    founderUserName)
        (int32_t, memberCapacity)
        (int64_t, score)
        (int32_t, level)
    )

    Ref<const ZVAssetDesign> ZvIconAssetDesign(const RuleContext& context) const;
};

struct ZVLeaderBoardConglomerateData : ZVSharedConglomerateData {
    FIELDS(ZVLeaderBoardConglomerateData, ZVSharedConglomerateData,
        (int64_t, preRank)  // held before
    )
};

struct ZVLeaderBoardUserData : Record {
    FIELDS(ZVLeaderBoardUserData, Record,
        (Text,       userId)
        (Text,       userName)
        (GenderType, genderType)
        (int32_t,    userLevel)
        (int64_t,    score)
        (int64_t,    preRank)  // held before
    )
};

// An account elsewhere that the player has linked. Holds a secret: never log or store it.
struct ZVPlatformUserInfo : Record {
    FIELDS(ZVPlatformUserInfo, Record,
        (Text, firebaseUserId)
        (Text, platformUserName)
        (Text, platformUserId)
        (Text, pictureUrl)
        (Text, accessToken)
        (Text, signInProvider)
        (Date, accessTokenExpiredDate)
    )
};

}  // namespace game
