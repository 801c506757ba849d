// What advertising videos earn. Whoever sells them tells of each one that was watched.
#include "api/economy/video_service.h"
#include "design/config/player_defaults.h"
#include "design/formulas/formulas.h"
#include "design/names/storage_names.h"
#include "model/division/division.h"
#include "model/user/user_audits.h"
#include "server/subjects.h"

namespace server {
namespace {

constexpr int64_t kPigsADay = 5;
constexpr size_t kIdsRemembered = 50;

// How many of each kind a player has watched on a day.
struct WatchedVideos : Record {
    FIELDS(WatchedVideos, Record,
        (Text,          userId)
        (Date,          date)
        (Dict<int64_t>, counts, Empty)
        (Date,          doubledLoginDate)  // the login whose rewards were doubled
        (List<Text>,    videoIds, Empty)   // the latest
    )

    std::string_view ModelId() const override { return userId; }
};
DEFINE_RECORD(WatchedVideos)

void ChargeDrone(Player& player, AdRewardMessage&) {
    ZVUserDrone& drone = *player.user.userDrone;
    drone.lastUsageRemainingBattery = player.user.userAbility->droneBatteryCapacity;
    drone.lastUsageDate = player.UtcNow();
    player.changes->userDrone = player.user.userDrone;
}

void BoostRent(Player& player, AdRewardMessage&) { player.GiveSpirit(player.Config().adsBoostSpiritDesignId); }

void FillPig(Player& player, AdRewardMessage& message) {
    int64_t tax = 0;
    const int64_t cash =
        Formulas::InstantPigReward(player, player.CurrentUserDivisions(), player.user.dailyResetData->dailyInCome, tax);
    player.Change("cash", cash);
    message.thisTimeReward->SetCount("cash", cash);
}

// Also what was collected while the video's end was still on its way here.
void DoubleLogin(Player& player, AdRewardMessage& message) {
    CollectAllAfterLoginResponse rest;
    CollectAfterLogin(player, {}, rest);
    const CostRewardObject& reward = *player.saved->loginReward;
    player.Give(reward);
    message.isRentalCollected = true;
    for (int time = 0; time < 2; ++time) message.thisTimeReward->Merge(reward);
}

struct Reward {
    std::string_view purpose;
    void (*pay)(Player&, AdRewardMessage&);
};
constexpr Reward kRewards[] = {{"ChargeDrone", ChargeDrone},
                               {"RentalBoost", BoostRent},
                               {"InstantPigReward", FillPig},
                               {"LoginDoubleReward", DoubleLogin}};

Ref<WatchedVideos> WatchedBy(const Player& player) {
    auto watched = player.call.store.Find<WatchedVideos>(player.user.userId);
    if (!watched) watched = std::make_shared<WatchedVideos>();
    watched->userId = player.user.userId;
    if (floor<std::chrono::days>(watched->date.Time()) != floor<std::chrono::days>(player.UtcNow()))
        watched->counts = Empty;
    return watched;
}

int64_t MostADay(const Player& player, const Text& purpose) {
    const ZVUserDefault& limits = *player.Config().userDefault;
    if (purpose == "ChargeDrone") return limits.chargeDroneAdsRewardDailyCount;
    if (purpose == "RentalBoost") return limits.increaseRentalAdsRewardDailyCount;
    return kPigsADay;
}

// Refuses one too many.
void Count(const Player& player, WatchedVideos& watched, const VideoWatchedRequest& request) {
    if (request.purpose == "LoginDoubleReward") {
        Require(watched.doubledLoginDate != player.user.lastLoginDate, "This visit's rewards were doubled already.");
        watched.doubledLoginDate = player.user.lastLoginDate;
    } else {
        Require(++watched.counts.Edit()[request.purpose.str()] <= MostADay(player, request.purpose),
                "You have watched all of today's videos for this. Come back tomorrow!");
        watched.date = player.UtcNow();
    }
    auto& ids = watched.videoIds.Edit();
    if (!request.videoId.empty()) ids.push_back(request.videoId);
    if (ids.size() > kIdsRemembered) ids.erase(ids.begin());
    player.call.store.Put(watched);
}

void Pay(Player& player, const Reward& reward) {
    AdRewardMessage message;
    message.adRewardPurpose = std::string(reward.purpose);
    message.thisTimeReward = std::make_shared<CostRewardObject>();
    reward.pay(player, message);
    message.impactedUserData = player.changes;
    player.call.Announce(PusherHelper::PrivateUserChannelName(player.user.userId), MessageType::AdsReward, message);
}

void VideoWatched(Player& player, const VideoWatchedRequest& request, VideoWatchedResponse& response) {
    const auto* reward = std::ranges::find(kRewards, request.purpose.str(), &Reward::purpose);
    Require(reward != std::end(kRewards), "No video earns this.");
    const auto watched = WatchedBy(player);
    if (!Contains(watched->videoIds, request.videoId)) {
        Count(player, *watched, request);
        Pay(player, *reward);
    }
    if (watched->counts.Edit()[request.purpose.str()] >= MostADay(player, request.purpose))
        response.nextDate = UtcTime(floor<std::chrono::days>(player.UtcNow()) + std::chrono::days(1));
}

}  // namespace

void AddVideoOperations(Operations& operations) { operations.Add(api::videoWatched, VideoWatched); }

}  // namespace server
