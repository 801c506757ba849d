// Account, session and the player's own record.
#include "api/in_box_message_service.h"
#include "api/property_auction_service.h"
#include "api/quorbit_account_service.h"
#include "api/research_service.h"
#include "client/assets/asset_bundler_loader.h"
#include "client/net/api_controller.h"
#include "client/net/connection_manager.h"
#include "client/net/data_controller.h"
#include "client/net/device_identity.h"
#include "design/storage_names.h"
#include "model/division.h"
#include "model/user_side_tables.h"

using namespace game;

namespace client {

namespace {

DataController& Data() { return *DataController::Instance(); }

// Takes over a successful answer, then tells the handler.
template <class Take> auto Reporting(PlainHandler handler, Take take) {
    return [=](const auto& answer, ApiState state) {
        if (state == ApiState::Success) take(answer);
        if (!handler) return;
        handler->Invoke(answer.status ? answer.status->info.str() : "", state == ApiState::Success,
                        answer.status ? static_cast<int>(answer.status->code) : 0);
    };
}

constexpr auto kTakeNothing = [](const auto&) {};
constexpr auto kTakeAccount = [](const BindEmailToQuorIdResponse& answer) { Data().PopulateLoginData(answer); };

}  // namespace

void APIController::QuorDeviceLogin(PlainHandler handler) {
    DeviceLoginRequest request;
    request.deviceKey = DeviceKeyHelper::GetDeviceKey();
    request.devicePassword = DataController::DevicePassword();
    request.deviceType = DeviceType::iOS;
    request.gameId = "ZVW";
    PrivateApiRoutine(api::deviceLogin, request,
                      Reporting(handler, [](const LoginResponse& answer) { Data().PopulateLoginData(answer); }));
}

void APIController::CreateAndBindToQuorId(const std::string& email, const std::string& password,
                                          bool acceptMarketingEmail, PlainHandler handler) {
    CreateQuorIdAndBindGameAccountToQuorIdByEmailRequest request;
    request.email = email;
    request.md5Password = CryptographyHelper::CreateMD5(password);
    request.isAcceptMarketingEmail = acceptMarketingEmail;
    PrivateApiRoutine(api::createQuorIdAndBindEmail, request, Reporting(handler, kTakeAccount));
}

void APIController::QuorIdEmailLogin(const std::string& email, const std::string& password, PlainHandler handler) {
    QuorIdLoginRequest request;
    request.email = email;
    request.md5Password = CryptographyHelper::CreateMD5(password);
    request.deviceKey = DeviceKeyHelper::GetDeviceKey();
    PrivateApiRoutine(api::quorIdEmailLogin, request, Reporting(handler, kTakeNothing));
}

void APIController::CreateQuorIdAndBindFirebaseAuthToken(const std::string& authToken,
                                                         const std::string& providerAccessToken,
                                                         Date providerTokenExpiry, PlainHandler handler) {
    CreateQuorIdAndBindFirebaseAuthTokenRequest request;
    request.firebaseAuthToken = authToken;
    request.providerAccessToken = providerAccessToken;
    request.providerAccessTokenExpiredDate = providerTokenExpiry;
    PrivateApiRoutine(api::createQuorIdAndBindFirebaseToken, request, Reporting(handler, kTakeAccount));
}

void APIController::BindFirebaseAuthTokenToQuorId(const std::string& authToken, const std::string& providerAccessToken,
                                                  Date providerTokenExpiry, PlainHandler handler) {
    BindFirebaseAuthTokenToQuorIdRequest request;
    request.firebaseAuthToken = authToken;
    request.providerAccessToken = providerAccessToken;
    request.providerAccessTokenExpiredDate = providerTokenExpiry;
    PrivateApiRoutine(api::bindFirebaseTokenToQuorId, request, Reporting(handler, kTakeAccount));
}

void APIController::SendEmailVerificationLink() { PrivateApiRoutine(api::sendEmailVerificationLink, {}); }

void APIController::SendLogoutRequest(PlainHandler handler) {
    PrivateApiRoutine(api::logout, {}, [report = Reporting(handler, kTakeNothing)](const auto& answer, ApiState state) {
        report(answer, state);
        if (state == ApiState::Success) GameSceneController::CurrentSceneController().ReloadGame();
    });
}

void APIController::SendHeartBeat() {
    HeartBeatRequest request;
    request.location =
        std::make_shared<ZVLocation>(ConnectionManager::Instance()->lat, ConnectionManager::Instance()->lng);
    PrivateApiRoutine(api::heartBeat, request, [this](const HeartBeatResponse& answer, ApiState state) {
        if (state == ApiState::Success) Data().PopulateLoginData(answer);
        else ShowFailure(answer, AfterFailure::Reload);
    });
}

void APIController::SetFirebaseToken(const std::string& token, PlainHandler handler) {
    SetFirebaseTokenRequest request;
    request.token = token;
    PrivateApiRoutine(api::setFirebaseToken, request, Reporting(handler, kTakeNothing));
}

void APIController::ArchiveInBoxMessage(const std::string& inBoxMessageId, PlainHandler handler) {
    ArchiveInBoxMessageRequest request;
    request.inBoxMessageId = inBoxMessageId;
    PrivateApiRoutine(api::archiveInBoxMessage, request, Reporting(handler, kTakeNothing));
}

void APIController::PropertyAuctionExpired(const std::string& auctionId, PlainHandler handler) {
    PropertyAuctionExpiredRequest request;
    request.propertyAuctionId = auctionId;
    PrivateApiRoutine(api::propertyAuctionExpired, request, Reporting(handler, [](const auto& answer) {
                          if (answer.updatedDivision && Data().FindDivision(answer.updatedDivision->divisionId))
                              Data().NewDataReceived(answer.updatedDivision);
                      }));
}

void APIController::FinaliseResearch(const std::string& researchDesignId, FlagHandler handler) {
    FinishedResearchRequest request;
    request.researchDesignId = researchDesignId;
    PrivateApiRoutine(api::finishResearch, request, [handler](const auto& answer, ApiState state) {
        if (answer.userResearch && Data().UserResearch()) Data().UserResearch()->CopyFrom(*answer.userResearch);
        if (handler) handler->Invoke(state == ApiState::Success);
    });
}

}  // namespace client
