// Drops, items used on players, small games and vehicles.
#include "api/account/tutorial_service.h"
#include "api/economy/item_service.h"
#include "api/property/droppings_service.h"
#include "api/tasks/mini_game_service.h"
#include "base/game_time.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/analytics_manager.h"
#include "client/net/answer_handling.h"
#include "design/config/default_config.h"
#include "design/config/feature_settings.h"
#include "design/costs/cost_reward_string.h"
#include "design/tables/item_design.h"
#include "design/tables/spirit_design.h"
#include "design/tables/uber_job_design.h"
#include "model/map/droppings.h"
#include "model/map/map_rewards.h"
#include "model/user/user.h"
#include "model/user/user_side_tables.h"

namespace client {

using namespace game;
using namespace answer_handling;

namespace {

ZVUserDrone* Drone() { return Data().CurrentUser() ? Data().CurrentUser()->userDrone.get() : nullptr; }

void ForgetFlight() {
    if (Drone()) Drone()->batteryUsedInCurrentFlight = 0;
}

// Where things lie that the inventory had no space for, and for how long. Empty: it has taken all.
std::string WhereSurplusLies(const ImpactedUserData* changes) {
    std::string things;
    std::chrono::duration<double> time{};
    if (changes)
        for (const auto& drop : changes->newPrivateDroppings) {
            const auto info = drop->GetAdditionalObject<DroppingItemInfo>();
            const auto design = info ? Data().GetDesigns().items.FindById(info->itemDesignId) : nullptr;
            if (!design) continue;
            things += (things.empty() ? "" : ", ") + Fill("{0} × {1}", info->countPerPickup, design->itemShortName);
            time = drop->expiredDate.Time() - drop->createDate.Time();
        }
    if (things.empty()) return "";
    return Translate("Your inventory is full. This lies beside you for {0}: {1}",
                     DateTimeHelper::ToReadableDateString(time.count(), false, true, false), things);
}

bool PickUpInTutorial(const ZVDropping& dropping, const FlagHandler& handler) {
    TutorialCollectItem request;
    if (const auto item = dropping.GetAdditionalObject<DroppingItemInfo>()) request.itemDesignId = item->itemDesignId;
    return Divert(TutorialPhase::CollectItem, request, [handler](bool success) {
        Tell(handler, "", success, 0);
        if (success) TellTutorial(TutorialPlayerAction::PickUpItem);
    });
}

int32_t TimeKey() { return DateTimeHelper::ToRandomKey(Data().UtcNow()); }

// Below zero, so that nothing is won, where the configuration has none.
double BaseRate(double ZVMiniGameConfig::* rate) {
    const auto& config = Data().Config().miniGameConfig;
    return config ? (*config).*rate : -1;
}

}  // namespace

void APIController::SendPickupItem(Ref<ZVDropping> dropping, bool isSuccess, FlagHandler handler) {
    if (PickUpInTutorial(*dropping, handler)) return ForgetFlight();
    PickupRequest request;
    request.droppingItemId = dropping->droppingId;
    request.regionId = dropping->regionCellId;
    request.isSuccess = isSuccess;
    request.isUsingDrone = Drone() && Drone()->batteryUsedInCurrentFlight > 0;
    const auto take = [dropping](const PickupResponse& answer) {
        Data().AddDroppingPickupHistory(*dropping);
        CopyInto(Drone(), answer.userDrone);
        AnalyticsManager::LogPickUpItemEvent();
    };
    const bool isPrivate = dropping->droppingScopeType == DroppingScopeType::ToIndividual;
    PrivateApiRoutine(isPrivate ? api::pickupPrivateDropping : api::pickupDropping, request,
                      [report = Reporting(handler, take)](const auto& answer, ApiState state) {
                          ForgetFlight();  // also after a refusal, or no drone would fly again
                          report(answer, state);
                      });
}

void APIController::SendCasterEffectHit(const std::string& eventId, FlagHandler handler) {
    UseItemHitRequest request;
    request.eventId = eventId;
    PrivateApiRoutine(api::useItemHit, request, CountingFailures(Reporting(handler)));
}

void APIController::SendCasterKilled(const std::string& eventId, FlagHandler handler) {
    UseItemDefendRequest request;
    request.eventId = eventId;
    PrivateApiRoutine(api::useItemDefend, request, CountingFailures(Reporting(handler)));
}

// ---- The board game and ride jobs

void APIController::SearchMiniDravikPlayer(RecordHandler<PlayBoardGameResponse> handler) {
    const auto whole = [](const PlayBoardGameResponse& answer) { return Clone(answer); };
    const auto answered = [hand = Handing(handler, whole)](const PlayBoardGameResponse& answer, ApiState state) {
        // The only way out of a board without a match, so it has to come after every kind of failure. Whether the
        // match counts for the day, nobody knows after a lost line.
        if (state == ApiState::HttpError) answer_handling::ShowFailure(answer, state, AfterFailure::Reload);
        else if (state != ApiState::Success)
            AlertController::ShowBasicAlert(Translate("Oops"), InfoOf(answer),
                                            [] { engine::App::Current().scenes.Load("MainScene"); });
        hand(answer, state);
    };
    PrivateApiRoutine(api::searchBoardGame, {}, answered, [](const auto&) {});
}

void APIController::UberMissionStart(const ZVUserUberJob& job) {
    StartUberJobRequest request;
    request.uberJobDesignId = job.uberJobDesignId;
    // One that never heard its end does not stand for this one, should it be refused.
    ChangeUser([](ZVUser& user) { user.ongoingUberJobDesignId = {}; });
    const int start = uberMissionStart_ = ++uberMissionStarts_;
    uberMissionEnd_.reset();
    PrivateApiRoutine(api::startUberJob, request, [this, start](const StartUberJobResponse& answer, ApiState state) {
        if (uberMissionStart_ != start) return;  // another one has begun since
        uberMissionStart_ = 0;
        if (state != ApiState::Success) return;
        ChangeUser([&](ZVUser& user) { user.ongoingUberJobDesignId = answer.startedUberJobDesignId; });
        if (const auto end = std::exchange(uberMissionEnd_, {})) UberMissionFinalise(*end);
    });
}

void APIController::UberMissionFinalise(bool isSuccess) {
    if (IsUberMissionStarting()) {
        uberMissionEnd_ = isSuccess;
        return;
    }
    FinishUberJobRequest request;
    request.isSuccess = isSuccess;
    PrivateApiRoutine(api::finishUberJob, request, [isSuccess](const FinishUberJobResponse& answer, ApiState state) {
        if (state != ApiState::Success) return;
        ChangeUser([&](ZVUser& user) {  // unless the next one has begun since
            if (user.ongoingUberJobDesignId == answer.finishedUberJobDesignId) user.ongoingUberJobDesignId = {};
        });
        const auto job = Data().GetDesigns().uberJobs.FindById(answer.finishedUberJobDesignId);
        if (job && isSuccess)
            AlertController::ShowRewardAlertWithNote(
                *CostRewardStringHelper::ExtractFromString(Data(), job->rewardString),
                WhereSurplusLies(answer.impactedUserData.get()));
    });
}

void APIController::AbortAll() {
    APIControllerBase::AbortAll();
    uberMissionStart_ = 0;
    uberMissionEnd_.reset();
}

// ---- Rewards that the client draws

void APIController::PlayerRobTruck(const std::function<void(Ref<const ZVItemDesign>)>& callback) {
    GetRobTruckRewardRequest request;
    request.datetimeRandomKey = TimeKey();
    const auto loot = RobTruckGame::GenerateRobTruckReward(Data().RandomKey, request.datetimeRandomKey,
                                                           ZVItemDesign::ForRobTruckItemDesigns(Data()),
                                                           BaseRate(&ZVMiniGameConfig::robTruckBaseRate));
    if (callback) callback(loot);
    if (!loot) return;
    request.itemDesignId = loot->itemDesignId;
    PrivateApiRoutine(api::getRobTruckReward, request);
}

void APIController::PlayerCutTreeResult(const std::function<void(Ref<const ZVSpiritDesign>)>& callback) {
    GetCutTreeRewardRequest request;
    request.datetimeRandomKey = TimeKey();
    const auto spirits = Data().GetDesigns().spirits.FindAll([](const auto&) { return true; });
    const auto spirit = CutTreeMiniGame::GenerateCutTreeReward(Data().RandomKey, request.datetimeRandomKey, spirits,
                                                               BaseRate(&ZVMiniGameConfig::tapTreeBaseRate));
    if (!spirit) return;
    if (callback) callback(spirit);
    request.spiritDesignId = spirit->spiritDesignId;
    PrivateApiRoutine(api::getCutTreeReward, request);
}

void APIController::TreeDropping(Ref<ZVLocation> treeLocation, const std::function<void(Ref<ZVDropping>)>& callback) {
    GenerateTapTreeDroppingRequest request;
    request.datetimeRandomKey = TimeKey();
    const auto items =
        Data().GetDesigns().items.FindAll([](const auto& item) { return item.HasDesignTag("fortaptree"); });
    request.clientDropping =
        TapTreeMiniGame::GenerateTapTreeDropping(Data(), Data().RandomKey, request.datetimeRandomKey, items,
                                                 treeLocation, BaseRate(&ZVMiniGameConfig::tapTreeBaseRate));
    if (callback) callback(request.clientDropping);
    if (request.clientDropping) PrivateApiRoutine(api::generateTapTreeDropping, request);
}

// ---- Taxis and vehicles

// The player's record tells of the ride until the server has settled it.
void APIController::GetOnTaxi(PlainHandler handler) {
    ChangeUser([](ZVUser& user) { user.getOnTaxiEpoch = DateTimeHelper::ToEpoch(Data().UtcNow()); });
    PrivateApiRoutine(api::getOnTaxi, {}, Reporting(handler));
}

void APIController::GetOffTaxi(int32_t rideSeconds, Reservation reservation, PlainHandler handler) {
    GetOffTaxiRequest request;
    request.clientDurationInSeconds = std::max(rideSeconds, 1);
    request.ReservedResources = reservation;
    const int64_t ride = Data().CurrentUser() ? Data().CurrentUser()->getOnTaxiEpoch : 0;
    const auto settled = [ride, report = Reporting(handler)](const GetOffTaxiResponse& answer, ApiState state) {
        ChangeUser([ride](ZVUser& user) {  // unless the next one has begun since
            if (user.getOnTaxiEpoch == ride) user.getOnTaxiEpoch = 0;
        });
        report(answer, state);
    };
    PrivateApiRoutine(api::getOffTaxi, request, settled);
}

void APIController::NewTypeVehicleUnlocked(FlagHandler handler) {
    PrivateApiRoutine(api::askForNewUberJobType, {}, Reporting(handler));
}

void APIController::EquipVehicle(const std::string& userItemId, FlagHandler handler) {
    EquipVehicleRequest request;
    request.userItemId = userItemId;
    PrivateApiRoutine(api::equipVehicle, request, Reporting(handler));
}

}  // namespace client
