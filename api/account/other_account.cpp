#include "api/account/other_account.h"

#include "api/account/user_service.h"
#include "api/checks.h"
#include "base/record_table.h"
#include "design/config/feature_settings.h"
#include "model/division/division.h"
#include "model/map/delivery_truck.h"
#include "model/map/location.h"
#include "model/others/market.h"
#include "model/others/social.h"
#include "model/user/user.h"
#include "model/user/user_audits.h"
#include "model/user/user_items.h"
#include "model/user/user_side_tables.h"
#include "model/user/user_tasks.h"

namespace game {

DEFINE_RECORD(ZVLanguageManagement)
DEFINE_RECORD(AddTranslationStringRequest)
DEFINE_RECORD(AddTranslationStringResponse)
DEFINE_RECORD(AdminEmailLoginRequest)
DEFINE_RECORD(AdminEmailLoginResposne)
DEFINE_RECORD(DeviceEmailPasswordLoginRequest)
DEFINE_RECORD(EmailLoginRequest)
DEFINE_RECORD(EmailLoginResponse)
DEFINE_RECORD(FirebaseLoginRequest)
DEFINE_RECORD(FirebaseLoginResponse)
DEFINE_RECORD(JwtLoginPhase1Request)
DEFINE_RECORD(JwtLoginPhase1Response)
DEFINE_RECORD(JwtLoginPhase2Response)
DEFINE_RECORD(QueryUserJournalRequest)
DEFINE_RECORD(QueryUserJournalResponse)
DEFINE_RECORD(QuorIdEmailLoginRequest)
DEFINE_RECORD(QuorIdEmailLoginResponse)
DEFINE_RECORD(AddEmailToQuorIdRequest)
DEFINE_RECORD(AddEmailToQuorIdResponse)
DEFINE_RECORD(CollectAndArchiveInBoxMessageRewardRequest)
DEFINE_RECORD(CollectAndArchiveInBoxMessageRewardResponse)
DEFINE_RECORD(FixDesignIssueForUserRequest)
DEFINE_RECORD(FixDesignIssueForUserResponse)
DEFINE_RECORD(QueryInBoxMessageRequest)
DEFINE_RECORD(QueryInBoxMessageResponse)
DEFINE_RECORD(QueryUserRankRequest)
DEFINE_RECORD(QueryWealthAndRankingHistoryRequest)
DEFINE_RECORD(QueryWealthAndRankingHistoryResponse)
DEFINE_RECORD(QueryWeatherByLocationRequest)
DEFINE_RECORD(QueryWeatherByLocationResponse)
DEFINE_RECORD(SetAcceptMarketEmailRequest)
DEFINE_RECORD(SetAcceptMarketEmailResponse)
DEFINE_RECORD(SetLanguageRequest)
DEFINE_RECORD(SetLanguageResponse)
DEFINE_RECORD(SetMessagePrivacyTypeRequest)
DEFINE_RECORD(SetMessagePrivacyTypeResponse)
DEFINE_RECORD(SetRaceRequest)
DEFINE_RECORD(SetRaceResponse)
DEFINE_RECORD(SharedApiRequest)
DEFINE_RECORD(AccountBaseForm)
DEFINE_RECORD(SlackCommandRequest)
DEFINE_RECORD(SelectionKeyValuePair)
DEFINE_RECORD(ApiEnumContainer)
DEFINE_RECORD(PusherAuthenticateRequest)

bool DeviceEmailPasswordLoginRequest::IsValid(const RuleContext&, std::string& error) {
    return AreMet({{!deviceKey.empty(), "Device key is required for this login method"},
                   {!hashedQuorEmail.empty(), "Hashed email is required for this login method"},
                   {!md5Password.empty(), "md5Password is required for this login method"}},
                  error);
}

}  // namespace game
