#include "client/map/globe/earth_controller.h"
#include "client/net/connection_manager.h"
#include "client/net/sample_data.h"
#include "client/testing/client_stage.h"
#include "model/division/division.h"

using namespace client;
using namespace engine;

namespace {

struct GlobeStage : ClientStage {
    DataController& data = UseSampleData();

    void Own(const char* id, const char* city, std::optional<LatLng> place) {
        const auto room = std::make_shared<game::ZVDivision>();
        room->divisionId = id;
        room->ownerId = kSampleUserId;
        if (city) room->address = std::make_shared<game::ZVAddress>();
        if (city) room->address->city = city;
        if (place) room->location = std::make_shared<game::ZVLocation>(place->latitude, place->longitude);
        data.NewDataReceived(room);
    }
    ZVWEarthController& Enter() {
        scenes.Load("EarthScene");
        Frames(10);
        REQUIRE(ZVWEarthController::instance);
        return *ZVWEarthController::instance;
    }
    Vec3 Seen(LatLng place) {
        ZVWEarthController& globe = *ZVWEarthController::instance;
        const Vec3 point = GlobeMap::SpherePoint(float(place.latitude), float(place.longitude));
        return camera->OnScreen(WorldMatrix(*globe.earth) * glm::vec4(point, 1), 9.f / 16);
    }
};

}  // namespace

TEST_CASE_FIXTURE(GlobeStage, "each city has one pin, which stands upright while the globe turns") {
    Own("a", "Astana", LatLng{51.17, 71.43});
    Own("b", "Astana", LatLng{51.13, 71.4});
    Own("c", "Paris", LatLng{48.85, 2.35});
    Own("d", "Nowhere", {});
    Own("e", nullptr, LatLng{1, 2});
    ZVWEarthController& globe = Enter();
    const auto pins = globe.earth->FindInTree<EarthDivisionSignController>();
    REQUIRE(pins.size() == 2);
    CHECK(glm::distance(pins[0]->GetObject().position, GlobeMap::SpherePoint(51.17f, 71.43f)) < 1e-4);
    globe.wm->Turn({40, 30});
    Frames(1);
    for (const auto* pin : pins)
        CHECK(glm::distance(WorldRotation(pin->GetObject()) * Vec3(0, 1, 0), Vec3(0, 1, 0)) < 1e-4);
}

TEST_CASE_FIXTURE(GlobeStage, "the globe faces the player, with north at the top and east to the right") {
    ConnectionManager::Instance()->lat = 51.17;
    ConnectionManager::Instance()->lng = 179;
    ZVWEarthController& globe = Enter();
    Frames(70);
    CHECK(camera->GetObject().position == Vec3(0, 0, -1.2f));
    CHECK(glm::distance(glm::vec2(Seen({51.17, 179})), glm::vec2(.5f)) < .01f);
    CHECK(Seen({51.17, -171}).x > .52f);  // beyond the date line
    CHECK(Seen({61, 179}).y > .52f);

    globe.ToGround();
    globe.ToGround();
    Frames(50);
    CHECK(scenes.Current() == "EarthScene");
    Frames(60);
    CHECK(scenes.Current() == "MainScene");
}
