#include "api/account/user_service.h"
#include "client/frame/menu_panel.h"
#include "client/map/camera/camera_rotate_character.h"
#include "client/map/map_layer.h"
#include "client/map/player/navigation_waypoint.h"
#include "client/map/player/position_controller.h"
#include "client/testing/map_stage.h"

using namespace client;
using namespace engine;
using doctest::Approx;

namespace {

bool IsNear(Vec3 a, Vec3 b, float metres = .3f) { return glm::distance(a, b) < metres; }
std::size_t Waypoints() { return MapStage::City().GetObject().FindInTree<NavigationWaypoint>().size(); }

// A point of the screen below the dock's reach, at which there is a building, or bare ground.
Vec2 PointWith(bool building) {
    for (float y = 200; y < 420; y += 7)
        for (float x = 60; x < 290; x += 7) {
            const auto hits = MapStage::Scene().touches->Under({x, y});
            const bool isBuilding = !hits.empty() && hits.front().object->layer == MapLayer::Building;
            if (building ? isBuilding : hits.empty()) return {x, y};
        }
    FAIL("there is no such point");
    return {};
}

}  // namespace

TEST_CASE_FIXTURE(MapStage, "a walk goes there at eight metres a second, stays for ten seconds, and comes back") {
    Player().WalkToPos({100, 0, 0});
    Wait(6);
    CHECK(IsNear(Walked(), {48, 0, 0}));
    CHECK(IsNear(Scene().player->position, {8, 0, 0}));  // the origin has followed the first step
    CHECK(Scene().brain->IsMoving());
    CHECK(IsNear(Scene().player->rotation * Vec3(0, 0, 1), {1, 0, 0}, .01f));
    CHECK(Waypoints() == 1);

    Wait(16);
    CHECK(IsNear(Walked(), {100, 0, 0}, .02f));
    CHECK(IsNear(City().ToScene(LatLng{connection.lat, connection.lng}), Scene().player->position));
    CHECK_FALSE(Scene().brain->IsMoving());
    CHECK(Waypoints() == 0);

    Player().WalkToPos(Scene().player->position + Vec3(0, 0, 8));  // it ends where the first one began
    Wait(1 + 10 + 13);
    CHECK_FALSE(Player().IsWalking());
    for (int second = 0; second < 5; ++second, Wait(1)) CHECK(IsNear(Walked(), {}, .02f));
}

TEST_CASE_FIXTURE(MapStage, "a walk into the water ends at its bank, but leads onto a pier") {
    Object& water = City().GetObject().AddChild("lake");
    water.Add<MapFeature>(FeatureData{.kind = FeatureData::kAreaWater, .layer = 100});
    const auto corner = [&](float x, float z) { return City().ToMap(City().ToScene(kStart) + Vec3(x, 0, z)); };
    water.Add<Flat>(Ring{corner(30, -90), corner(30, 90), corner(90, 90), corner(90, -90)}, 0.f);
    Player().WalkToPos({60, 0, 0});
    Wait(9);
    CHECK(IsNear(Walked(), {29, 0, 0}, 1.1f));

    Object& pier = City().GetObject().AddChild("pier");
    pier.Add<MapFeature>(FeatureData{.kind = FeatureData::kRegion, .layer = 101});
    pier.Add<Flat>(Ring{corner(20, 0), corner(70, 0)}, 4.f);
    Player().WalkToPos(City().ToScene(FromStart({60, 0, 0})));
    Wait(9);
    CHECK(IsNear(Walked(), {60, 0, 0}, 1.1f));
}

TEST_CASE_FIXTURE(MapStage, "after a cancelled walk the player returns to where the device is") {
    Player().WalkToPos({100, 0, 0});
    Wait(3);
    Player().CancelNavigation();
    CHECK(connection.lng == kStart.longitude);
    Wait(4.5);
    CHECK(IsNear(Walked(), {}));
    CHECK(Waypoints() == 0);
}

TEST_CASE_FIXTURE(MapStage, "which presses make the player walk") {
    const struct {
        const char* name;
        bool onBuilding;
        double seconds;
        float slip;
        bool walks;
    } cases[] = {{"tap on the ground", false, .5, 0, true},
                 {"finger that moves", false, .5, 1, false},
                 {"long press on a building", true, 1.1, 0, true},
                 {"tap on a building", true, .5, 0, false}};
    for (const auto& press : cases) {
        INFO(std::string(press.name));
        const Vec2 point = PointWith(press.onBuilding), end = point + Vec2{press.slip, 0};
        Touch(Touch::Phase::Began, point);
        if (press.slip > 0) Touch(Touch::Phase::Moved, end);
        Wait(press.seconds);
        Touch(Touch::Phase::Ended, end);
        CHECK(Player().IsWalking() == press.walks);
        CHECK(Scene().flyin->IsShown() == (press.onBuilding && !press.walks));
        Player().CancelNavigation();
    }
}

TEST_CASE_FIXTURE(MapStage, "the figure follows the device, but not its jitter") {
    const auto report = [this](float east) {
        const LatLng place = FromStart({east, 0, 0});
        location.PutAt(place.latitude, place.longitude);
        return place;
    };
    const LatLng jitter = report(1.5f);
    Wait(2);
    CHECK(IsNear(Walked(), {}, .01f));
    CHECK(connection.lng == jitter.longitude);

    report(10);
    Wait(.5);
    CHECK(IsNear(Walked(), {5, 0, 0}, .5f));

    Label& told = *Make("<Label/>").Find<Label>();
    Player().positionController->coordText = told;
    const auto tells = [&](double longitude) {
        char text[40];
        std::snprintf(text, sizeof text, "Location: %.6f %.6f 0.0 ", connection.lat, longitude);
        return told.Text().starts_with(text);
    };
    Wait(.1);
    CHECK(tells(connection.lng));

    connection.hasGPS = false;  // for a moment
    report(30);
    Wait(2);
    CHECK(tells(App::Current().location.LastFix().longitude));
    CHECK(IsNear(Walked(), {10, 0, 0}));
    connection.hasGPS = true;
    Wait(2);
    CHECK(IsNear(Walked(), {30, 0, 0}));

    const std::uint64_t region = connection.majorCellId;
    for (const float far : {800.f, 5000.f}) {
        report(far);
        Wait(2);
        CHECK(IsNear(Walked(), {far, 0, 0}));
        CHECK(glm::length(Scene().cameraRig->position) <= 500);
    }
    CHECK(connection.majorCellId != region);
}

TEST_CASE("without a fix the keys and two fingers move the player, however often the mode is chosen") {
    MapStage stage(false);
    for (int i = 0; i < 3; ++i) stage.Player().positionController->ResumeGo(false);
    stage.Frames(2);
    stage.Frames(60, {.pressedKeys = {"W"}});
    stage.Frames(200, {.releasedKeys = {"W"}});
    CHECK(glm::length(stage.Walked()) == Approx(50).epsilon(.01));

    CameraRotateCharacter& orbit = *stage.Scene().orbit;
    const auto onScreen = [&] { return stage.camera->OnScreen(stage.City().ToScene(MapStage::kStart), 9.f / 16); };
    const Vec3 start = onScreen();
    for (const auto phase : {Touch::Phase::Began, Touch::Phase::Moved, Touch::Phase::Ended})
        for (const int finger : {1, 2})
            orbit.Touched(phase, finger, glm::vec2(80 * finger, phase == Touch::Phase::Began ? 300 : 240));
    stage.Frames(80);
    CHECK(onScreen().y < start.y - .03f);  // the ground has gone down with them
    CHECK(IsNear(stage.City().ToScene(LatLng{stage.connection.lat, stage.connection.lng}),
                 stage.Scene().player->position));
}

TEST_CASE_FIXTURE(MapStage, "a heartbeat leaves every ten seconds, answered or not") {
    const long before = server.Count(api::heartBeat);
    Player().lastHearbeatUTC = {};
    Wait(30);
    CHECK(server.Count(api::heartBeat) == before + 3);
    CHECK_FALSE(Controller().ShouldForceReload());
}
