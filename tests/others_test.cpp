// Two players on one practice server. A process holds one game, so the second player speaks to the server directly.
#include <doctest/doctest.h>

#include "api/account/user_service.h"
#include "api/economy/item_service.h"
#include "api/property/place_service.h"
#include "client/app/script/scripted_player.h"
#include "client/map/city/map_controller.h"
#include "client/map/main_scene_controller.h"
#include "client/map/others/other_players.h"
#include "client/net/channels/pusher_manager.h"
#include "client/net/connection_manager.h"
#include "client/net/data_controller.h"
#include "design/names/place_helper.h"
#include "design/names/storage_names.h"
#include "model/map/place.h"
#include "model/others/shared_user.h"
#include "model/user/user.h"
#include "model/user/user_items.h"
#include "tests/bare_player.h"

using namespace client;
using namespace game;
using namespace std::chrono_literals;

namespace {

// Picks out both the channel Ann must hear and the buildings Bob may tell of. It is the region of
// a default-constructed Position.
const uint64_t kRegion = PlaceHelper::ToRegionId(Position().latitude, Position().longitude);

// Dereferences the current user without a check, so call it only once the arrival script has been
// played.
ZVUser& Ann() { return *DataController::Instance()->CurrentUser(); }

// Once constructed, either player can act on the other. Ann subscribes before Bob's heartbeat, so
// whatever the server publishes because of it finds her listening.
struct TwoPlayers {
    TwoPlayers() {
        Arrive();
        Meet();
    }
    void Arrive() {
        ann.Do("arrive on the map");
        // Both channels are awaited because the tests need what is sent to her alone as well as
        // what goes to the whole region.
        ann.WaitUntil("the channels", [] {
            const auto pusher = PusherManager::Instance();
            return pusher->IsSubscribed(PusherHelper::PrivateUserChannelName(Ann().userId)) &&
                   pusher->IsSubscribed(PusherHelper::RegionChannelName(kRegion));
        });
    }
    // The server forgets who has given no sign of life for a minute.
    void Meet() {
        bob.Do(api::heartBeat);
        // A character can be known before it has a figure, and FindCharacter gives null before
        // that, hence the two conditions.
        ann.WaitUntil("Bobby", [&] { return Bob() && Bob()->HasFigure(); });
    }
    ZVCharacterController* Bob() const { return OtherPlayers::instance->FindCharacter(bob.id); }
    // The count must match exactly: 1 means that a throw has reached Ann's game, 0 that none is
    // under way any more.
    void AwaitCasters(std::size_t count) {
        ann.WaitUntil("the casters", [=] { return OtherPlayers::instance->allCasters.size() == count; });
    }
    // Returns the event id, by which the later messages about this very throw are told apart. The
    // server's answer can come before Ann's game shows the caster, so AwaitCasters(1) follows each
    // call.
    std::string BobThrows() {
        const auto answer =
            bob.Do(api::useItemOnPlayer,
                   "{'userItemId':'" + bob.id + "-trainedpigeon','targetUserId':'" + Ann().userId.str() + "'}");
        return answer->eventId.str();
    }

    // The order of these members matters: the server needs the folder, and both players need the
    // server. They are destroyed in reverse, so the players go first.
    server::TestFolder folder;
    server::TestServer server{folder, {PlayerFile("thrower"), PlayerFile("target")}};
    server::BarePlayer bob{server};
    ScriptedPlayer ann{{.server = server.Url(), .isFast = true}};
};

}  // namespace

TEST_CASE_FIXTURE(TwoPlayers, "two players see each other, and throw at each other") {
    const std::string annsId = Ann().userId.str();
    CHECK(bob.Hears<UserJumpInMessage>(MessageType::UserJumpIn, annsId)->jumpedInUser->userName == "Anton");
    // The default tolerance of doctest grows with the value. Near 51 it is about 0.0006 degrees,
    // some 70 metres of latitude.
    CHECK(bob.Hears<UserMovingMessage>(MessageType::UserMoving, annsId)->location->lat == doctest::Approx(51.1759));
    ann.Do("wait for \"Bobby\"");
    // Copied before the heartbeat, as the walk changes the position of the object itself.
    const engine::Vec3 before = Bob()->GetObject().position;
    bob.Do(api::heartBeat, "{'location':{'lat':51.17585,'lng':71.43840}}");
    ann.WaitUntil("his walk", [&] { return before.z - Bob()->GetObject().position.z > 11; });

    // She hits him. Her clock is faster than the server's, which therefore jumps.
    const int64_t cash = Ann().Cash();
    OtherPlayers::instance->SendCasterFromCurrentPlayerToTarget(*Bob(),
                                                                *Ann().GetUserItemByItemDesignId("trainedpigeon"));
    const auto coming = bob.Hears<ItemBeingUsedOnPlayerMessage>(MessageType::ItemBeingUsedOnPlayer, annsId);
    server->Skip(10s);
    AwaitCasters(0);
    const auto hit =
        bob.Hears<UsingItemOnPlayerTriggeredMessage>(MessageType::UsingItemOnPlayerHit, coming->eventId.str());
    CHECK(hit->user->Cash() == cash - 5000);
    ann.WaitUntil("her loot", [&] { return Ann().Cash() == cash + 5000; });
    CHECK(Ann().GetUserItemByItemDesignId("trainedpigeon")->count() == 1);

    // She wards his first one off.
    Meet();
    const std::string first = BobThrows();
    AwaitCasters(1);
    ann.Wait(.5);
    // LookFor is given only the screen and plays no frames, so the ring must be visible by now.
    // That is what the half second before it is for.
    ann.Tap(LookFor(ann.GetGame().screen, "dangerRing").point);
    AwaitCasters(0);
    // Asking for the id of the first throw shows that the tap ended this one, and that it did not
    // just run out.
    bob.Hears<UsingItemDefendedMessage>(MessageType::UsingItemDefended, first);

    // His second one hits her.
    Meet();
    const std::string second = BobThrows();
    AwaitCasters(1);
    server->Skip(10s);
    // The bare player does nothing by itself, so the test reports the hit for Bob. For Ann's throw
    // no such request had to be sent.
    bob.Do(api::useItemHit, "{'eventId':'" + second + "'}");
    AwaitCasters(0);
    // The 5000 she won and the 5000 she now lost cancel out.
    CHECK(Ann().Cash() == cash);
    ann.Do("wait for cashResourcePanelCell/resourceText shows \"300k\"");
}

TEST_CASE_FIXTURE(TwoPlayers, "what one player tells of a building is measured by the other's game") {
    auto places = MainSceneController::instance->mapController->AllRepresentativePlaceComponents();
    // Keeps buildings of one piece in this region that have no record yet. An existing record
    // could already carry a verdict.
    std::erase_if(places, [](ZVPlaceComponent* place) {
        return place->ZVPlace() || place->AllPieces().size() > 1 ||
               PlaceHelper::ToRegionId(*place->Location()) != kRegion;
    });
    std::ranges::sort(places, {}, [](ZVPlaceComponent* place) { return glm::length(place->Bounds().Middle()); });
    for (const bool isHonest : {true, false}) {
        // The bool is the index: the honest report takes the second building from the origin, the
        // false one the nearest, so the two never share a record.
        ZVPlaceComponent& place = *places.at(isHonest);
        ExplorePlaceRequest told;
        told.googlePlaceId = place.PlaceId;
        told.location = place.Location();
        told.sameIdCount = 1;
        // Sizes are cut to whole numbers. A width of 20.7 is told as 20 by the honest report and
        // as 25 by the false one.
        told.width = int(place.Feature().size.x) + (isHonest ? 0 : 5);
        told.height = int(place.Feature().size.y);
        told.length = int(place.Feature().size.z);
        bob.Do(api::explorePlace, ToJson(told));
        // Counts as pending while the place has no record, so the wait below covers both the
        // record's arrival and the judgement.
        const auto verdict = [&] {
            const auto record = place.ZVPlace();
            return record ? record->verifiers.Get().at(0)->verifyStatus : VerifyStatus::Pending;
        };
        ann.WaitUntil("her verdict", [&] { return verdict() != VerifyStatus::Pending; });
        CHECK(verdict() == (isHonest ? VerifyStatus::Approved : VerifyStatus::Denied));
    }
}
