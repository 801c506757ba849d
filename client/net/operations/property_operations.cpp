// Places, rooms and rent.
#include "api/account/user_service.h"
#include "api/property/place_service.h"
#include "client/frame/analytics_manager.h"
#include "client/net/answer_handling.h"
#include "client/net/connection_manager.h"
#include "design/names/storage_names.h"
#include "model/division/division.h"
#include "model/division/tenants.h"
#include "model/user/user.h"
#include "model/user/user_side_tables.h"

namespace client {

using namespace game;
using namespace answer_handling;

namespace {

// Sends the requests about places, rooms and rent, and takes the answers into the shared Data().
// An operation fills in its request and, if the tutorial has a part in it, offers it to Divert
// first; once the tutorial has taken it the server is not asked, and the tutorial's outcome goes
// to the caller. Otherwise PrivateApiRoutine sends it. The answer handlers written out here store
// new data before they tell the caller, who can then look it up at once. Rent can arrive by
// several operations, which share one update of the rooms.
template <class Request> void Describe(Request& request, const APIController::MapPlace& place) {
    request.googlePlaceId = place.googlePlaceId;
    // The axes are not in the order of the fields: length comes from Z, width from X and height
    // from Y.
    request.length = Truncate<int32_t>(place.sizeZ);
    request.width = Truncate<int32_t>(place.sizeX);
    request.height = Truncate<int32_t>(place.sizeY);
    request.location = std::make_shared<ZVLocation>(place.lat, place.lng);
    request.sameIdCount = place.sameIdCount;
    request.placeUsageType = place.usageType;
}

// False without a tenant. The comparison is strict, so a tenant whose leaving date is this very
// moment still counts as present.
bool HasTenantLeft(const DivisionRentalDetail& detail) {
    return detail.singleUserTenant && detail.singleUserTenant->leavingDate.Time() < Data().UtcNow();
}

void TakeRentalDetail(ZVDivision& room, const DivisionRentalDetail& detail) {
    // It only moves on: a message may have told of a later collection.
    if (detail.collectedDateString.Time() > room.lastCollectionDate.Time())
        room.lastCollectionDate = detail.collectedDateString;
    // Raised even if the date above has stayed as it was, because the gift or the tenant may
    // change below.
    ++room.ModelVersion;
    // An empty string means that the answer says nothing about a gift, not that the gift is gone:
    // a room with "cash=1" keeps it.
    if (!detail.giftRewardString.empty()) room.ChangeTenantGift(detail.giftRewardString);
    // Likewise, no tenant in the answer leaves the room's tenant and leaving date alone.
    if (!detail.singleUserTenant) return;
    room.tenantLeavingDate = detail.singleUserTenant->leavingDate;
    // Only the room lets go of a tenant who has left. The tenant's own record is still taken in
    // below.
    if (HasTenantLeft(detail)) room.ResetTenant();
    TakeTenant(detail.singleUserTenant);
}

// Does nothing without a tutorial or a user, or once the hint is recorded as finished. It does not
// record that itself, so until then a later collection can show the hint again.
void ShowTenantLeftHint() {
    TutorialInterface* tutorial = TutorialInterface::Current();
    const ZVUser* user = Data().CurrentUser();
    if (!tutorial || !user || user->IsHintFinished(UserHintType::TenantLeft)) return;
    tutorial->ShowHint({Translate("Oh, your tenant has left your property"),
                        Translate("They sometimes would extend their agreement, but not this time"),
                        Translate("Don't be too sad, your old friend may come back one day"),
                        Translate("In the meanwhile, lets look for our next tenant!")},
                       UserHintType::TenantLeft, TutorialGuideAction::None);
}

void UpdateDivisionAfterRentalCollected(const CollectRentalResponse& answer) {
    // Without a list nothing is logged either. A list that is there but updates no room still logs
    // the collection.
    if (answer.divisionRentalDetails.IsAbsent()) return;
    bool hasTenantLeft = false;
    for (const auto& detail : answer.divisionRentalDetails) {
        // Skips null entries, rooms whose rent was not collected and rooms that are not known
        // here. Of null, "unknown" and "room", just the last goes on if it alone is in Data().
        const auto room = detail && detail->isCollected ? Data().FindDivision(detail->divisionId) : nullptr;
        if (!room) continue;
        Data().Change(room, [detail](ZVDivision& changed) { TakeRentalDetail(changed, *detail); });
        // Asks the detail and not the room, whose tenant may just have been reset. The flag
        // gathers over the loop, so three departures in one answer give one hint.
        hasTenantLeft |= HasTenantLeft(*detail);
    }
    if (hasTenantLeft) ShowTenantLeftHint();
    AnalyticsManager::LogEvent(FirebaseHelper::EventCollectRent);
}

// For callers that take the ApiState as the error code.
void TellState(const PlainHandler& handler, const std::string& message, ApiState state) {
    // Success is derived from the state, so the flag and the code cannot contradict each other.
    // The code is the state on success as well.
    Tell(handler, message, state == ApiState::Success, int(state));
}

// Ends an operation that has travelled inside the tutorial's update. The tutorial goes on only if it has worked.
auto ThenTutorial(PlainHandler handler, TutorialPlayerAction action) {
    // Captures by copy, since the result is called after this function has returned. The caller
    // hears of both outcomes, and before the tutorial is told to go on.
    return [=](bool success) {
        TellState(handler, "", success ? ApiState::Success : ApiState::Error);
        if (success) TellTutorial(action);
    };
}

// Both forms of CollectRental end here, so the tutorial's step and the handling of the answer are
// the same for a building, a room and all rooms.
void Collect(APIController& api, const CollectRentalRequest& request, const PlainHandler& handler) {
    if (Divert(TutorialPhase::TapOnCollectRental, request,
               ThenTutorial(handler, TutorialPlayerAction::TapCollectRental)))
        return;
    api.PrivateApiRoutine(api::collectRental, request,
                          CountingFailures(Reporting(handler, UpdateDivisionAfterRentalCollected)));
}

}  // namespace

void APIController::QueryPlace(const MapPlace& place, PlainHandler handler) {
    QueryByGooglePlaceIdRequest request;
    Describe(request, place);
    PrivateApiRoutine(api::queryPlaceByGooglePlaceId, request, [handler](const auto& answer, ApiState state) {
        if (state == ApiState::Success) {
            Data().NewDataReceived(answer.place);
            Data().NewDataReceived(answer.divisions);
        }
        // Told on failure too, with the info of the answer and the state as the code.
        TellState(handler, InfoOf(answer), state);
    });
}

// Sends the same description as QueryPlace, but takes only the place from the answer and no
// divisions.
void APIController::ExplorePlace(const MapPlace& place, PlainHandler handler) {
    ExplorePlaceRequest request;
    Describe(request, place);
    PrivateApiRoutine(api::explorePlace, request, [handler](const auto& answer, ApiState state) {
        if (state == ApiState::Success) Data().NewDataReceived(answer.place);
        TellState(handler, InfoOf(answer), state);
    });
}

void APIController::PurchasePlace(const std::string& googlePlaceId, int32_t floor, int32_t roomNumber,
                                  ListHandler<DivisionBoostedModifierUpdate> handler) {
    BuyPlaceRequest request;
    request.googlePlaceId = googlePlaceId;
    request.floor = floor;
    request.roomNumber = roomNumber;
    // The tutorial gives a flag and no list of boosts, so the caller is told through the plain
    // form of its handler. The code is -1 for success as well as failure.
    const auto signedInTutorial = [handler](bool success) {
        Tell(PlainHandler(handler), "", success, -1);
        if (success) TellTutorial(TutorialPlayerAction::SignContract);
    };
    if (Divert(TutorialPhase::SignContract, request, signedInTutorial)) return;
    PrivateApiRoutine(api::buyPlaceById, request, [handler](const BuyPlaceResponse& answer, ApiState state) {
        CountFailure(answer, state);
        if (state == ApiState::Success) {
            // The room is stored before the place, so whatever reacts to the place already finds
            // the room.
            Data().NewDataReceived(answer.newDivision);
            Data().NewDataReceived(answer.place);  // on this its buildings on the map bind themselves to it
            Data().NewDataReceived(answer.boostedModifierUpdates);
            AnalyticsManager::LogPurchasePropertyEvent();
        }
        // Without an answer the room may have been bought all the same: only then the code tells the state.
        const int code = state == ApiState::HttpError ? int(state) : -1;
        // A refusal and a success both carry -1, so a caller has to look at the flag first and use
        // the code only to recognise HttpError.
        if (handler) handler->Invoke(answer.boostedModifierUpdates, "", state == ApiState::Success, code);
    });
}

// The division must not be null: its id is read before anything is sent. The reservation travels
// with the request.
void APIController::DivisionUpgradeSubLevel(Ref<ZVDivision> division, int32_t increaseCount, Reservation reservation,
                                            FlagHandler handler) {
    IncreaseBuildingSubLevelRequest request;
    request.divisionId = division->divisionId;
    request.increaseCount = increaseCount;
    request.ReservedResources = reservation;
    const auto take = [division](const auto& answer) {
        // Sets the level that the server names instead of adding `increaseCount`. If a room on
        // level 3 asks for 2 more and the answer says 5, it gets 5, and taking the same answer
        // twice does no harm.
        Data().Change(division, [level = answer.currentSubLevel](ZVDivision& room) { room.ChangeSubLevel(level); });
    };
    PrivateApiRoutine(api::increaseBuildingSubLevel, request, Reporting(handler, take));
}

void APIController::PlaceTransferBuildingDesign(Ref<ZVDivision> division, const std::string& buildingDesignId,
                                                bool forceEvictTenant, FlagHandler handler) {
    ChangeDivisionBuildingDesignRequest request;
    request.divisionId = division->divisionId;
    request.buildingDesignId = buildingDesignId;
    request.forceEvictTenant = forceEvictTenant;
    const auto changedInTutorial = [handler](bool success) {
        // Here the tutorial is told before the caller, the other way round than in ThenTutorial.
        if (success) TellTutorial(TutorialPlayerAction::TapOnBuildingDesign);
        Tell(handler, "", success, 0);
    };
    // No phase is named, so the tutorial can take this request in whichever phase it is.
    if (Divert({}, request, changedInTutorial)) return;
    const auto take = [division](const ChangeDivisionBuildingDesignResponse& answer) {
        // Copies into the object that the caller passed, so that those who hold it see the new
        // design.
        CopyInto(division, answer.updatedDivision);
        // Has to come after the copy, which could otherwise bring back another sub-level.
        Data().Change(division, [](ZVDivision& room) { room.divisionSubLevel = 0; });
        Data().NewDataReceived(answer.place);
        Data().NewDataReceived(answer.divisionBuildingDesignUpdates);
        TakeBoosts(answer.boostedModifierUpdates);
    };
    PrivateApiRoutine(api::changeDivisionBuildingDesign, request, CountingFailures(Reporting(handler, take)));
}

// Moves items both ways in one request. On success the items, the trucks and the room are stored
// before the handler runs; the handler gets no message, just the state as its code.
void APIController::UpdateDivisionItems(const List<MovingItemWithCount>& toDivision,
                                        const List<MovingItemWithCount>& toInventory, Ref<ZVDivision> division,
                                        PlainHandler handler) {
    TransferUserItemRequest request;
    request.divisionId = division->divisionId;
    request.toDivisionItemList = toDivision;
    request.toInventoryItemList = toInventory;
    if (Divert(TutorialPhase::TapOnPutInOk, request, ThenTutorial(handler, TutorialPlayerAction::TapOnOkSendItem)))
        return;
    PrivateApiRoutine(api::transferUserItems, request, [handler](const auto& answer, ApiState state) {
        CountFailure(answer, state);
        if (state == ApiState::Success) {
            Data().NewDataReceived(answer.userItems);
            Data().NewDataReceived(answer.deliverTrucks);
            Data().NewDataReceived(answer.division);
        }
        TellState(handler, "", state);
    });
}

void APIController::CollectRental(const std::string& googlePlaceId, PlainHandler handler) {
    // With an empty id nothing is sent and the handler is not called.
    if (googlePlaceId.empty()) return;
    CollectRentalRequest request;
    request.collectionType = CollectionType::ForBuilding;
    request.googlePlaceId = googlePlaceId;
    Collect(*this, request, handler);
}

void APIController::CollectRental(Ref<ZVDivision> division, PlainHandler handler) {
    CollectRentalRequest request;
    // A null division is a valid argument and asks for the rent of all rooms.
    request.collectionType = division ? CollectionType::ForOne : CollectionType::ForAll;
    request.divisionId = division ? division->divisionId : "";
    Collect(*this, request, handler);
}

void APIController::CollectDailyRentalSummaryReward(ValueHandler<Ref<CostRewardObject>> handler) {
    PrivateApiRoutine(api::collectAllRewardAfterLogin, {}, [handler](const auto& answer, ApiState state) {
        CountFailure(answer, state);
        if (state == ApiState::Success) {
            // The same update as after an ordinary collection, so the hint about departed tenants
            // and the rent event apply here too.
            UpdateDivisionAfterRentalCollected(answer);
            RememberInterest();
        }
        // This handler has neither flag nor code, so a failure is told as a null reward.
        if (handler) handler->Invoke(state == ApiState::Success ? answer.reward : nullptr);
    });
}

void APIController::FetchDataAfterCollectRewardsFromLogin() {
    PrivateApiRoutine(api::fetchDataAfterCollectAllRewardFromLogin, {}, [](const auto& answer, ApiState state) {
        CountFailure(answer, state);
        if (state != ApiState::Success) return;
        // Updates rooms that are already known and belong to the user. Null entries, unknown rooms
        // and rooms of others are passed over, and no room is added.
        for (const auto& newer : answer.divisions)
            if (const auto room = newer ? Data().FindDivision(newer->divisionId) : nullptr;
                room && room->IsOwnedByUser(Data()))
                CopyInto(room, newer);
        // The tenants may be absent as a whole. If they are there, each is taken in, whether or
        // not its room was updated above.
        if (answer.userTenant)
            for (const auto& [id, tenant] : answer.userTenant->tenants) TakeTenant(tenant);
        RememberInterest();
    });
}

}  // namespace client
