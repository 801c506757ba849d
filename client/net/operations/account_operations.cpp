// Account, session and the player's own record.
#include "api/account/quorbit_account_service.h"
#include "api/tasks/task_service.h"
#include "client/assets/asset_bundler_loader.h"
#include "client/assets/replaced_picture.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/feature_manager.h"
#include "client/frame/text/language.h"
#include "client/net/answer_handling.h"
#include "client/net/connection_manager.h"
#include "client/net/device_identity.h"
#include "design/costs/cost_reward_string.h"
#include "design/names/storage_names.h"
#include "engine/web/requests.h"
#include "model/lists.h"
#include "model/map/location.h"
#include "model/user/user.h"
#include "model/user/user_items.h"
#include "model/user/user_side_tables.h"
#include "model/user/user_tasks.h"

namespace client {

using namespace game;
using namespace answer_handling;

namespace {

#ifdef __ANDROID__
constexpr DeviceType kDeviceType = DeviceType::Android;
#else
constexpr DeviceType kDeviceType = DeviceType::iOS;
#endif

void TakeAccount(const BindEmailToQuorIdResponse& answer) { Data().PopulateLoginData(answer); }

void FillTokens(CreateQuorIdAndBindFirebaseAuthTokenRequest& request, const std::string& authToken,
                const std::string& providerAccessToken, const Date& providerTokenExpiry) {
    request.firebaseAuthToken = authToken;
    request.providerAccessToken = providerAccessToken;
    request.providerAccessTokenExpiredDate = providerTokenExpiry;
}

}  // namespace

std::string APIController::InfluenceDeepLink() { return Configuration::WebSite() + "/influence/"; }

// ---- Signing in

void APIController::QuorDeviceLogin(PlainHandler handler) {
    DeviceLoginRequest request;
    request.deviceKey = DeviceKeyHelper::GetDeviceKey();
    request.devicePassword = DataController::DevicePassword();
    request.deviceType = kDeviceType;
    request.gameId = "ZVW";
    const auto take = [](const LoginResponse& answer) {
        Data().PopulateLoginData(answer);
        if (const auto loader = AssetBundlerLoader::Instance()) loader->LoadLocalisationFile(CurrentLanguage());
    };
    PrivateApiRoutine(api::deviceLogin, request, Reporting(handler, take));
}

void APIController::CreateAndBindToQuorId(const std::string& email, const std::string& password,
                                          bool acceptMarketingEmail, PlainHandler handler) {
    CreateQuorIdAndBindGameAccountToQuorIdByEmailRequest request;
    request.email = email;
    request.md5Password = CryptographyHelper::CreateMD5(password);
    request.isAcceptMarketingEmail = acceptMarketingEmail;
    const auto take = [email](const auto& answer) {
        ZVUser* user = Data().CurrentUser();
        if (!user || answer.quorId.empty()) return;  // a refusal must not take away the account that there is
        user->email = email;                         // the server tells it only at the next login
        user->RegisterQuorID(answer.quorId);
    };
    PrivateApiRoutine(api::createQuorIdAndBindEmail, request, AlwaysTaking(handler, take));
}

void APIController::QuorIdEmailLogin(const std::string& email, const std::string& password, PlainHandler handler) {
    QuorIdLoginRequest request;
    request.email = email;
    request.md5Password = CryptographyHelper::CreateMD5(password);
    request.deviceKey = DeviceKeyHelper::GetDeviceKey();
    PrivateApiRoutine(api::quorIdEmailLogin, request, Reporting(handler));
}

void APIController::CreateQuorIdAndBindFirebaseAuthToken(const std::string& authToken,
                                                         const std::string& providerAccessToken,
                                                         Date providerTokenExpiry, PlainHandler handler,
                                                         ErrorHandler errorHandler) {
    CreateQuorIdAndBindFirebaseAuthTokenRequest request;
    FillTokens(request, authToken, providerAccessToken, providerTokenExpiry);
    PrivateApiRoutine(api::createQuorIdAndBindFirebaseToken, request, AlwaysTaking(handler, TakeAccount),
                      std::move(errorHandler));
}

void APIController::BindFirebaseAuthTokenToQuorId(const std::string& authToken, const std::string& providerAccessToken,
                                                  Date providerTokenExpiry, PlainHandler handler,
                                                  ErrorHandler errorHandler) {
    BindFirebaseAuthTokenToQuorIdRequest request;
    FillTokens(request, authToken, providerAccessToken, providerTokenExpiry);
    PrivateApiRoutine(api::bindFirebaseTokenToQuorId, request, AlwaysTaking(handler, TakeAccount),
                      std::move(errorHandler));
}

void APIController::QuorIdFirebaseAuthTokenLogin(const std::string& authToken, PlainHandler handler) {
    QuorIdFirebaseAuthTokenLoginRequest request;
    request.deviceKey = DeviceKeyHelper::GetDeviceKey();
    request.firebaseIdToken = authToken;
    const auto take = [](const LoginResponse& answer) { Data().PopulateLoginData(answer); };
    PrivateApiRoutine(api::quorIdFirebaseTokenLogin, request, Reporting(handler, take));
}

void APIController::SendEmailVerificationLink(PlainHandler handler) {
    PrivateApiRoutine(api::sendEmailVerificationLink, {}, Reporting(handler));
}

void APIController::SendLogoutRequest(PlainHandler handler) {
    PrivateApiRoutine(api::logout, {}, [handler](const auto& answer, ApiState state) {
        Report(handler, answer, state);
        if (state == ApiState::Success) GameSceneController::CurrentSceneController().ReloadGame();
    });
}

// ---- The session

void APIController::SendHeartBeat() {
    const auto connection = ConnectionManager::Instance();
    HeartBeatRequest request;
    request.location = std::make_shared<ZVLocation>(connection->lat, connection->lng);
    PrivateApiRoutine(api::heartBeat, request, [this](const HeartBeatResponse& answer, ApiState state) {
        if (state == ApiState::Success) Data().PopulateLoginData(answer);
        else ShowFailure(answer, AfterFailure::Reload);
    });
}

void APIController::SetFirebaseToken(const std::string& token, PlainHandler handler) {
    SetFirebaseTokenRequest request;
    request.token = token;
    PrivateApiRoutine(api::setFirebaseToken, request, Reporting(handler));
}

// ---- Who the player is

void APIController::OneStepSetAccount(GenderType gender, const std::string& userName, const std::string& suburb,
                                      Ref<UserLookConfig> look, PlainHandler handler, ErrorHandler errorHandler) {
    OneStepSetAccountRequest request;
    request.gender = gender;
    request.username = userName;
    request.suburb = suburb;
    request.userLookConfig = look;
    const auto take = [](const auto& answer) {
        ZVUser* user = Data().CurrentUser();
        if (!user || !answer.user) return;
        user->CopyFrom(*answer.user);
        user->SetUserLookConfig(nullptr);  // to be read anew: the look that was shown so far would stay
    };
    PrivateApiRoutine(api::oneStepSetAccount, request, AlwaysTaking(handler, take), std::move(errorHandler));
}

void APIController::SetLocationSharingType(LocationSharingType type, PlainHandler handler) {
    SetLocationSharingTypeRequest request;
    request.locationSharingType = type;
    const auto take = [type](const auto&) {
        ChangeUserField("locationSharingType", [type](ZVUser& user) { user.locationSharingType = type; });
    };
    PrivateApiRoutine(api::setLocationSharingType, request, Reporting(handler, take));
}

// Goes on through a restart: nobody would take the picture again.
void APIController::UploadAvatar(std::string png) {
    web::Request request{.url = FeatureManager::ApiUrl + std::string(api::uploadAvatar), .method = "POST"};
    request.form = {{"file", std::move(png), "avatar.png", "image/png"}};
    const std::string userId = SignedInUser() ? SignedInUser()->userId.str() : "";
    SendThroughRestarts(std::move(request), [userId](const web::Answer& answer) {
        if (answer.outcome != web::Outcome::Success)
            return AlertController::ShowErrorAlert("Upload Portrait Error", answer.error);
        ForgetSprite(S3StorageHelper::GetAvatarUrl(FeatureManager::AssetUrl, userId));
    });
}

void APIController::FetchUserPortalData(const std::string& userId, RecordHandler<ZVUser> handler) {
    FetchUserPortalDataRequest request;
    request.userId = userId;
    PrivateApiRoutine(api::fetchUserPortalData, request, Handing(handler, &FetchUserPortalDataResponse::user));
}

void APIController::FetchDivisionListByUserId(const std::string& userId, ListHandler<ZVDivision> handler) {
    FetchDivisionListByUserIdRequest request;
    request.userId = userId;
    PrivateApiRoutine(api::fetchDivisionListByUserId, request,
                      Handing(handler, &FetchDivisionListByUserIdResponse::divisions));
}

void APIController::AddInfluenceCode(const std::string& code, PlainHandler handler) {
    AddInfluenceCodeRequest request;
    request.userInfluenceCode = code;
    PrivateApiRoutine(api::addInfluenceCode, request, Reporting(handler));
}

// ---- What the player has seen and reached

void APIController::HintRecord(UserHintType hint, FlagHandler handler) {
    MarkHintAsFinishedRequest request;
    request.hintType = hint;
    const auto take = [](const auto& answer) {
        ChangeUser([&](ZVUser& user) { user.hintFlag |= answer.userHintFlag; });  // none is taken back
    };
    PrivateApiRoutine(api::markHintAsFinished, request, CountingFailures(Reporting(handler, take)));
}

void APIController::MarkItemAsCheckedInInventory(const std::string& itemDesignId, FlagHandler handler) {
    MarkItemCheckedRequest request;
    request.itemDesignId = itemDesignId;
    const auto take = [](const MarkItemCheckedResponse& answer) {
        const Text& id = answer.newCheckItemDesignId;
        ZVUserUnlock* unlocked = Data().ItemDesignUnlocked();
        if (id.empty() || !unlocked || !Data().CurrentUser()) return;
        if (!Contains(unlocked->checkedDesignIds, id)) unlocked->checkedDesignIds.Edit().push_back(id);
        if (const auto stack = Data().CurrentUser()->GetUserItemByItemDesignId(id)) stack->Update();
    };
    PrivateApiRoutine(api::markItemAsChecked, request, CountingFailures(Reporting(handler, take)));
}

void APIController::ListAchievements(FlagHandler handler) {
    const auto take = [](const auto& answer) { Data().NewDataReceived(answer.achievements); };
    PrivateApiRoutine(api::listUserAchievement, {}, CountingFailures(Reporting(handler, take)));
}

void APIController::CollectAchievement(Ref<ZVAchievement> achievement, FlagHandler handler) {
    CollectAchievementRewardRequest request;
    request.achievementDesignId = achievement->achievementDesignId;
    if (Divert({}, request, [handler](bool success) { Tell(handler, "", success, 0); })) return;
    const auto take = [achievement](const auto&) {
        if (!Data().answers.IsNews("achievement", achievement->achievementDesignId)) return;
        achievement->achievementStatus = ProgressStatus::RewardCollected;
        ++achievement->ModelVersion;
    };
    PrivateApiRoutine(api::collectAchievementReward, request, CountingFailures(Reporting(handler, take)));
}

void APIController::CollectTask(Ref<ZVUserTask> task, FlagHandler handler) {
    CollectTaskRewardRequest request;
    request.taskDesignId = task->taskDesignId;
    const auto take = [task](const auto&) {
        AlertController::ShowRewardAlert(*CostRewardStringHelper::ExtractFromString(Data(), task->rewardString));
        if (!Data().answers.IsNews("task", task->taskDesignId)) return;
        task->progressStatus = ProgressStatus::RewardCollected;
        ++task->ModelVersion;
    };
    PrivateApiRoutine(api::collectTaskReward, request, CountingFailures(Reporting(handler, take)));
}

}  // namespace client
