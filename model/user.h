// The player.
#pragma once

#include "model/interfaces.h"
#include "model/reservations.h"
#include "model/user_ability.h"

namespace game {

// Declared by name only, since the fields below hold these types through Ref, List and Dict. A
// source file that reaches into one of them has to include its full definition.
struct AddressData;
struct ZVConglomerateItem;
struct ZVDailyResetData;
struct ZVPlatformUserInfo;
struct ZVSpiritOnUser;
struct ZVUserCollectedDailyReward;
struct ZVUserDrone;
struct ZVUserItem;
struct ZVUserTask;

// Serves as stored record and as IUser at once: the interface's answers come straight from the
// record's fields, so code that knows only IUser sees the current values without a copy being kept
// in step.
struct ZVUser : IUser, Record {
    // An entry gives the type, the name and, for some, a third word that treats the field
    // specially, such as JsonOnly on userItems; keep that word when moving or retyping a field.
    // Moments come in two forms, Date and plain int64_t for the names ending in Epoch, so the two
    // can't be compared directly. userItems and specialItems have the same type but are separate
    // stores, and the compiler won't notice if one is used for the other.
    FIELDS(ZVUser, Record,
        (Dict<ZVUserItem>,                userItems, JsonOnly)   // by userItemId; kept when newer player data is copied in
        (Text,                            userId)
        (Text,                            userName)              // empty until chosen
        (Text,                            quorId)
        (Text,                            nameSearchPrimaryKey, NotInJson)
        (Text,                            nameSearchSortKey,    NotInJson)
        (Text,                            suburb)
        (Text,                            postCode)
        (Text,                            city)
        (Text,                            country)
        (Ref<AddressData>,                leaderBoardRegion)
        (RaceType,                        raceType)
        (TutorialPhase,                   tutorialPhase)
        (GenderType,                      genderType)
        (Text,                            userLookString)        // a UserLookConfig as JSON
        (UserType,                        userType)
        (int32_t,                         trophy)
        (Text,                            email)
        (Text,                            influenceCode)
        (bool,                            isEmailVerified)
        (Text,                            phone)
        (LocationSharingType,             locationSharingType)
        (MessagePrivacyType,              messagePrivacyType)
        (Ref<ZVDailyResetData>,           dailyResetData)
        (List<ZVUserTask>,                userTasks, Empty)
        (Text,                            ongoingUberJobDesignId)
        (Dict<ZVUserItem>,                specialItems, Empty)   // the server's own; see userItems for currencies
        (List<ZVConglomerateItem>,        itemsInConglomerate, Empty)
        (int64_t,                         followingCount)
        (int64_t,                         followerCount)
        (int32_t,                         spaceOfItemOnTheWay)
        (Date,                            lastInterestCollectDate)
        (int32_t,                         ownedDivisionCount)
        (List<ZVReservedResource>,        reservedResources, Empty)
        (Ref<ZVUserDrone>,                userDrone)
        (Text,                            vehicleItemDesignId)
        (Ref<ZVUserAbility>,              userAbility)
        (List<ZVSpiritOnUser>,            spirits, Empty)
        (Ref<ZVUserCollectedDailyReward>, collectedDailyReward)
        (int64_t,                         userSelfScore)
        (int64_t,                         userDivisionScore)
        (Text,                            conglomerateDivisionId)
        (int32_t,                         conglomerateDivisionLevel)
        (Text,                            conglomerateId)        // absent: in none
        (Text,                            conglomerateCountry)
        (Text,                            conglomerateName)
        (Text,                            appliedConglomerateId)
        (LanguageType,                    languageType)
        (Date,                            lastLoginDate)
        (bool,                            isEulaApproved)
        (int64_t,                         hintFlag)              // UserHintType bits
        (Text,                            firebaseToken)
        (Text,                            deviceKey)
        (DeviceType,                      deviceType)
        (Date,                            vipExpiredDate)        // empty or past: no VIP
        (int64_t,                         getOnTaxiEpoch)
        (int64_t,                         lastOnTaxiEpoch)
        (int64_t,                         chatBanUntilEpoch)
        (int64_t,                         totalGotInfluence)
        (int64_t,                         totalGemsPurchased)
        (int64_t,                         totalGemsSpent)
        (int64_t,                         dailyBasicRental)
        (Dict<ZVPlatformUserInfo>,        platformUserInfo, Empty)  // by sign-in provider
        (Text,                            devicePassword)
        (bool,                            isAcceptMarketingEmail)
    )

    std::string_view ModelId() const override { return userId; }
    // Hands out a view and not a copy: it must not be kept beyond a change of userName or the end
    // of the player.
    std::string_view UserName() const override { return userName; }
    // The same text as ModelId(), so the id that identifies the record and the id shown to users
    // of the interface can't drift apart. The view follows the same lifetime rule as the name.
    std::string_view UserId() const override { return userId; }
    GenderType GetGenderType() const override { return genderType; }
    /// The default look when there is none yet.
    Ref<const UserLookConfig> GetUserLookConfig() const override;

private:
    // Null until the first GetUserLookConfig(), which is const and fills it, hence mutable. Once
    // it is set the string is not read again: if userLookString changes after that call, the
    // getter still returns the earlier look. It stands outside FIELDS because it can be rebuilt
    // from the string.
    mutable Ref<UserLookConfig> look_;  // userLookString as read; newer player data leave it as it is
};

}  // namespace game
