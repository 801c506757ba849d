#pragma once

#include "api/account/user_service.h"
#include "api/envelope.h"

namespace game {

// One linked sign-in of the player.
struct OAuthPlatformUserInfo : Record {
    FIELDS(OAuthPlatformUserInfo, Record,
        (Text,    email)
        (Text,    firebaseUserId)
        (Text,    platformUserName)
        (Text,    platformUserId)
        (Text,    signInProvider)
        (Text,    pictureUrl)
        (bool,    emailVerified)
        (int32_t, authTime)
    )

    Ref<OAuthPlatformUserInfo> HideSensitive() const { return Clone(*this); }
};

namespace FirebaseExtensions {
// Copies of all, so that what is taken out of them for others stays in the player's own.
Dict<OAuthPlatformUserInfo> HideSensitive(const Dict<OAuthPlatformUserInfo>& accounts);
}  // namespace FirebaseExtensions

// What friends see of it.
struct OAuthFriendUserInfo : Record {
    FIELDS(OAuthFriendUserInfo, Record,
        (Text, platformUserName)
        (Text, signInProvider)
        (Text, gameUserId)
    )
};

struct CreateQuorIdAndBindFirebaseAuthTokenRequest : ApiRequestBase {
    FIELDS(CreateQuorIdAndBindFirebaseAuthTokenRequest, ApiRequestBase,
        (Text, firebaseAuthToken)
        (Text, providerAccessToken)
        (Date, providerAccessTokenExpiredDate)
    )
};

struct BindFirebaseAuthTokenToQuorIdRequest : CreateQuorIdAndBindFirebaseAuthTokenRequest {
    FIELDS(BindFirebaseAuthTokenToQuorIdRequest, CreateQuorIdAndBindFirebaseAuthTokenRequest)
};

struct BindEmailToQuorIdResponse : ApiResponseBase {
    FIELDS(BindEmailToQuorIdResponse, ApiResponseBase,
        (Text,                        quorId)
        (Dict<OAuthPlatformUserInfo>, platformUserInfoMapping)
        (List<ZVFriendship>,          friendships)
        (Text,                        devicePassword)
    )
};

struct CreateQuorIdAndBindFirebaseAuthTokenResponse : BindEmailToQuorIdResponse {
    FIELDS(CreateQuorIdAndBindFirebaseAuthTokenResponse, BindEmailToQuorIdResponse)
};

struct BindFirebaseAuthTokenToQuorIdResponse : CreateQuorIdAndBindFirebaseAuthTokenResponse {
    FIELDS(BindFirebaseAuthTokenToQuorIdResponse, CreateQuorIdAndBindFirebaseAuthTokenResponse)
};

struct BindGameAccountToQuorIdByEmailRequest : ApiRequestBase {
    FIELDS(BindGameAccountToQuorIdByEmailRequest, ApiRequestBase,
        (Text, email)
        (Text, md5Password)
        (bool, isAcceptMarketingEmail)
    )
};

struct CreateQuorIdAndBindGameAccountToQuorIdByEmailRequest : BindGameAccountToQuorIdByEmailRequest {
    FIELDS(CreateQuorIdAndBindGameAccountToQuorIdByEmailRequest, BindGameAccountToQuorIdByEmailRequest)
};

struct CreateQuorIdAndBindEmailResponse : BindEmailToQuorIdResponse {
    FIELDS(CreateQuorIdAndBindEmailResponse, BindEmailToQuorIdResponse)
};

struct DeviceLoginRequest : ApiRequestBase {
    FIELDS(DeviceLoginRequest, ApiRequestBase,
        (Text,       md5)
        (Text,       deviceKey)
        (Text,       devicePassword)
        (DeviceType, deviceType)
        (Text,       gameId)
    )
};

struct LoginResponse : ApiResponseBase {
    FIELDS(LoginResponse, ApiResponseBase,
        (Text,                        sessionId)
        (UserType,                    userType)
        (Text,                        jwt)
        (List<Text>,                  productUserIds)
        (Dict<OAuthPlatformUserInfo>, platformUserInfoMapping)
        (Text,                        devicePassword)
        (bool,                        isLoginSuccess)
        (Text,                        errorMsg)
        (Text,                        hashedEmail)
        (List<Text>,                  signInProviders)
    )
};

struct QuorIdLoginRequest : ApiRequestBase {
    FIELDS(QuorIdLoginRequest, ApiRequestBase,
        (Text, email)
        (Text, md5Password)
        (Text, deviceKey)
    )
};

struct QuorIdLoginResponse : JwtLoginResponse {
    FIELDS(QuorIdLoginResponse, JwtLoginResponse)
};

struct QuorIdFirebaseAuthTokenLoginRequest : ApiRequestBase {
    FIELDS(QuorIdFirebaseAuthTokenLoginRequest, ApiRequestBase,
        (Text, deviceKey)
        (Text, firebaseIdToken)
    )
};

struct SendEmailVerificationLinkRequest : ApiRequestBase {
    FIELDS(SendEmailVerificationLinkRequest, ApiRequestBase)
};

struct SendEmailVerificationLinkResponse : ApiResponseBase {
    FIELDS(SendEmailVerificationLinkResponse, ApiResponseBase)
};

}  // namespace game

namespace api {

inline constexpr Operation<BindFirebaseAuthTokenToQuorIdRequest, BindFirebaseAuthTokenToQuorIdResponse>
    bindFirebaseTokenToQuorId{"/v1/QuorbitAccountService/BindFirebaseTokenToQuorId"};
inline constexpr Operation<CreateQuorIdAndBindGameAccountToQuorIdByEmailRequest, CreateQuorIdAndBindEmailResponse>
    createQuorIdAndBindEmail{"/v1/QuorbitAccountService/CreateQuorIdAndBindEmail"};
inline constexpr Operation<CreateQuorIdAndBindFirebaseAuthTokenRequest, CreateQuorIdAndBindFirebaseAuthTokenResponse>
    createQuorIdAndBindFirebaseToken{"/v1/QuorbitAccountService/CreateQuorIdAndBindFirebaseToken"};
inline constexpr Operation<DeviceLoginRequest, LoginResponse> deviceLogin{"/v1/QuorbitAccountService/DeviceLogin"};
inline constexpr Operation<ApiRequestBase, ApiResponseBase> logout{"/v1/QuorbitAccountService/Logout"};
inline constexpr Operation<QuorIdLoginRequest, QuorIdLoginResponse> quorIdEmailLogin{
    "/v1/QuorbitAccountService/QuorIdEmailLogin"};
inline constexpr Operation<QuorIdFirebaseAuthTokenLoginRequest, LoginResponse> quorIdFirebaseTokenLogin{
    "/v1/QuorbitAccountService/QuorIdFirebaseTokenLogin"};
inline constexpr Operation<SendEmailVerificationLinkRequest, SendEmailVerificationLinkResponse>
    sendEmailVerificationLink{"/v1/QuorbitAccountService/SendEmailVerificationLink", "GET"};

}  // namespace api
