// The regions around the player: what the server knows of them, and their channels.
#include <algorithm>
#include <cmath>

#include "client/frame/component_extensions.h"
#include "client/net/api_controller.h"
#include "client/net/channels/pusher_manager.h"
#include "client/net/connection_manager.h"
#include "client/net/data_controller.h"
#include "design/names/place_helper.h"
#include "design/names/storage_names.h"
#include "model/map/droppings.h"
#include "model/map/place.h"
#include "model/map/playable_location.h"
#include "model/others/shared_user.h"

using namespace game;

namespace client {

namespace {

// Before a failed query is sent again, in seconds; it doubles each time.
constexpr double kFirstPause = 2, kLongestPause = 120;

std::vector<uint64_t> Without(std::vector<uint64_t> ids, const std::vector<uint64_t>& others) {
    std::erase_if(ids, [&](uint64_t id) { return std::ranges::find(others, id) != others.end(); });
    return ids;
}

}  // namespace

void ConnectionManager::LatLngChanged(double newLat, double newLng) {
    if (!std::isfinite(newLat) || !std::isfinite(newLng)) return;
    lat = newLat;
    lng = newLng;
    isPositionKnown = true;
    RegisterNewCellId();
}

void ConnectionManager::ResetCellIds() {
    allCellIds.clear();
    visitedCellIds_.clear();
    RegisterNewCellId();
}

void ConnectionManager::QueryRoamingCell(double atLat, double atLng) {
    visitedCellIds_ = PlaceHelper::AllNeighbourRegionIds(atLat, atLng);
    QueryRegionData(visitedCellIds_, true);
}

// Once a frame while the player walks.
void ConnectionManager::RegisterNewCellId() {
    if (!mainScene || isLeavingSession_) return;
    majorCellId = PlaceHelper::ToRegionId(lat, lng);
    if (!allCellIds.empty() && allCellIds.back() == majorCellId) return;  // the own region is the last one

    const CellIds known = std::exchange(allCellIds, PlaceHelper::AllNeighbourRegionIds(majorCellId));
    const CellIds entered = Without(allCellIds, known);
    // First, so that little can happen unheard between the answer and the subscription.
    PusherManager::Instance()->FollowRegions(allCellIds);
    if (entered.empty()) return;
    DataController::Instance()->KeepRegions(allCellIds);
    QueryRegionData(entered, false);
    QueryRegionUserData(entered);
}

void ConnectionManager::QueryRegionData(const CellIds& ids, bool placeOnly, int tries) {
    QueryRegionDataRequest request;
    request.regionCellIds.Edit() = ids;
    const auto answered = [=, this](const QueryRegionDataResponse& answer, ApiState state) {
        if (!mainScene) return;
        if (state == ApiState::Success) TakeRegionData(answer);
        else Run(QueryRegionDataAgain(ids, placeOnly, tries));
    };
    // Around the player the game needs the answer. Why a town far away stays empty need be told only once.
    const auto failedAgain = [](const ApiResponseBase& answer) {
        if (answer.status && answer.status->reload) APIController::Instance()->ShowFailure(answer);
    };
    APIController::Instance()->PrivateApiRoutine(placeOnly ? api::queryRegionPlacesOnly : api::queryRegionDataRequest,
                                                 request, WhileExists(*this, answered),
                                                 placeOnly && tries > 0 ? failedAgain : APIController::ErrorHandler());
}

engine::Routine ConnectionManager::QueryRegionDataAgain(CellIds ids, bool placeOnly, int tries) {
    while (APIController::Instance()->failureAlerts.IsShown()) co_await engine::NextFrame();
    co_await engine::Seconds(std::min(kFirstPause * std::exp2(tries), IsLoaded() ? kLongestPause : kFirstPause));
    const CellIds stillWanted = Without(ids, Without(ids, placeOnly ? visitedCellIds_ : allCellIds));
    if (!stillWanted.empty()) QueryRegionData(stillWanted, placeOnly, tries + 1);
}

void ConnectionManager::TakeRegionData(const QueryRegionDataResponse& answer) {
    DataController& data = *DataController::Instance();
    if (List<ZVDropping> drops = answer.droppingItems; !drops.IsAbsent()) {
        std::ranges::stable_partition(drops.Edit(),
                                      [this](const auto& drop) { return drop && drop->regionCellId == majorCellId; });
        TryInvoke([&] { data.NewDataReceived(drops); });  // a bad record must not hold up the loading for ever
    }
    TryInvoke([&] { data.NewDataReceived(answer.places); });
    TryInvoke([&] {
        ZVPlayableLocation::ArrangePlaybleLinks(answer.playableLocations);
        data.NewDataReceived(answer.playableLocations);
    });
    PhasedLoaded(LoadingPhase::QueryRegion);
    RegionDataLoaded.Raise();
}

void ConnectionManager::QueryRegionUserData(const CellIds& ids) {
    QueryUserInRegionRequest request;
    request.regionCellIds.Edit() = ids;
    APIController::Instance()->PrivateApiRoutine(api::queryUsersInRegion, request,
                                                 WhileExists(*this, [this](const auto& answer, ApiState state) {
                                                     if (state == ApiState::Success && mainScene)
                                                         UsersInRegionLoaded.Raise(answer.usersInRegion);
                                                 }));
}

}  // namespace client
