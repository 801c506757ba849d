#pragma once

#include "api/envelope.h"
#include "api/property/division_service.h"
#include "api/property/playable_location_service.h"

namespace game {

struct QueryUserRankResponse : ApiResponseBase {
    FIELDS(QueryUserRankResponse, ApiResponseBase,
        (Ref<UserRank>, userRank)
    )

    // The rank worth showing, with what it counts in: "Global", the country or the suburb.
    std::pair<std::string, int64_t> DesireRank() const;
};

struct AddInfluenceCodeRequest : ApiRequestBase {
    FIELDS(AddInfluenceCodeRequest, ApiRequestBase,
        (Text, userInfluenceCode)
    )
};

struct AddInfluenceCodeResponse : ApiResponseBase {
    FIELDS(AddInfluenceCodeResponse, ApiResponseBase)
};

struct ApproveEulaRequest : ApiRequestBase {
    FIELDS(ApproveEulaRequest, ApiRequestBase)
};

struct ApproveEulaResponse : ApiResponseBase {
    FIELDS(ApproveEulaResponse, ApiResponseBase)
};

struct CollectAchievementRewardRequest : ApiRequestBase {
    FIELDS(CollectAchievementRewardRequest, ApiRequestBase,
        (Text, achievementDesignId)
    )
};

struct CollectAchievementRewardResponse : ApiResponseBase {
    FIELDS(CollectAchievementRewardResponse, ApiResponseBase,
        (Text, achievementDesignId)
    )
};

struct CollectAllAfterLoginResponse : CollectRentalResponse {
    FIELDS(CollectAllAfterLoginResponse, CollectRentalResponse,
        (Ref<CostRewardObject>, reward)
    )
};

struct DiscardUserItemRequest : ApiRequestBase {
    FIELDS(DiscardUserItemRequest, ApiRequestBase,
        (Text,    userItemId)
        (int32_t, count)
    )
};

struct DiscardUserItemResponse : ApiResponseBase {
    FIELDS(DiscardUserItemResponse, ApiResponseBase)
};

struct FetchDataAfterCollectAllRewardFromLoginRequest : ApiRequestBase {
    FIELDS(FetchDataAfterCollectAllRewardFromLoginRequest, ApiRequestBase)
};

struct FetchDataAfterCollectAllRewardFromLoginResponse : ApiResponseBase {
    FIELDS(FetchDataAfterCollectAllRewardFromLoginResponse, ApiResponseBase,
        (List<ZVDivision>,  divisions)
        (Ref<ZVUserTenant>, userTenant)
    )
};

struct FetchDivisionListByUserIdRequest : ApiRequestBase {
    FIELDS(FetchDivisionListByUserIdRequest, ApiRequestBase,
        (Text, userId)
    )
};

struct FetchDivisionListByUserIdResponse : ApiResponseBase {
    FIELDS(FetchDivisionListByUserIdResponse, ApiResponseBase,
        (List<ZVDivision>, divisions)
    )
};

struct FetchUserPortalDataRequest : ApiRequestBase {
    FIELDS(FetchUserPortalDataRequest, ApiRequestBase,
        (Text, userId)
    )
};

struct FetchUserPortalDataResponse : ApiResponseBase {
    FIELDS(FetchUserPortalDataResponse, ApiResponseBase,
        (Ref<ZVUser>, user)
    )
};

struct HeartBeatRequest : ApiRequestBase {
    FIELDS(HeartBeatRequest, ApiRequestBase,
        (Ref<ZVLocation>,  location)
        (Ref<AddressData>, addressData)
    )
};

struct HeartBeatResponse : ApiResponseBase {
    FIELDS(HeartBeatResponse, ApiResponseBase,
        (Text,          newJwt)
        (int32_t,       randomKey)
        (Ref<UserRank>, userRank)
        (List<Text>,    updatedTapTreeDroppingQueue)
    )
};

struct JwtLoginRequest : ApiRequestBase {
    FIELDS(JwtLoginRequest, ApiRequestBase,
        (Ref<ZVLocation>, currentLocation)
        (int64_t,         clientTimeEpoch)
    )
};

struct UserDetail : ApiResponseBase {
    FIELDS(UserDetail, ApiResponseBase,
        (Ref<ZVUser>,           user)
        (List<ZVDivision>,      divisions)
        (List<Text>,            pickupHistory)
        (List<ZVDeliveryTruck>, trucks)
        (Text,                  email)
        (bool,                  isVerified)
        (int64_t,               timeDiffInSeconds)
    )
};

struct JwtLoginResponse : UserDetail {
    FIELDS(JwtLoginResponse, UserDetail,
        (Text,                       suggestChatChannel)
        (int32_t,                    randomKey)
        (List<ZVUserInBoxMessage>,   inBoxMessages)
        (List<DailyReport>,          dailyReports)
        (List<ZVUserAudit>,          userAudits)
        (Ref<ZVWeather>,             weather)
        (Ref<QueryUserRankResponse>, userRank)
        (List<ZVFriendship>,         friendships)
        (Ref<ZVUserUnlock>,          itemDesignUnlock)
        (Ref<ZVUserUnlock>,          buildingDesignUnlock)
        (Ref<ZVUserUnlock>,          cosmeticDesignUnlock)
        (Ref<ZVUserResearch>,        userResearch)
        (Ref<ZVUserStoryline>,       userStoryline)
        (Ref<ZVUserTenant>,          userTenant)
        (Ref<ZVUserItemsOnSale>,     userItemsOnSale)
        (List<ZVPropertyAuction>,    propertiesAuctions)
        (List<ZVPropertyAuction>,    propertyAuctionBids)
        (List<Text>,                 tappingTreeDroppingQueue)
        (Date,                       lastLoginDate)
        (Ref<ZVUserUberJobPool>,     userUberJobPool)
        (Ref<ZVUserIapInfo>,         iapInfo)
        (Text,                       expiredDate)
    )
};

struct ListUserAchievementRequest : ApiRequestBase {
    FIELDS(ListUserAchievementRequest, ApiRequestBase)
};

struct ListUserAchievementResponse : ApiResponseBase {
    FIELDS(ListUserAchievementResponse, ApiResponseBase,
        (List<ZVAchievement>, achievements)
    )
};

struct MarkHintAsFinishedRequest : ApiRequestBase {
    FIELDS(MarkHintAsFinishedRequest, ApiRequestBase,
        (UserHintType, hintType)
    )
};

struct MarkHintAsFinishedResponse : ApiResponseBase {
    FIELDS(MarkHintAsFinishedResponse, ApiResponseBase,
        (int64_t, userHintFlag)
    )
};

struct MarkItemCheckedRequest : ApiRequestBase {
    FIELDS(MarkItemCheckedRequest, ApiRequestBase,
        (Text, itemDesignId)
    )
};

struct MarkItemCheckedResponse : ApiResponseBase {
    FIELDS(MarkItemCheckedResponse, ApiResponseBase,
        (Text, newCheckItemDesignId)
    )
};

struct OneStepSetAccountRequest : ApiRequestBase {
    FIELDS(OneStepSetAccountRequest, ApiRequestBase,
        (GenderType,          gender)
        (Text,                username)
        (Text,                suburb)
        (Ref<UserLookConfig>, userLookConfig)
    )

    bool IsValid(const RuleContext& context, std::string& error) override;
};

struct OneStepSetAccountResponse : ApiResponseBase {
    FIELDS(OneStepSetAccountResponse, ApiResponseBase,
        (Ref<ZVUser>, user)
    )
};

struct PreJwtLoginRequest : ApiRequestBase {
    FIELDS(PreJwtLoginRequest, ApiRequestBase,
        (Text,       gameVersion)
        (DeviceType, deviceType)
    )
};

struct PreJwtLoginResponse : ApiResponseBase {
    FIELDS(PreJwtLoginResponse, ApiResponseBase,
        (bool, isGameVersionTooOld)
        (bool, isEulaApproved)
    )
};

struct SetUsernameRequest : ApiRequestBase {
    FIELDS(SetUsernameRequest, ApiRequestBase,
        (Text, username)
        (Text, suburb)
    )
};

struct SetUsernameResponse : ApiResponseBase {
    FIELDS(SetUsernameResponse, ApiResponseBase,
        (Ref<ZVUser>, user)
    )
};

struct SetFirebaseTokenRequest : ApiRequestBase {
    FIELDS(SetFirebaseTokenRequest, ApiRequestBase,
        (Text, token)
    )
};

struct SetFirebaseTokenResponse : ApiResponseBase {
    FIELDS(SetFirebaseTokenResponse, ApiResponseBase)
};

struct SetGenderRequest : ApiRequestBase {
    FIELDS(SetGenderRequest, ApiRequestBase,
        (GenderType, gender)
    )
};

struct SetGenderResponse : ApiResponseBase {
    FIELDS(SetGenderResponse, ApiResponseBase,
        (GenderType, gender)
    )
};

struct SetLocationSharingTypeRequest : ApiRequestBase {
    FIELDS(SetLocationSharingTypeRequest, ApiRequestBase,
        (LocationSharingType, locationSharingType)
    )
};

struct SetLocationSharingTypeResponse : ApiResponseBase {
    FIELDS(SetLocationSharingTypeResponse, ApiResponseBase)
};

struct TransferUserItemRequest : ApiRequestBase {
    FIELDS(TransferUserItemRequest, ApiRequestBase,
        (Text,                      divisionId)
        (List<MovingItemWithCount>, toDivisionItemList)
        (List<MovingItemWithCount>, toInventoryItemList)
    )
    bool MindsListOrder() const override { return true; }  // keeps null, which is refused
};

struct TransferUserItemResponse : ApiResponseBase {
    FIELDS(TransferUserItemResponse, ApiResponseBase,
        (Ref<ZVDivision>,                  division)
        (List<ZVUserItem>,                 userItems)
        (List<ZVDeliveryTruck>,            deliverTrucks)
        (Ref<ZVTenantDivisionEventDesign>, angryEvent)
        (Ref<ZVSingleUserTenant>,          singleUserTenantUpdate)
    )
};

struct UploadAvatarRequest : ApiRequestBase {
    FIELDS(UploadAvatarRequest, ApiRequestBase)
};

struct UploadAvatarResponse : ApiResponseBase {
    FIELDS(UploadAvatarResponse, ApiResponseBase,
        (Text, url)
    )
};

}  // namespace game

namespace api {

inline constexpr Operation<AddInfluenceCodeRequest, AddInfluenceCodeResponse> addInfluenceCode{
    "/v1/UserService/AddInfluenceCode", "GET"};
inline constexpr Operation<ApproveEulaRequest, ApproveEulaResponse> approveEula{"/v1/UserService/ApproveEula"};
inline constexpr Operation<CollectAchievementRewardRequest, CollectAchievementRewardResponse> collectAchievementReward{
    "/v1/UserService/CollectAchievementReward"};
inline constexpr Operation<ApiRequestBase, CollectAllAfterLoginResponse> collectAllRewardAfterLogin{
    "/v1/UserService/CollectAllRewardAfterLogin"};
inline constexpr Operation<DiscardUserItemRequest, DiscardUserItemResponse> discardUserItems{
    "/v1/UserService/DiscardUserItems"};
inline constexpr Operation<FetchDataAfterCollectAllRewardFromLoginRequest,
                           FetchDataAfterCollectAllRewardFromLoginResponse>
    fetchDataAfterCollectAllRewardFromLogin{"/v1/UserService/FetchDataAfterCollectAllRewardFromLogin", "GET"};
inline constexpr Operation<FetchDivisionListByUserIdRequest, FetchDivisionListByUserIdResponse>
    fetchDivisionListByUserId{"/v1/UserService/FetchDivisionListByUserId", "GET"};
inline constexpr Operation<FetchUserPortalDataRequest, FetchUserPortalDataResponse> fetchUserPortalData{
    "/v1/UserService/FetchUserPortalData", "GET"};
inline constexpr Operation<HeartBeatRequest, HeartBeatResponse> heartBeat{"/v1/UserService/HeartBeat"};
inline constexpr Operation<JwtLoginRequest, JwtLoginResponse> jwtLogin{"/v1/UserService/JwtLogin"};
inline constexpr Operation<ListUserAchievementRequest, ListUserAchievementResponse> listUserAchievement{
    "/v1/UserService/ListUserAchievement"};
inline constexpr Operation<MarkHintAsFinishedRequest, MarkHintAsFinishedResponse> markHintAsFinished{
    "/v1/UserService/MarkHintAsFinished"};
inline constexpr Operation<MarkItemCheckedRequest, MarkItemCheckedResponse> markItemAsChecked{
    "/v1/UserService/MarkItemAsChecked"};
inline constexpr Operation<OneStepSetAccountRequest, OneStepSetAccountResponse> oneStepSetAccount{
    "/v1/UserService/OneStepSetAccount"};
inline constexpr Operation<PreJwtLoginRequest, PreJwtLoginResponse> preJwtLogin{"/v1/UserService/PreJwtLogin"};
inline constexpr Operation<SetUsernameRequest, SetUsernameResponse> registerSetName{"/v1/UserService/RegisterSetName"};
inline constexpr Operation<SetFirebaseTokenRequest, SetFirebaseTokenResponse> setFirebaseToken{
    "/v1/UserService/SetFirebaseToken"};
inline constexpr Operation<SetGenderRequest, SetGenderResponse> setGender{"/v1/UserService/SetGender"};
inline constexpr Operation<SetLocationSharingTypeRequest, SetLocationSharingTypeResponse> setLocationSharingType{
    "/v1/UserService/SetLocationSharingType"};
inline constexpr Operation<SetUserLookingRequest, SetUserLookingResponse> setUserLooking{
    "/v1/UserService/SetUserLooking"};
inline constexpr Operation<TransferUserItemRequest, TransferUserItemResponse> transferUserItems{
    "/v1/UserService/TransferUserItems"};

// Takes a form with one file, "file", a PNG.
inline constexpr std::string_view uploadAvatar = "/v1/UserService/UploadAvatar";

}  // namespace api
