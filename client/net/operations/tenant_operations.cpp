// Tenants, improvements, deliveries and research.
#include "api/property/division_service.h"
#include "api/property/research_service.h"
#include "client/net/answer_handling.h"
#include "model/division/division.h"
#include "model/division/tenants.h"
#include "model/map/delivery_truck.h"
#include "model/user/user.h"
#include "model/user/user_audits.h"
#include "model/user/user_side_tables.h"

namespace client {

using namespace game;
using namespace answer_handling;

namespace {

constexpr auto kTakeResearch = [](const auto& answer) { CopyInto(Data().UserResearch(), answer.userResearch); };

}  // namespace

void APIController::AssignTenantToDivision(Ref<ZVDivision> division, const std::string& tenantDesignId,
                                           const std::string& friendUserId, PlainHandler handler) {
    AssignTenantRequest request;
    request.divisionId = division->divisionId;
    request.tenantDesignId = tenantDesignId;
    if (!friendUserId.empty()) request.friendUserId = friendUserId;
    const auto assignedInTutorial = [handler](bool success) {
        Tell(handler, "", success, int(success ? ApiState::Success : ApiState::Error));
    };
    if (Divert(TutorialPhase::TapOnFirstTenant, request, assignedInTutorial)) return;
    const auto take = [division](const AssignTenantResponse& answer) {
        TakeTenant(answer.firedSingleUserTenant);  // first: who has left may be who moves in again
        TakeTenant(answer.assignedSingleUserTenant);
        CopyInto(division, answer.division);
    };
    PrivateApiRoutine(api::assignTenantToDivision, request, AlwaysTaking(handler, take));
}

void APIController::RefreshTenants(RecordHandler<RefreshDivisionApplicantsResponse> handler) {
    const auto take = [](const RefreshDivisionApplicantsResponse& answer) {
        if (answer.IsSuccess())
            ChangeUserField("tenantSeed", [&](ZVUser& user) {
                if (!user.dailyResetData) user.dailyResetData = std::make_shared<ZVDailyResetData>();
                user.dailyResetData->tenantSeed = answer.updatedTenantSeed;
            });
        return Clone(answer);
    };
    PrivateApiRoutine(api::refreshDivisionApplicants, {}, Handing(handler, take));
}

void APIController::EvictTenant(const std::string& divisionId, PlainHandler handler) {
    EvictTenantRequest request;
    request.divisionId = divisionId;
    const auto take = [](const EvictTenantResponse& answer) {
        Data().NewDataReceived(answer.division);
        TakeTenant(answer.firedSingleUserTenant);
    };
    PrivateApiRoutine(api::evictTenant, request, AlwaysTaking(handler, take));
}

void APIController::CollectDivisionGift(Ref<ZVDivision> division,
                                        HandlerRef<DownloadObjectCompletionHandler<bool>> handler) {
    CollectDivisionGiftRequest request;
    request.divisionId = division->divisionId;
    const auto take = [division](const CollectDivisionGiftResponse& answer) {
        if (answer.isCollected) Data().Change(division, [](ZVDivision& room) { room.ResetTenantGift(); });
        return answer.isCollected;
    };
    PrivateApiRoutine(api::collectDivisionGift, request, Handing(handler, take));
}

void APIController::MakeImprovement(const ZVDivision& division, const std::string& improvementDesignId, bool useGems,
                                    PlainHandler handler) {
    MakeImprovementRequest request;
    request.divisionId = division.divisionId;
    request.improvementDesignId = improvementDesignId;
    request.useGemConvert = useGems;
    const auto take = [](const auto& answer) { Data().NewDataReceived(answer.division); };
    PrivateApiRoutine(api::makeImprovement, request, AlwaysTaking(handler, take));
}

void APIController::RushDelivery(Ref<ZVDeliveryTruck> truck, FlagHandler handler) {
    RushDeliveryTruckRequest request;
    request.truckId = truck->deliverTruckId;
    const auto take = [truck](const auto& answer) {
        truck->arrivalTime = Data().UtcNow() - std::chrono::seconds(10);  // for whoever still shows it
        ++truck->ModelVersion;
        Data().RemoveData(*truck);
        Data().NewDataReceived(answer.division);
    };
    PrivateApiRoutine(api::rushDeliveryTruck, request, Reporting(handler, take));
}

void APIController::DoResearch(const std::string& researchDesignId, FlagHandler handler, bool useGems) {
    DoResearchRequest request;
    request.researchDesignId = researchDesignId;
    request.useGemConvert = useGems;
    if (Divert({}, request, [handler](bool success) { Tell(handler, "", success, 0); })) return;
    PrivateApiRoutine(api::doResearch, request, Reporting(handler, kTakeResearch));
}

void APIController::FinaliseResearch(const std::string& researchDesignId, FlagHandler handler) {
    FinishedResearchRequest request;
    request.researchDesignId = researchDesignId;
    PrivateApiRoutine(api::finishResearch, request, Reporting(handler, kTakeResearch));
}

void APIController::RushResearch(const std::string& researchDesignId, FlagHandler handler) {
    RushResearchRequest request;
    request.researchDesignId = researchDesignId;
    PrivateApiRoutine(api::rushResearch, request, Reporting(handler, kTakeResearch));
}

}  // namespace client
