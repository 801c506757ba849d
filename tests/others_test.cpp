// Two players on one practice server. A process holds one game, so the second player speaks to the server directly.
#include <doctest/doctest.h>

#include "api/item_service.h"
#include "api/messages.h"
#include "api/place_service.h"
#include "api/pusher_service.h"
#include "api/quorbit_account_service.h"
#include "api/user_service.h"
#include "client/app/script/scripted_player.h"
#include "client/map/main_scene_controller.h"
#include "client/map/map_controller.h"
#include "client/map/others/other_players.h"
#include "client/net/connection_manager.h"
#include "client/net/data_controller.h"
#include "client/net/pusher_manager.h"
#include "design/place_helper.h"
#include "design/storage_names.h"
#include "engine/busy.h"
#include "engine/channels/client.h"
#include "engine/web/requests.h"
#include "model/place.h"
#include "model/shared_user.h"
#include "model/user.h"
#include "model/user_items.h"
#include "server/records.h"
#include "server/store.h"
#include "tests/test_server.h"

using namespace client;
using namespace game;
using namespace std::chrono_literals;

namespace {

const std::string kBeside = "{'lat':51.17575,'lng':71.43840}";
const uint64_t kRegion = PlaceHelper::ToRegionId(Position().latitude, Position().longitude);

ZVUser& Ann() { return *DataController::Instance()->CurrentUser(); }

class BarePlayer {
public:
    explicit BarePlayer(server::TestServer& server)
        : url_(server.Url()),
          channels_({.address = {"127.0.0.1", server->Port(), false},
                     .key = "practice",
                     .authorise = std::bind_front(&BarePlayer::Authorise, this)},
                    queue_) {
        token_ = Do(api::deviceLogin, "{'deviceKey':'bob'}")->jwt.str();
        id = Do(api::jwtLogin, "{'currentLocation':" + kBeside + '}')->user->userId.str();
        Do(api::registerSetName, "{'username':'Bobby','suburb':'Esil'}");
        Do(api::setLocationSharingType, "{'locationSharingType':2}");
        Do(api::heartBeat);
        channels_.Connect();
        for (const auto& name : {PusherHelper::RegionChannelName(kRegion), PusherHelper::PrivateUserChannelName(id)}) {
            channels_.Subscribe(name, [this](const std::string& event) {
                heard_.push_back(FromJson<PusherMessage>(FromJson<server::ChannelEvent>(event)->data));
            });
            REQUIRE(server::RunUntil(queue_, [&] { return channels_.IsSubscribed(name); }));
        }
    }

    // Single quotes stand for double ones.
    template <class Operation>
    Ref<typename Operation::Response> Do(const Operation& operation, std::string json = "{}") {
        std::ranges::replace(json, '\'', '"');
        std::optional<web::Answer> answer;
        Post(operation.path, json, [&](web::Answer web) { answer = std::move(web); });
        REQUIRE(server::RunUntil(queue_, [&] { return answer.has_value(); }));
        const auto read = FromJson<typename Operation::Response>(answer->body);
        REQUIRE_MESSAGE(read->IsSuccess(), answer->body);
        return read;
    }

    // The next message of the type that mentions `text`.
    template <class Message> Ref<Message> Hears(MessageType type, const std::string& text) {
        Ref<PusherMessage> found;
        REQUIRE(server::RunUntil(queue_, [&] {
            for (const auto& message : heard_)
                if (!found && message->messageType == type && message->pusherMessageData.str().find(text) != text.npos)
                    found = message;
            return found != nullptr;
        }));
        std::erase(heard_, found);
        return FromJson<Message>(found->pusherMessageData);
    }

    std::string id;

private:
    void Post(std::string_view path, const std::string& body, web::Requests::Done done) {
        requests_.Send({.url = url_ + std::string(path),
                        .method = "POST",
                        .headers = {"Authorization: Bearer " + token_},
                        .body = body},
                       std::move(done));
    }
    void Authorise(const std::string& channel, const std::string& socketId,
                   std::function<void(const std::string&)> reply) {
        Post(api::pusherAuth, "channel_name=" + channel + "&socket_id=" + socketId,
             [reply](web::Answer answer) { reply(answer.body); });
    }

    std::string url_, token_;
    engine::MainQueue queue_;
    web::Requests requests_{queue_};
    channels::Client channels_;
    std::vector<Ref<PusherMessage>> heard_;
};

struct TwoPlayers {
    TwoPlayers() {
        Arrive();
        ann.Do("tap profileButton\ntap worldSharingToggle");
        ann.WaitUntil("the setting", [] { return Ann().locationSharingType == LocationSharingType::SharedWithWorld; });
        for (const std::string& id : {Ann().userId.str(), bob.id}) GivePigeons(id);
        bob.Do(api::heartBeat);
        ann.RestartGame();
        Arrive();
        Meet();
    }
    void Arrive() {
        ann.Do("arrive on the map");
        ann.WaitUntil("the channels", [] {
            const auto pusher = PusherManager::Instance();
            return pusher->IsSubscribed(PusherHelper::PrivateUserChannelName(Ann().userId)) &&
                   pusher->IsSubscribed(PusherHelper::RegionChannelName(kRegion));
        });
    }
    // The server forgets who has given no sign of life for a minute.
    void Meet() {
        bob.Do(api::heartBeat);
        ann.WaitUntil("Bobby", [&] { return Bob() && Bob()->HasFigure(); });
    }
    void GivePigeons(const std::string& userId) {
        while (engine::Busy::IsAnybody()) std::this_thread::yield();  // the server must not write meanwhile
        server::Store store(folder.path / "data.db");
        const auto saved = store.Find<server::SavedPlayer>(userId);
        const auto stack = std::make_shared<ZVUserItem>();
        stack->userItemId = "pigeons";
        stack->itemDesignId = "trainedpigeon";
        stack->storedCount = 2;
        saved->user->userItems.Edit()["pigeons"] = stack;
        store.Put(*saved);
    }
    ZVCharacterController* Bob() const { return OtherPlayers::instance->FindCharacter(bob.id); }
    void AwaitCasters(std::size_t count) {
        ann.WaitUntil("the casters", [=] { return OtherPlayers::instance->allCasters.size() == count; });
    }
    std::string BobThrows() {
        const auto answer =
            bob.Do(api::useItemOnPlayer, "{'userItemId':'pigeons','targetUserId':'" + Ann().userId.str() + "'}");
        return answer->eventId.str();
    }

    server::TestFolder folder;
    server::TestServer server{folder};
    BarePlayer bob{server};
    ScriptedPlayer ann{{.server = server.Url(), .isFast = true}};
};

}  // namespace

TEST_CASE_FIXTURE(TwoPlayers, "two players see each other, and throw at each other") {
    const std::string annsId = Ann().userId.str();
    CHECK(bob.Hears<UserJumpInMessage>(MessageType::UserJumpIn, annsId)->jumpedInUser->userName == "Newcomer");
    CHECK(bob.Hears<UserMovingMessage>(MessageType::UserMoving, annsId)->location->lat == doctest::Approx(51.1759));
    ann.Do("wait for \"Bobby\"");
    const engine::Vec3 before = Bob()->GetObject().position;
    bob.Do(api::heartBeat, "{'location':{'lat':51.17585,'lng':71.43840}}");
    ann.WaitUntil("his walk", [&] { return before.z - Bob()->GetObject().position.z > 11; });

    // She hits him. Her clock is faster than the server's, which therefore jumps.
    const int64_t cash = Ann().Cash();
    OtherPlayers::instance->SendCasterFromCurrentPlayerToTarget(*Bob(), *Ann().GetUserItemByIUserItemId("pigeons"));
    const auto coming = bob.Hears<ItemBeingUsedOnPlayerMessage>(MessageType::ItemBeingUsedOnPlayer, annsId);
    server->Skip(10s);
    AwaitCasters(0);
    const auto hit =
        bob.Hears<UsingItemOnPlayerTriggeredMessage>(MessageType::UsingItemOnPlayerHit, coming->eventId.str());
    CHECK(hit->user->Cash() == cash - 5000);
    ann.WaitUntil("her loot", [&] { return Ann().Cash() == cash + 5000; });
    CHECK(Ann().GetUserItemByIUserItemId("pigeons")->count() == 1);

    // She wards his first one off.
    Meet();
    const std::string first = BobThrows();
    AwaitCasters(1);
    ann.Wait(.5);
    ann.Tap(LookFor(ann.GetGame().screen, "dangerRing").point);
    AwaitCasters(0);
    bob.Hears<UsingItemDefendedMessage>(MessageType::UsingItemDefended, first);

    // His second one hits her.
    Meet();
    const std::string second = BobThrows();
    AwaitCasters(1);
    server->Skip(10s);
    bob.Do(api::useItemHit, "{'eventId':'" + second + "'}");
    AwaitCasters(0);
    CHECK(Ann().Cash() == cash);
    ann.Do("wait for cashResourcePanelCell/resourceText shows \"100k\"");
}

TEST_CASE_FIXTURE(TwoPlayers, "what one player tells of a building is measured by the other's game") {
    auto places = MainSceneController::instance->mapController->AllRepresentativePlaceComponents();
    std::erase_if(places, [](ZVPlaceComponent* place) {
        return place->ZVPlace() || place->AllPieces().size() > 1 ||
               PlaceHelper::ToRegionId(*place->Location()) != kRegion;
    });
    std::ranges::sort(places, {}, [](ZVPlaceComponent* place) { return glm::length(place->Bounds().Middle()); });
    for (const bool isHonest : {true, false}) {
        ZVPlaceComponent& place = *places.at(isHonest);
        ExplorePlaceRequest told;
        told.googlePlaceId = place.PlaceId;
        told.location = place.Location();
        told.sameIdCount = 1;
        told.width = int(place.Feature().size.x) + (isHonest ? 0 : 5);
        told.height = int(place.Feature().size.y);
        told.length = int(place.Feature().size.z);
        bob.Do(api::explorePlace, ToJson(told));
        const auto verdict = [&] {
            const auto record = place.ZVPlace();
            return record ? record->verifiers.Get().at(0)->verifyStatus : VerifyStatus::Pending;
        };
        ann.WaitUntil("her verdict", [&] { return verdict() != VerifyStatus::Pending; });
        CHECK(verdict() == (isHonest ? VerifyStatus::Approved : VerifyStatus::Denied));
    }
}
