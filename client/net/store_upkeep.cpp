// What keeps the store in step with the server without an action of the player.
#include <cmath>

#include "client/net/ads/watched_videos.h"
#include "client/net/api_controller.h"
#include "client/net/channels/message_manager.h"
#include "client/net/channels/pusher_manager.h"
#include "client/net/connection_manager.h"
#include "client/net/data_container.h"
#include "client/net/data_controller.h"
#include "design/names/storage_names.h"
#include "design/tables/calendar_news.h"
#include "design/tables/research_design.h"
#include "model/lists.h"
#include "model/others/market.h"

using namespace game;

namespace client {

namespace {

// Between two tries of one errand, in seconds; it doubles each time.
constexpr double kFirstPause = 10, kLongestPause = 600;

bool IsMarketNotice(const ZVUserInBoxMessage& message) {
    using enum InBoxMessageType;
    const InBoxMessageType type = message.inBoxMessageType;
    return type == MarketPlaceItemSold || type == MarketPlaceItemExpired || type == MarketPlaceItemCancelled;
}

std::string WrongContents(std::string_view type, std::string_view wanted) {
    return Fill(
        "Pusher Message Data Error: Tried to parse message with MessageType.{0} when the contents don't contain "
        "{1} data. This usually means the server is sending the wrong message type for the given data.",
        type, wanted);
}

}  // namespace

// ---- Once a second

void DataController::ProcessActionableUserData() {
    if (!CurrentUser()) return;
    FollowDay();
    CheckPurse();
    CollectArrivedTrucks();
    EndExpiredAuctions();
    ArchiveMarketNotices();
    FinishResearch();
    // The reward is told by the player's channel, which a game that has just begun does not hear yet.
    const auto channels = PusherManager::Instance();
    if (channels && channels->IsSubscribed(PusherHelper::PrivateUserChannelName(CurrentUser()->userId)))
        WatchedVideos::TellServer();
}

bool DataController::BeginErrand(const std::string& name) {
    auto& errands = _currentDataContainer->errands;
    const double now = GetWorld().GetFrame().realNow;
    std::erase_if(errands, [&](const auto& old) {  // each truck has one of its own
        return !old.second.isUnderWay && old.second.tries == 0 && old.second.notBefore <= now;
    });
    DataContainer::Errand& errand = errands[name];
    if (errand.isUnderWay || now < errand.notBefore) return false;
    if (APIController::Instance()->failureAlerts.IsShown()) return false;
    return errand.isUnderWay = true;
}

// Also a success is followed by a pause: an answer that leaves the record as it was would else be asked for every
// second.
void DataController::EndErrand(const std::string& name, bool success) {
    DataContainer::Errand& errand = _currentDataContainer->errands[name];
    errand.isUnderWay = false;
    errand.notBefore = GetWorld().GetFrame().realNow + std::min(kFirstPause * std::exp2(errand.tries), kLongestPause);
    errand.tries = success ? 0 : errand.tries + 1;
}

// Applicants, tasks, missions and board games go by the server's day; its clock may be a little behind.
void DataController::FollowDay() {
    const auto dayOf = [](UtcTime time) { return std::chrono::floor<std::chrono::days>(time); };
    constexpr std::chrono::seconds kClockTolerance{5};
    if (dayOf(UtcNow() - kClockTolerance) <= dayOf(_currentDataContainer->loginTime)) return;
    ConnectionManager& connection = *ConnectionManager::Instance();
    if (connection.MayBeginDay() && BeginErrand("day"))
        connection.BeginDay([this](bool success) { EndErrand("day", success); });
}

// Once all is quiet, or what is still on its way could bring an older purse again.
void DataController::CheckPurse() {
    if (!answers.isPurseDoubtful || APIController::Instance()->RunningAPIs() > 0 || !BeginErrand("purse")) return;
    answers.isPurseDoubtful = false;
    const auto told = [this](const Ref<ZVUser>& player, const std::string&, bool success, int) {
        EndErrand("purse", success);
        answers.isPurseDoubtful |= !success;
        if (!success || !player) return;
        List<ZVUserItem> stacks = Empty;
        for (const auto& [id, stack] : player->userItems) stacks.Edit().push_back(stack);
        NewDataReceived(stacks);
    };
    APIController::Instance()->FetchUserPortalData(CurrentUser()->userId.str(), {*this, told});
}

// A truck stays until the server has answered. Whatever it refuses now comes back with the next start, if at all.
void DataController::CollectArrivedTrucks() {
    for (const auto& truck : AllDeliveryTrucks()) {
        if (truck->receiverUserId != CurrentUser()->userId ||
            truck->collectedStatus == DeliveryCollectStatus::Collected)
            continue;
        const std::string errand = "truck " + truck->deliverTruckId.str();
        if (truck->arrivalTime.Time() > UtcNow() || !BeginErrand(errand)) continue;
        CollectDeliveryTruckRequest request;
        request.truckId = truck->deliverTruckId;
        APIController::Instance()->PrivateApiRoutine(
            api::collectDeliveryTruck, request,
            WhileExists(*this, [this, truck, errand](const CollectDeliveryTruckResponse& answer, ApiState state) {
                EndErrand(errand, state == ApiState::Success);
                RemoveData(*truck);
                NewDataReceived(answer.division);
                NewDataReceived(answer.impactedUserItems);
            }));
    }
}

void DataController::EndExpiredAuctions() {
    for (const auto auctions = UserPropertyAuctions().All(); const auto& auction : auctions) {
        const std::string errand = "auction " + auction->propertyAuctionId.str();
        if (auction->expiredDate.Time() >= UtcNow() || !BeginErrand(errand)) continue;
        const auto ended = [this, auction, errand](const std::string&, bool success, int) {
            EndErrand(errand, success);
            RemoveData(*auction);
        };
        APIController::Instance()->PropertyAuctionExpired(auction->propertyAuctionId.str(), {*this, ended});
    }
}

void DataController::ArchiveMarketNotices() {
    const auto messages = MessageManager::Instance();
    if (!messages) return;
    for (const auto& notice : Select(messages->JournalMessages().All(), IsMarketNotice)) {
        ZVMarketPlaceItem offer;
        offer.marketSaleId = notice->argument;
        RemoveData(offer);
        messages->ArchiveMessage(*notice);
        messages->RemoveJournalMessage(*notice);
    }
}

void DataController::FinishResearch() {
    if (!UserResearch()) return;
    for (const auto running = UserResearch()->underResearches.Get(); const auto& research : running) {
        const auto design = research ? research->ResearchDesign(*this) : nullptr;
        if (!design || design->researchDurationInSeconds <= 0 || research->finishDate.Time() >= UtcNow()) continue;
        const std::string errand = "research " + research->researchDesignId.str();
        if (!BeginErrand(errand)) continue;
        APIController::Instance()->FinaliseResearch(
            research->researchDesignId.str(), {*this, [this, errand](bool success) { EndErrand(errand, success); }});
    }
}

// ---- Messages

void DataController::NewPusherMessageReceived(const PusherMessage& message) {
    const auto upgraded = [this](std::string_view type, const Text& placeId) {
        if (placeId.empty()) GetWorld().logError(WrongContents(type, "place id"));
        else divisionUpgradedDelegate.Raise(placeId.str());
    };
    switch (message.messageType) {
        case MessageType::NewCalendarNews:
            return NewDataReceived(BodyOf<NewCalendarNewsMessage>(message)->calendarNews);
        case MessageType::PlaceUpdated: {
            const auto body = BodyOf<PlaceUpdateMessage>(message);
            if (!body->place) return GetWorld().logError(WrongContents("PlaceUpdated", "ZVPlace"));
            NewDataReceived(body->place);
            if (body->placeUpdateType == PlaceUpdateType::DivisionSold)
                divisionPurchasedDelegate.Raise(body->place->googlePlaceId.str());
            return;
        }
        case MessageType::DivisionUpdated: {
            const auto body = BodyOf<DivisionUpdateMessage>(message);
            if (!body->division) return GetWorld().logError(WrongContents("DivisionUpdated", "ZVDivision"));
            return NewDataReceived(body->division);
        }
        case MessageType::DivisionBuildingDesignChanged:
            return upgraded("DivisionBuildingDesignChanged",
                            BodyOf<DivisionBuildingDesignChangedMessage>(message)->googlePlaceId);
        case MessageType::DivisionSubLevelChanged:
            return upgraded("DivisionSubLevelChanged", BodyOf<DivisionSubLevelChangedMessage>(message)->googlePlaceId);
        default: return;
    }
}

}  // namespace client
