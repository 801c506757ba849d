// Players and conglomerates as everybody may see them.
#pragma once

#include "model/location.h"

namespace game {

// The look stays text when the record is read, so reading does not depend on whether that inner
// JSON is well formed. GetUserLookConfig parses it on demand, keeps the result for later calls and
// gives null on a JsonError.
struct ZVSharedUserData : Record {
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
};

// Also the base of ZVLeaderBoardConglomerateData, so a field added here turns up in the leader
// board's entries as well.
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
};

// Adds just the earlier rank to the inherited fields; the present rank has no field of its own.
struct ZVLeaderBoardConglomerateData : ZVSharedConglomerateData {
    FIELDS(ZVLeaderBoardConglomerateData, ZVSharedConglomerateData,
        (int64_t, preRank)  // held before
    )
};

// Unlike the conglomerate's entry, this one does not derive from its shared counterpart: it
// repeats five fields of ZVSharedUserData, and a change there has to be made here by hand.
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

/// An account elsewhere that the player has linked. Holds a secret: never log or store it.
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
