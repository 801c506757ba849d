// The places of the real city, with the practice server's residents and assets, and a renderer.
#include "client/map/places/places.h"

#include <doctest/doctest.h>

#include <set>

#include "client/app/script/scripted_player.h"
#include "client/map/city/map_controller.h"
#include "client/map/main_scene_controller.h"
#include "client/map/places/place_pictures.h"
#include "client/net/data_controller.h"
#include "design/tables/building_design.h"
#include "engine/ui/canvas/sprite.h"
#include "model/map/place.h"

using namespace client;
using namespace engine;

namespace {

// The handle to the places is declared after the player, so it is let go before the game ends.
struct City {
    City() {
        player.Do("arrive on the map\nstop the sun at 12\nwait for signs on the map");
        places = MainSceneController::instance->mapController->places;
    }

    // Judges a place by its first piece only, and sorts by the distances of the current frame. At
    // least two must be found, since the tests use the first two without asking.
    std::vector<ZVPlaceComponent*> Nearest(const std::function<bool(ZVPlaceComponent&)>& suits) {
        std::vector<ZVPlaceComponent*> found;
        places->Each([&](PlaceState& place) {
            if (suits(*place.First())) found.push_back(place.First());
        });
        std::ranges::sort(found, {}, [](auto* piece) { return piece->State().thisFrameDistance; });
        REQUIRE(found.size() >= 2);
        return found;
    }
    // The optional tells "no answer yet" from an answer without a picture, which fails the second
    // check. The callback writes to a local variable, so the wait has to happen in here.
    DataController::Picture PictureOf(ZVPlaceComponent& piece) {
        std::optional<DataController::Picture> answer;
        places->Run(
            piece.GetScreenShotByLoadingNewMap({*places, [&](DataController::Picture sprite) { answer = sprite; }}));
        player.WaitUntil("a picture", [&] { return answer.has_value(); });
        REQUIRE(*answer);
        return *answer;
    }
    // Changes the record in this game only; the piece takes notice at the refresh. It needs a
    // piece that has a record.
    void Redesign(ZVPlaceComponent& piece, const std::string& designId) {
        piece.ZVPlace()->buildingDesignId = designId;
        piece.RefreshFromZVPlace();
    }

    ScriptedPlayer player{{.isFast = true}, true};
    Handle<Places> places;
};

}  // namespace

TEST_CASE_FIXTURE(City, "every place has a picture of its own, made once") {
    const auto plots = Nearest([](auto& piece) { return piece.IsLand(); });
    const auto standing = Nearest([](auto& piece) { return piece.State().skin.has_value(); });
    // Equal bitmaps fall together in the set, so a size of 4 means that all four differ.
    std::set<std::vector<std::uint8_t>> pictures;
    for (ZVPlaceComponent* piece : {plots[0], plots[1], standing[0], standing[1]}) {
        // Noted beforehand, because taking a picture must leave the piece on the layer it was on.
        const int layer = piece->GetObject().layer;
        const auto picture = PictureOf(*piece);
        pictures.insert(picture->GetBitmap().rgba);
        CHECK(PictureOf(*piece) == picture);
        CHECK(piece->GetObject().layer == layer);
    }
    CHECK(pictures.size() == 4);
    CHECK(plots[0]->GetSolid().Rise() == 0);
}

TEST_CASE_FIXTURE(City, "a design tints houses without making them alike, and brings its entrance to large ones") {
    const auto large = Nearest([](ZVPlaceComponent& piece) {
        const Vec3 size = piece.Feature().size;
        return !piece.IsLand() && std::min(size.x, size.z) > 21 && piece.State().thisFrameDistance < 400;
    });
    std::set<std::uint32_t> walls;
    for (ZVPlaceComponent* piece : large) Redesign(*piece, "apartment1");
    player.Wait(1);
    for (ZVPlaceComponent* piece : large) walls.insert(piece->GetSolid().Record().x);
    // Some houses may share a value by chance: of 10 houses, 6 different ones are enough.
    CHECK(walls.size() > large.size() / 2);

    ZVPlaceComponent& piece = *large.front();
    // Copied while "apartment1" is in force, to compare with when that design returns.
    const Material plain = piece.GetSolid().GetMaterial(Solid::kWallMaterial);
    Redesign(piece, "lobsterhall");
    player.WaitUntil("the entrance", [&] { return piece.GetObject().FindByName("entrance"); });
    CHECK(piece.GetSolid().GetMaterial(Solid::kWallMaterial).pattern == Material::kRibbons);
    Redesign(piece, "no such design");
    // An unknown design leaves the former one standing, entrance included.
    CHECK(piece.GetObject().FindByName("entrance"));
    Redesign(piece, "apartment1");
    // The tint must come out exactly as before, whatever designs came in between.
    CHECK(piece.GetSolid().GetMaterial(Solid::kWallMaterial) == plain);

    Redesign(piece, "lobsterhall");
    // The design stays the same here; having no sold rooms is enough to take the entrance away.
    piece.ZVPlace()->soldRooms = game::Empty;
    piece.RefreshFromZVPlace();
    CHECK_FALSE(piece.GetObject().FindByName("entrance"));
}
