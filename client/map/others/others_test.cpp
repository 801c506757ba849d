#include <ranges>

#include "api/economy/item_service.h"
#include "api/messages.h"
#include "client/map/hud/main_scene_ui_controller.h"
#include "client/map/map_layer.h"
#include "client/map/others/caster_view.h"
#include "client/map/others/character_interact_panel.h"
#include "client/map/others/float_out_text.h"
#include "client/map/others/name_layer.h"
#include "client/map/others/other_players.h"
#include "client/map/others/verify_manager.h"
#include "client/map/pinned.h"
#include "client/map/places/sign_layer.h"
#include "client/net/channels/message_manager.h"
#include "client/testing/map_stage.h"
#include "design/tables/item_design.h"
#include "engine/busy.h"
#include "model/others/shared_user.h"
#include "model/others/social.h"
#include "model/user/user.h"
#include "model/user/user_items.h"

using namespace client;
using namespace engine;
using namespace std::chrono_literals;
using game::MessageType;

namespace {

constexpr Vec3 kAbove = ItemEffectCasterController::kAbove;

bool IsNear(Vec3 a, Vec3 b) { return glm::distance(a, b) < .3f; }

struct OthersStage : MapStage {
    static OtherPlayers& Others() { return *OtherPlayers::instance; }

    // Single quotes stand for double ones.
    static void Send(MessageType type, std::string json) {
        std::ranges::replace(json, '\'', '"');
        game::PusherMessage message;
        message.messageType = type;
        message.pusherMessageData = json;
        MessageManager::Instance()->PushMessageReceived(message);
    }
    static void JumpIn(const std::string& id, const std::string& name = "Ada") {
        Send(MessageType::UserJumpIn, "{'jumpedInUser':{'userId':'" + id + "','userName':'" + name + "'}}");
    }
    static void Move(const std::string& id, Vec3 fromStart) {
        game::UserMovingMessage move;
        move.userid = id;
        move.location =
            std::make_shared<game::ZVLocation>(FromStart(fromStart).latitude, FromStart(fromStart).longitude);
        Send(MessageType::UserMoving, base::ToJson(move));
    }
    static ZVCharacterController& Put(const std::string& id, Vec3 fromStart, const std::string& name = "Ada") {
        JumpIn(id, name);
        Move(id, fromStart);
        return *Others().FindCharacter(id);
    }
    // Metres from the start, wherever the map's origin is.
    static Vec3 PlaceOf(const Component& thing) { return thing.GetObject().position - City().ToScene(kStart); }
    static void MoveOrigin() { City().MoveOrigin(FromStart({300, 0, -200})); }
    static Vec2 PointOf(Vec3 inScene) { return {SeenAt(inScene).x, SeenAt(inScene).y}; }

    std::vector<NameTag*> Names() { return screen.Root().FindInTree<NameTag>(); }
};

struct CasterStage : OthersStage {
    CasterStage() {
        pigeon.userItemId = "stack";
        pigeon.itemDesignId = "trainedpigeon";  // ten seconds
        server.Accept(api::useItemHit);
        server.Accept(api::useItemDefend);
    }
    Handle<ItemEffectCasterController> Throw() {
        Others().SendCasterFromCurrentPlayerToTarget(*ada, pigeon);
        return Others().allCasters.back();
    }
    Handle<ItemEffectCasterController> Incoming(const std::string& id, const std::string& item = "trainedpigeon") {
        Send(MessageType::ItemBeingUsedOnPlayer,
             "{'eventId':'" + id + "','attackerUserId':'ada','itemDesignId':'" + item + "'}");
        return Others().allCasters.back();
    }
    void TapCaster() {
        const Vec2 middle = screen.Root().FindInTree<CasterView>().at(0)->GetRect().ScreenArea().Middle();
        Tap(Vec2{middle.x, screen.Size().y - middle.y});
    }
    std::string LastBody(const auto& operation) {
        for (const auto& request : server.requests | std::views::reverse)
            if (request.url.ends_with(operation.path)) return request.body;
        return "";
    }

    Handle<ZVCharacterController> ada = Put("ada", {-44, 0, 0});
    game::ZVUserItem pigeon;
};

struct VerifyStage : OthersStage {
    VerifyStage() {
        server.On(api::placeVerify, [this](const auto& report, auto&) {
            verdicts += report.googlePlaceId.str() + '=' + std::to_string(int(report.verifyStatus));
        });
    }
    // What the game says when it explores the place, as the server passes it on.
    base::Ref<game::PlaceVerifyMessage> Explored(ZVPlaceComponent& piece) {
        const auto message = std::make_shared<game::PlaceVerifyMessage>();
        server.On(api::explorePlace, [=](const auto& request, auto&) {
            base::ReadJson(*message, base::ToJson(request));
            message->placeSize = base::FromJson<game::ZVPlaceSize>(base::ToJson(request));
        });
        piece.Explore({});
        REQUIRE(message->placeSize);
        return message;
    }
    std::string VerdictOn(const game::PlaceVerifyMessage& message) {
        const auto maps = [this] { return world.Root().FindInTree<VerifyManager>(); };
        const std::size_t solids = Space::Of(*Scene().player).solids.size();
        Send(MessageType::PlaceVerification, base::ToJson(message));
        WaitFor([&] { return !maps().empty(); });
        const Handle<VerifyManager> manager = maps().front();
        CHECK(&Space::Of(manager->GetObject()) != &Space::Of(*Scene().player));
        WaitFor([&] {
            if (!manager) return true;
            for (const MapFeature* feature : manager->GetObject().FindInTree<MapFeature>())
                if (feature->GetObject().layer != MapLayer::Hidden) FAIL("a feature could be seen");
            while (Busy::IsAnybody()) std::this_thread::yield();  // or a busy machine would run into the time limit
            return false;
        });
        CHECK(Space::Of(*Scene().player).solids.size() == solids);
        return std::exchange(verdicts, {});
    }

    std::string verdicts;
};

}  // namespace

// ---- Players

TEST_CASE_FIXTURE(OthersStage,
                  "a player who has jumped in appears with the first move, glides, and follows the origin") {
    Move("stranger", {});
    JumpIn("nameless", "");
    JumpIn(data.CurrentUser()->userId.str());
    connection.UsersInRegionLoaded.Raise(
        base::FromJson<game::QueryUserInRegionResponse>(
            R"({"usersInRegion":[null,{"userId":"nameless"},{"userId":"ada","userName":"Ada"}]})")
            ->usersInRegion);
    REQUIRE(Others().customerCharacterControllers.size() == 1);
    ZVCharacterController& ada = *Others().FindCharacter("ada");
    Send(MessageType::UserMoving, "{'userid':'ada','location':{'lat':90,'lng':1e300}}");
    Wait(.5);
    CHECK(ada.GetObject().position == Vec3(0, -100, 0));
    CHECK_FALSE(ada.HasFigure());

    Move("ada", {-20, 0, 0});
    Frames(1);
    CHECK(IsNear(PlaceOf(ada), {-20, 0, 0}));
    CHECK(ada.HasFigure());
    Move("ada", {-20, 0, 30});
    Wait(.5);
    CHECK(IsNear(PlaceOf(ada), {-20, 0, 15}));
    CHECK(ada.GetObject().Find<CharacterBrain>()->IsMoving());
    MoveOrigin();
    Wait(.55);
    CHECK(IsNear(PlaceOf(ada), {-20, 0, 30}));

    JumpIn("ada", "Ada Again");
    CHECK(Others().customerCharacterControllers.size() == 1);
    CHECK(ada.myModel->userName == "Ada Again");
    CHECK_FALSE(ada.HasFigure());
}

TEST_CASE_FIXTURE(OthersStage, "of two characters with one id the first is meant, and ids are compared exactly") {
    ZVCharacterController &first = Put("ada", {10, 0, 0}), &second = Put("ADA", {20, 0, 0});
    REQUIRE(&first != &second);
    second.UserUpdate(first.myModel);
    Move("ada", {30, 0, 0});
    Wait(1.1);
    CHECK(IsNear(PlaceOf(first), {30, 0, 0}));
    CHECK(IsNear(PlaceOf(second), {20, 0, 0}));
    CHECK(&Others().GetOrGenerateOtherPlayerOnMap(first.myModel) == &first);
    Send(MessageType::ItemBeingUsedOnPlayer, "{'eventId':'e','attackerUserId':'ada'}");
    CHECK(IsNear(PlaceOf(*Others().allCasters.at(0)), Vec3(30, 0, 0) + kAbove));
}

TEST_CASE_FIXTURE(OthersStage,
                  "a player goes three minutes after the last move, and all go when the map is relocated") {
    const Handle<ZVCharacterController> ada = Put("ada", {-15, 0, 15}), bob = Put("bob", {15, 0, 15});
    JumpIn("never moved");
    CHECK_FALSE(ada->HasExpired(*ada->lastMoveDate + 180s));
    CHECK_FALSE(Others().FindCharacter("never moved")->HasExpired(data.UtcNow() + 24h));
    Wait(.5);
    for (const auto& character : {ada, bob}) *character->lastMoveDate -= 181s;
    Move("bob", {15, 0, 15});
    Frames(1);
    CHECK_FALSE(ada);
    CHECK(bob);
    CHECK(Others().customerCharacterControllers.size() == 2);

    Controller().RoamTo(48.85, 2.35);
    Wait(1.2);
    CHECK_FALSE(bob);
    CHECK(Others().customerCharacterControllers.empty());
    CHECK(screen.Root().FindInTree<NameTag>(true).empty());
}

TEST_CASE_FIXTURE(OthersStage, "in a crowd the nearest have figures, and names cover neither signs nor each other") {
    for (std::uint32_t i = 0; i < 60; ++i)
        Put(std::to_string(i), Vec3(Chance(i) - .5f, 0, Chance(i + 99) - .7f) * 160.f, "Somebody " + std::to_string(i));
    const ZVCharacterController& far = Put("far", {0, 0, -300});
    const SignLayer& signs = *screen.Root().FindInTree<SignLayer>().at(0);
    WaitFor([&] { return !signs.Shown().empty(); });
    for (int view = 0; view < 6; ++view) {
        Scene().orbit->cameraHolder->rotation *= glm::angleAxis(1.f, Vec3(0, 1, 0));
        Wait(1);
        std::vector<Area> areas;
        for (const auto& sign : signs.Shown())
            if (sign->isWanted) areas.push_back(sign->container->GetRect().ScreenArea());
        CHECK_FALSE(Names().empty());
        for (NameTag* name : Names()) {
            if (name->GetObject().alpha < 1) continue;
            Area area = name->GetRect().ScreenArea();
            const float letters = name->Width() * area.width / name->GetRect().Size().x;
            area = {area.Middle().x - letters / 2, area.y, letters, area.height};
            for (const Area& other : areas)
                CHECK_FALSE(
                    (area.x < other.Right() && other.x < area.Right() && area.y < other.End() && other.y < area.End()));
            areas.push_back(area);
        }
    }
    CHECK(Others().GetObject().FindInTree<Figure>().size() == OtherPlayers::kMostFigures);
    CHECK_FALSE(far.HasFigure());
}

TEST_CASE_FIXTURE(OthersStage, "a player is shown by the record, whose name is no markup; a tap is passed on") {
    ZVCharacterController& ada = Put("ada", {-22, 0, 22}, R"(<gain>A\nda</gain>)");
    Wait(1);
    REQUIRE(Names().size() == 1);
    CHECK(Names()[0]->Text() == "<gain>A da</gain>");
    CHECK_FALSE(Names()[0]->HasMarkup());

    const auto user = base::Clone(*ada.myModel);
    user->userName = std::string(5000, 'W');
    user->userLookString = R"({"clothesDesignId":"shirt_tee","hairDesignId":"unknown","skinColorRGBString":"1,0,0"})";
    Others().GetOrGenerateOtherPlayerOnMap(user);
    CHECK(Names()[0]->Text().starts_with("WWW"));
    CHECK(Names()[0]->Width() < 100);
    WaitFor([&] { return ada.GetObject().Find<CharacterBrain>()->cosmeticCharacterController->IsDressed(); });
    const Figure& figure = *ada.GetObject().FindInTree<Figure>().at(0);
    CHECK(figure.colours[0] == Vec3(1, 0, 0));
    CHECK(glm::distance(figure.colours[2], Rgb(0x2F8FE0)) < .01f);

    const ZVCharacterController* tapped = nullptr;
    MainSceneUIController::instance->CharacterClicked.Connect([&](auto& character) { tapped = &character; });
    Tap(PointOf(ada.GetObject().position + Vec3(0, 5, 0)));
    CHECK(tapped == &ada);
    CHECK_FALSE(Player().IsWalking());
}

TEST_CASE_FIXTURE(OthersStage, "a text rises over the player and goes with its carrier") {
    Others().AddFloatOutTextOnPlayer("Hello");
    const Handle<FloatOutText> text = screen.Root().FindInTree<FloatOutText>().at(0);
    const Handle<Object> carrier = Controller().FloatingSignRoot->FindByName("float-out text");
    CHECK(text->Text() == "Hello");
    CHECK(IsNear(carrier->position - Scene().player->position, {0, 30, 0}));
    Wait(.2);
    MoveOrigin();
    Wait(.28);
    CHECK(IsNear(carrier->position - Scene().player->position, {0, 40, 1}));
    CHECK(text->GetObject().alpha < .2f);
    Wait(.06);
    CHECK_FALSE(carrier);
    CHECK_FALSE(text);
}

// ---- Casters

TEST_CASE_FIXTURE(CasterStage, "the player's item follows its target for a second more, reports once, and waits") {
    server.Accept(api::useItemOnPlayer, R"({"eventId":"e"})");
    const auto caster = Throw();
    CHECK(IsNear(PlaceOf(*caster), kAbove));
    CHECK(LastBody(api::useItemOnPlayer).find(R"("targetUserId":"ada","userItemId":"stack")") != std::string::npos);
    Wait(5.5);
    CHECK(IsNear(PlaceOf(*caster), Vec3(-22, 0, 0) + kAbove));
    caster->CasterClicked();
    Move("ada", {0, 0, 40});
    MoveOrigin();
    Wait(2);
    SUBCASE("who stays") {}
    SUBCASE("who hides") { JumpIn("ada"); }
    SUBCASE("who goes") { *ada->lastMoveDate -= 1h; }
    Wait(3.4);
    CHECK(server.Count(api::useItemHit) == 0);
    Wait(2);
    CHECK(IsNear(PlaceOf(*caster), Vec3(0, 0, 40) + kAbove));
    CHECK(server.Count(api::useItemHit) == 1);
    CHECK(LastBody(api::useItemHit).find(R"("eventId":"e")") != std::string::npos);
    CHECK(server.Count(api::useItemDefend) == 0);

    Send(MessageType::UsingItemOnPlayerHit, "{'eventId':'E'}");
    CHECK(caster);
    Send(MessageType::UsingItemOnPlayerHit, "{'eventId':'e'}");
    Frames(2);
    CHECK_FALSE(caster);
    CHECK(Others().allCasters.empty());
    CHECK(screen.Root().FindInTree<CasterView>().empty());
}

TEST_CASE_FIXTURE(CasterStage, "nothing is thrown below its level, or by somebody whom the target does not see") {
    using game::LocationSharingType;
    game::ZVUser& player = *data.CurrentUser();
    const auto friendship = std::make_shared<game::ZVFriendship>();
    friendship->friendshipId = "f";
    friendship->user1Id = player.userId;
    friendship->user2Id = "ada";
    friendship->user1FriendStatus = friendship->user2FriendStatus = game::FriendshipStatus::FollowingTheOther;
    const auto tries = [&](const char* item, LocationSharingType sharing) {
        pigeon.itemDesignId = item;
        player.locationSharingType = sharing;
        ada->OpenControlPanel();
        Frames(2);
        screen.Root().FindInTree<CharacterInteractPanelController>().at(0)->ItemSelected(pigeon);
        return server.Count(api::useItemOnPlayer);
    };
    player.GetUserItemByItemDesignId("xp")->storedCount = 0;
    CHECK(tries("magpie", LocationSharingType::SharedWithWorld) == 0);
    CHECK(tries("trainedpigeon", LocationSharingType::NoSharing) == 0);
    CHECK(tries("trainedpigeon", LocationSharingType::SharedWithFriends) == 0);
    data.NewDataReceived(game::List<game::ZVFriendship>{friendship});
    CHECK(tries("trainedpigeon", LocationSharingType::SharedWithFriends) == 1);
    CHECK(tries("trainedpigeon", LocationSharingType::SharedWithWorld) == 2);
}

TEST_CASE_FIXTURE(CasterStage, "an item whose request fails goes at once") {
    SUBCASE("refused") { server.Refuse(api::useItemOnPlayer, "No."); }
    SUBCASE("lost") { server.Fail(api::useItemOnPlayer); }
    const auto caster = Throw();
    Frames(2);
    CHECK_FALSE(caster);
    CHECK(screen.Root().FindInTree<CasterView>().empty());
}

TEST_CASE_FIXTURE(CasterStage, "without its id an item is found by no message, and its hit waits for the id") {
    const auto caster = Throw();
    for (const char* json : {"{'eventId':'e'}", "{'eventId':''}", "{}"})
        for (const auto type : {MessageType::UsingItemOnPlayerHit, MessageType::UsingItemDefended}) Send(type, json);
    Wait(12);
    REQUIRE(caster);
    CHECK(server.Count(api::useItemHit) == 0);
    caster->SetEventId("e");
    CHECK(server.Count(api::useItemHit) == 1);
}

TEST_CASE_FIXTURE(CasterStage, "an item at the player arrives a second early, and cannot be warded off then") {
    Send(MessageType::ItemBeingUsedOnPlayer, "{'eventId':'e','attackerUserId':'stranger'}");
    CHECK(Others().allCasters.empty());
    const auto first = Incoming("e"), second = Incoming("e", "unknown");
    Wait(8.9);
    CHECK(first->CanBeDefended());
    Wait(.2);
    CHECK(IsNear(PlaceOf(*first), kAbove));
    first->CasterClicked();
    CHECK(server.Count(api::useItemDefend) + server.Count(api::useItemHit) == 0);
    Send(MessageType::UsingItemDefended, "{'eventId':'e'}");
    CHECK_FALSE(first);
    CHECK(second);
    Wait(60);  // no word from the server
    CHECK_FALSE(second);
}

TEST_CASE_FIXTURE(CasterStage, "a tap wards an item off, wherever it comes from") {
    bool isRefused = false;
    SUBCASE("in sight") {}
    SUBCASE("from behind the camera") { Put("ada", {-200, 0, 600}); }
    SUBCASE("too late") {
        isRefused = true;
        server.Refuse(api::useItemDefend, "Too late.");
    }
    const auto caster = Incoming("e");
    Wait(1);
    const Vec3 place = PlaceOf(*caster);
    TapCaster();
    Wait(1);
    CHECK(LastBody(api::useItemDefend).find(R"("eventId":"e")") != std::string::npos);
    CHECK_FALSE(Player().IsWalking());
    REQUIRE(caster.Exists() == isRefused);
    if (isRefused) CHECK(IsNear(PlaceOf(*caster), place));
}

// ---- Verification

TEST_CASE("sizes agree up to a metre on each side") {
    const auto told = base::FromJson<game::ZVPlaceSize>(R"({"width":20,"height":30,"length":15})");
    for (const Vec3 size : {Vec3(20.6f, 31, 15), Vec3(19, 29, 16)}) CHECK(VerifyManager::Agrees(size, *told));
    for (const Vec3 size : {Vec3(21.01f, 30, 15), Vec3(20, 28.99f, 15), Vec3(20, 30, 16.01f), Vec3(15, 30, 20)})
        CHECK_FALSE(VerifyManager::Agrees(size, *told));
}

TEST_CASE_FIXTURE(VerifyStage, "what the game explores is approved on a hidden map, which goes whatever comes of it") {
    const auto places = Controller().mapController->AllRepresentativePlaceComponents();
    for (const bool isInPieces : {false, true}) {
        auto suited =
            places | std::views::filter([=](auto* place) { return (place->AllPieces().size() > 1) == isInPieces; });
        REQUIRE(!suited.empty());
        ZVPlaceComponent& piece = *std::ranges::min(suited, {}, [](auto* place) { return place->PlaceId; });
        const auto told = Explored(piece);
        CHECK(VerdictOn(*told) == piece.PlaceId + "=1");
        told->placeSize->height += 3;
        CHECK(VerdictOn(*told) == piece.PlaceId + "=2");
        told->placeSize->height -= 3;
        --told->sameIdCount;  // judged by the first pieces, or not at all
        CHECK(VerdictOn(*told) == (isInPieces ? piece.PlaceId + "=2" : ""));
        told->sameIdCount += 2;
        CHECK(VerdictOn(*told) == "");
    }
    Send(MessageType::PlaceVerification, "{'googlePlaceId':'nowhere','sameIdCount':1}");
    Wait(.6);
    CHECK(world.Root().FindInTree<VerifyManager>().empty());
}

TEST_CASE_FIXTURE(OthersStage, "the panel to throw from closes when its character goes, or small things are cleared") {
    ZVCharacterController& ada = Put("ada", {10, 0, 0});
    const auto isOpen = [&] { return !screen.Root().FindInTree<CharacterInteractPanelController>().empty(); };
    ada.OpenControlPanel();
    Frames(2);
    CHECK(isOpen());
    MainSceneUIController::instance->ClearSmallUI();
    CHECK_FALSE(isOpen());
    ada.OpenControlPanel();
    ada.GetObject().Destroy();
    Frames(1);
    CHECK_FALSE(isOpen());
}
