// What the server offers to other programs than this client: accounts and settings.
#pragma once

#include "api/account/quorbit_account_service.h"

namespace game {

enum class LanguageRecordType : int32_t { Translate = 1, WordPlural = 2 };
enum class LanguageRecordSourceType : int32_t { ServerInfo = 1, ClientInfo = 2, DesignInfo = 3 };

// One text in all languages, as the server keeps it.
struct ZVLanguageManagement : Record {
    FIELDS(ZVLanguageManagement, Record,
        (Text, sourceString)
        (Text, ar)
        (Text, de)
        (Text, esES)
        (Text, fr)
        (Text, hi)
        (Text, id)
        (Text, ja)
        (Text, ko)
        (Text, ru)
        (Text, th)
        (Text, tr)
        (Text, vi)
        (Text, zhCN)
        (Text, zhTW)
        (LanguageRecordType,       languageRecordType)
        (LanguageRecordSourceType, sourceType)
        (Text, additionalInfo, NotCompared)
    )

    std::string_view ModelId() const override { return sourceString; }
};

struct AddTranslationStringRequest : ApiRequestBase {
    FIELDS(AddTranslationStringRequest, ApiRequestBase,
        (Text, text)
    )
};

struct AddTranslationStringResponse : ApiResponseBase {
    FIELDS(AddTranslationStringResponse, ApiResponseBase,
        (Ref<ZVLanguageManagement>, languageManagement)
    )
};

struct AdminEmailLoginRequest : ApiRequestBase {
    FIELDS(AdminEmailLoginRequest, ApiRequestBase,
        (Text,    email)
        (Text,    md5Password)
        (int32_t, twoFactorCode)
    )
};

struct AdminEmailLoginResposne : JwtLoginResponse {
    FIELDS(AdminEmailLoginResposne, JwtLoginResponse)
};

struct DeviceEmailPasswordLoginRequest : ApiRequestBase {
    FIELDS(DeviceEmailPasswordLoginRequest, ApiRequestBase,
        (Text, deviceKey)
        (Text, hashedQuorEmail)
        (Text, md5Password)
    )

    bool IsValid(const RuleContext& context, std::string& error) override;
};

struct EmailLoginRequest : ApiRequestBase {
    FIELDS(EmailLoginRequest, ApiRequestBase,
        (Text, email)
        (Text, md5Password)
        (Text, deviceKey)
    )
};

struct EmailLoginResponse : JwtLoginResponse {
    FIELDS(EmailLoginResponse, JwtLoginResponse)
};

struct FirebaseLoginRequest : JwtLoginRequest {
    FIELDS(FirebaseLoginRequest, JwtLoginRequest,
        (Text, idToken)
    )
};

struct FirebaseLoginResponse : JwtLoginResponse {
    FIELDS(FirebaseLoginResponse, JwtLoginResponse)
};

struct JwtLoginPhase1Request : ApiRequestBase {
    FIELDS(JwtLoginPhase1Request, ApiRequestBase,
        (Ref<ZVLocation>, currentLocation)
        (int32_t,         clientTimeEpoch)
    )
};

struct JwtLoginPhase1Response : ApiResponseBase {
    FIELDS(JwtLoginPhase1Response, ApiResponseBase,
        (Text,                       expiredDate)
        (int32_t,                    timeDiffInSeconds)
        (Ref<ZVUser>,                user)
        (Text,                       suggestChatChannel)
        (List<ZVDivision>,           divisions)
        (List<ZVDeliveryTruck>,      trucks)
        (Ref<QueryUserRankResponse>, userRank)
        (int32_t,                    randomKey)
        (List<ZVPropertyAuction>,    propertiesAuctions)
        (List<ZVPropertyAuction>,    propertyAuctionBids)
    )
};

struct JwtLoginPhase2Response : ApiResponseBase {
    FIELDS(JwtLoginPhase2Response, ApiResponseBase,
        (List<ZVUserInBoxMessage>, inBoxMessages)
        (List<DailyReport>,        dailyReports)
        (List<ZVUserAudit>,        userAudits)
        (List<ZVDivision>,         divisions)
        (List<Text>,               pickupHistory)
        (Ref<ZVWeather>,           weather)
        (List<ZVFriendship>,       friendships)
        (Ref<ZVUserUnlock>,        itemDesignUnlock)
        (Ref<ZVUserUnlock>,        researchDesignUnlock)
        (Ref<ZVUserStoryline>,     userStoryline)
        (Ref<ZVUserTenant>,        userTenant)
        (Ref<ZVUserItemsOnSale>,   userItemsOnSale)
    )
};

struct QueryUserJournalRequest : ApiRequestBase {
    FIELDS(QueryUserJournalRequest, ApiRequestBase)
};

struct QueryUserJournalResponse : ApiResponseBase {
    FIELDS(QueryUserJournalResponse, ApiResponseBase,
        (List<ZVUserAudit>, userAudits)
    )
};

struct QuorIdEmailLoginRequest : ApiRequestBase {
    FIELDS(QuorIdEmailLoginRequest, ApiRequestBase,
        (Text, email)
        (Text, md5Password)
        (Text, deviceKey)
    )
};

struct QuorIdEmailLoginResponse : JwtLoginResponse {
    FIELDS(QuorIdEmailLoginResponse, JwtLoginResponse)
};

struct AddEmailToQuorIdRequest : BindGameAccountToQuorIdByEmailRequest {
    FIELDS(AddEmailToQuorIdRequest, BindGameAccountToQuorIdByEmailRequest)
};

struct AddEmailToQuorIdResponse : BindEmailToQuorIdResponse {
    FIELDS(AddEmailToQuorIdResponse, BindEmailToQuorIdResponse)
};

struct CollectAndArchiveInBoxMessageRewardRequest : ApiRequestBase {
    FIELDS(CollectAndArchiveInBoxMessageRewardRequest, ApiRequestBase,
        (Text, inBoxMessageId)
    )
};

struct CollectAndArchiveInBoxMessageRewardResponse : ApiResponseBase {
    FIELDS(CollectAndArchiveInBoxMessageRewardResponse, ApiResponseBase)
};

struct FixDesignIssueForUserRequest : ApiRequestBase {
    FIELDS(FixDesignIssueForUserRequest, ApiRequestBase)
};

struct FixDesignIssueForUserResponse : ApiResponseBase {
    FIELDS(FixDesignIssueForUserResponse, ApiResponseBase,
        (Ref<ZVUser>,      user)
        (List<ZVDivision>, updatedDivision)
    )
};

struct QueryInBoxMessageRequest : ApiRequestBase {
    FIELDS(QueryInBoxMessageRequest, ApiRequestBase)
};

struct QueryInBoxMessageResponse : ApiResponseBase {
    FIELDS(QueryInBoxMessageResponse, ApiResponseBase,
        (List<ZVUserInBoxMessage>, userInBoxMessages)
    )
};

struct QueryUserRankRequest : ApiRequestBase {
    FIELDS(QueryUserRankRequest, ApiRequestBase)
};

struct QueryWealthAndRankingHistoryRequest : ApiRequestBase {
    FIELDS(QueryWealthAndRankingHistoryRequest, ApiRequestBase)
};

struct QueryWealthAndRankingHistoryResponse : ApiResponseBase {
    FIELDS(QueryWealthAndRankingHistoryResponse, ApiResponseBase,
        (List<DailyReport>, wealthAndRankingHistory)
    )
};

struct QueryWeatherByLocationRequest : ApiRequestBase {
    FIELDS(QueryWeatherByLocationRequest, ApiRequestBase,
        (Ref<ZVLocation>, location)
    )
};

struct QueryWeatherByLocationResponse : ApiResponseBase {
    FIELDS(QueryWeatherByLocationResponse, ApiResponseBase,
        (Ref<ZVWeather>, weather)
    )
};

struct SetAcceptMarketEmailRequest : ApiRequestBase {
    FIELDS(SetAcceptMarketEmailRequest, ApiRequestBase,
        (bool, isAcceptMarketEmail)
    )
};

struct SetAcceptMarketEmailResponse : ApiResponseBase {
    FIELDS(SetAcceptMarketEmailResponse, ApiResponseBase,
        (bool, isAcceptMarketEmail)
    )
};

struct SetLanguageRequest : ApiRequestBase {
    FIELDS(SetLanguageRequest, ApiRequestBase,
        (LanguageType, languageType)
    )
};

struct SetLanguageResponse : ApiResponseBase {
    FIELDS(SetLanguageResponse, ApiResponseBase)
};

struct SetMessagePrivacyTypeRequest : ApiRequestBase {
    FIELDS(SetMessagePrivacyTypeRequest, ApiRequestBase,
        (MessagePrivacyType, messagePrivacyType)
    )
};

struct SetMessagePrivacyTypeResponse : ApiResponseBase {
    FIELDS(SetMessagePrivacyTypeResponse, ApiResponseBase)
};

struct SetRaceRequest : ApiRequestBase {
    FIELDS(SetRaceRequest, ApiRequestBase,
        (RaceType, raceType)
    )
};

struct SetRaceResponse : ApiResponseBase {
    FIELDS(SetRaceResponse, ApiResponseBase,
        (RaceType, raceType)
    )
};

// A request without the fields that all others have.
struct SharedApiRequest : Record {
    FIELDS(SharedApiRequest, Record)
};

struct AccountBaseForm : Record {
    FIELDS(AccountBaseForm, Record,
        (int32_t, AccountId)
        (Text,    Email)
        (Text,    UserName)
        (Text,    Password)
        (Text,    PhoneNumber)
        (Text,    LastDeviceKey)
        (Text,    Md5acessToken)
        (Date,    LastLoginDate)
        (Date,    CreateDate)
    )
};

// A command typed in the workspace of the people who run the game.
struct SlackCommandRequest : Record {
    FIELDS(SlackCommandRequest, Record,
        (game::Text, Token)
        (game::Text, TeamId,         JsonName("team_id"))
        (game::Text, TeamDomain,     JsonName("team_domain"))
        (game::Text, EnterpriseId,   JsonName("enterprise_id"))
        (game::Text, EnterpriseName, JsonName("enterprise_name"))
        (game::Text, ChannelId,      JsonName("channel_id"))
        (game::Text, ChannelName,    JsonName("channel_name"))
        (game::Text, UserId,         JsonName("user_id"))
        (game::Text, UserName,       JsonName("user_name"))
        (game::Text, Command)
        (game::Text, Text)
        (game::Text, ResponseUrl,    JsonName("response_url"))
        (game::Text, TriggerId,      JsonName("trigger_id"))
    )
};

// A member of an enumeration, for the choices of other programs.
struct SelectionKeyValuePair : Record {
    FIELDS(SelectionKeyValuePair, Record,
        (int32_t, value)
        (Text,    name)
    )
};

struct ApiEnumContainer : Record {
    FIELDS(ApiEnumContainer, Record,
        (List<SelectionKeyValuePair>, bussinessTypes)
        (List<SelectionKeyValuePair>, fileTypes)
        (List<SelectionKeyValuePair>, itemDesignTypes)
        (List<SelectionKeyValuePair>, rarityTypes)
        (List<SelectionKeyValuePair>, placeUsageTypes)
        (List<SelectionKeyValuePair>, placeTypes)
        (List<SelectionKeyValuePair>, playableTypes)
        (List<SelectionKeyValuePair>, genderTypes)
        (List<SelectionKeyValuePair>, raceTypes)
        (List<SelectionKeyValuePair>, userTypes)
        (List<SelectionKeyValuePair>, verifyStatus)
    )
};

struct PusherAuthenticateRequest : ApiRequestBase {
    FIELDS(PusherAuthenticateRequest, ApiRequestBase,
        (Text, channelName)
        (Text, socketId)
    )
};

}  // namespace game
