// Taxis, and ride jobs with the player's own vehicle.
#include "api/tasks/mini_game_service.h"
#include "base/game_time.h"
#include "design/config/player_defaults.h"
#include "design/costs/cost_reward_string.h"
#include "design/formulas/formulas.h"
#include "design/tables/item_design.h"
#include "design/tables/uber_job_design.h"
#include "server/subjects.h"

namespace server {
namespace {

// ---- Taxis

void GetOnTaxi(Player& player, const GetOnTaxiRequest&, GetOnTaxiResponse&) {
    player.user.getOnTaxiEpoch = DateTimeHelper::ToEpoch(player.UtcNow());
}

// The passenger's own clock counts. Whoever has paid already only hears what is left.
void GetOffTaxi(Player& player, const GetOffTaxiRequest& request, GetOffTaxiResponse&) {
    Require(request.clientDurationInSeconds > 0, "A ride takes at least a second.");
    player.Show("cash");
    if (player.user.getOnTaxiEpoch == 0) return;
    player.user.lastOnTaxiEpoch = std::exchange(player.user.getOnTaxiEpoch, 0);
    const int64_t cash = player.user.Cash(), perSecond = Formulas::TaxiFee(player, 1);
    const bool takesAll = perSecond > 0 && request.clientDurationInSeconds > cash / perSecond;
    player.Pay("cash", takesAll ? cash : Formulas::TaxiFee(player, request.clientDurationInSeconds));
}

// ---- Ride jobs

struct Offer {
    int32_t count, hours;
};

Offer OfferFor(const ZVUserDefault& config, UberJobType vehicle) {
    switch (vehicle) {
        case UberJobType::Bike: return {config.bicycleJobCount, config.bicycleJobExpiredInHour};
        case UberJobType::Scooter: return {config.scooterJobCount, config.scooterJobExpiredInHour};
        case UberJobType::Car: return {config.carJobCount, config.carJobExpiredInHour};
        case UberJobType::Truck: return {config.truckJobCount, config.truckJobExpiredInHour};
        default: return {config.walkJobCount, config.walkJobExpiredInHour};
    }
}

void AskForJobs(Player& player, const AskForNewUberJobTypeRequest&, AskForNewUberJobTypeResponse&) {
    ZVUserUberJobPool& pool = *JobsOf(player);
    player.changes->userUberJobPool = JobsOf(player);
    if (!pool.GetValidJobs(player).empty()) return;

    const auto vehicle = player.user.GetCurrentVehicle(player);
    const UberJobType type = vehicle ? vehicle->GetUberJobType() : UberJobType::Walking;
    const Offer offer = OfferFor(*player.Config().userDefault, type);
    const auto suitable = player.GetDesigns().uberJobs.FindAll([&](const auto& job) {
        return job.uberJobType == type && player.user.IsMeetRequirement(player, job.requirementString);
    });
    std::erase_if(pool.uberJobs.Edit(), [&](const auto& job) { return job->expiredDate.Time() <= player.UtcNow(); });
    for (const auto& design : ListExtensions::RandomElementByWeight(
             suitable, [](const auto& job) { return job->randomWeight; }, size_t(std::max(offer.count, 0)),
             player.random)) {
        auto job = std::make_shared<ZVUserUberJob>();
        job->uberJobDesignId = design->uberJobDesignId;
        job->uberJobType = job->createdByVehicleType = type;
        job->expiredDate = player.UtcNow() + std::chrono::hours(offer.hours);
        pool.uberJobs.Edit().push_back(job);
    }
}

Ref<ZVUserUberJob> OpenJob(Player& player, const Text& designId) {
    for (const auto& job : JobsOf(player)->GetActiveJobs(player))
        if (job->uberJobDesignId == designId) return job;
    return nullptr;
}

void StartJob(Player& player, const StartUberJobRequest& request, StartUberJobResponse& answer) {
    Required(OpenJob(player, request.uberJobDesignId), "This job is not on offer.");
    answer.startedUberJobDesignId = player.user.ongoingUberJobDesignId = request.uberJobDesignId;
}

// One that has failed stays open.
void FinishJob(Player& player, const FinishUberJobRequest& request, FinishUberJobResponse& answer) {
    Require(!player.user.ongoingUberJobDesignId.empty(), "You have not started a job.");
    answer.finishedUberJobDesignId = std::exchange(player.user.ongoingUberJobDesignId, {});
    if (request.isSuccess) {
        // Begun in time, it may have expired on the way.
        const auto& jobs = JobsOf(player)->uberJobs.Get();
        const auto job = std::ranges::find_if(jobs, [&](const auto& offered) {
            return offered->uberJobDesignId == answer.finishedUberJobDesignId && !offered->isFinished;
        });
        Require(job != jobs.end(), "This job is not on offer any more.");
        (*job)->isFinished = true;
        player.Give((*job)->UberJobDesign(player)->rewardString);
    }
    player.changes->userUberJobPool = JobsOf(player);
    answer.userUberJobs = JobsOf(player)->uberJobs;
}

}  // namespace

const Ref<ZVUserUberJobPool>& JobsOf(Player& player) {
    Ref<ZVUserUberJobPool>& jobs = player.saved->jobs;
    if (!jobs) jobs = std::make_shared<ZVUserUberJobPool>();
    return jobs;
}

void ForgetRides(Player& player) {
    player.user.getOnTaxiEpoch = 0;
    player.user.ongoingUberJobDesignId = {};
}

void AddRideOperations(Operations& operations) {
    operations.Add(api::getOnTaxi, GetOnTaxi);
    operations.Add(api::getOffTaxi, GetOffTaxi);
    operations.Add(api::askForNewUberJobType, AskForJobs);
    operations.Add(api::startUberJob, StartJob);
    operations.Add(api::finishUberJob, FinishJob);
}

}  // namespace server
