#include "server/city/moved_houses.h"

#include <doctest/doctest.h>

#include "atlas/extract/import.h"
#include "base/files.h"
#include "base/folders.h"
#include "base/testing/temp_folder.h"
#include "base/texts.h"
#include "design/names/place_helper.h"
#include "model/division/division.h"
#include "model/map/place.h"
#include "model/others/market.h"
#include "server/city/places.h"
#include "server/city/residents.h"
#include "server/records.h"

using namespace server;

namespace {

struct MappedCity {
    TempFolder folder;
    Store store{folder.path / "practice.db"};

    MappedCity() { Places::Prepare(store); }

    // Opens the made-up town with another text in place of the first.
    void Open(const std::string& text, const std::string& by) {
        const std::string town = *base::ReadFile(base::HomeFolder() / "tests/maps/seaby.osm");
        base::WriteFile(folder.path / "town.osm", base::Replaced(town, text, by));
        atlas::Import(folder.path / "town.osm", folder.path / "map.db");
        Residents residents(folder.path, folder.path / "map.db");
        MoveRoomsOfRenamedHouses(store, residents);
    }

    // A room of the two-storeyed house, by whatever id the map of that day has had for it.
    void Sell(const std::string& placeId, int32_t floor, const Text& owner) {
        const auto known = store.Find<SavedPlace>(placeId);
        SavedPlace saved;
        saved.place = known ? known->place : Residents(folder.path, folder.path / "map.db").Survey("w104");
        saved.googlePlaceId = saved.place->googlePlaceId = placeId;
        const auto room = NewRoom(*saved.place, floor, 1);
        room->ownerId = owner;
        saved.place->soldRooms.Edit().push_back(room->roomCard);
        store.Put(*room);
        store.Put(saved);
    }

    std::string Owners(std::string_view placeId) {
        std::string owners;
        const auto saved = store.Find<SavedPlace>(placeId);
        for (const auto& room : store.FindAll<ZVDivision>("googlePlaceId", placeId)) {
            REQUIRE(saved->place->IsRoomSold(room->roomCard->floor, room->roomCard->roomNumber));
            REQUIRE(room->roomCard->floor <= saved->place->floorCount);
            owners += room->ownerId.str() + std::to_string(room->roomCard->floor) + ' ';
        }
        return owners;
    }
};

const std::string kRelation = R"(<relation id="90"><member type="way" ref="104" role="outer"/>
    <tag k="type" v="multipolygon"/><tag k="building" v="yes"/><tag k="building:levels" v="9"/></relation></osm>)";

}  // namespace

TEST_CASE_FIXTURE(MappedCity, "rooms follow their house when a newer map names it otherwise, and back") {
    Open("", "");
    Sell("w104", 2, "ann");
    Auction auction;
    auction.propertyAuctionId = "sale";
    auction.googlePlaceId = "w104";
    auction.lot = std::make_shared<ZVPropertyAuction>();
    auction.lot->divisionId = "w104-2-1";
    store.Put(auction);

    Open("</osm>", kRelation);
    CHECK(Owners("r90") == "ann2 ");
    CHECK(Owners("w104") == "");
    CHECK(store.Find<SavedPlace>("r90")->place->floorCount == 2);  // as it was bought, however high it is drawn
    CHECK(store.Find<Auction>("sale")->googlePlaceId == "r90");
    CHECK(store.Find<Auction>("sale")->lot->divisionId == "r90-2-1");

    Open("", "");
    CHECK(Owners("w104") == "ann2 ");
}

TEST_CASE_FIXTURE(MappedCity, "rooms stay in a house that a newer map draws otherwise, but do not go next door") {
    const std::string outline = R"(<way id="104"><nd ref="13"/><nd ref="14"/><nd ref="15"/><nd ref="16"/>)";
    const std::string door =
        R"(<node id="50" lat="60.000108" lon="20.0003"/><node id="51" lat="60.000108" lon="20.00031"/>
        <node id="52" lat="60.000108" lon="20.00032"/>)";
    const std::string drawn = R"(<way id="204"><nd ref="13"/><nd ref="50"/><nd ref="51"/><nd ref="52"/>)"
                              R"(<nd ref="14"/><nd ref="15"/><nd ref="16"/>)";
    const std::string half =
        R"(<node id="53" lat="60.000108" lon="20.0004"/><node id="54" lat="60.000198" lon="20.0004"/>)";
    const struct {
        std::string text, by, owner;
    } cases[] = {{outline, door + drawn, "ann2 "},
                 {outline, half + R"(<way id="204"><nd ref="13"/><nd ref="53"/><nd ref="54"/><nd ref="16"/>)", "ann2 "},
                 {outline, R"(<way id="204"><nd ref="21"/><nd ref="22"/><nd ref="23"/><nd ref="24"/>)", ""}};
    for (const auto& [text, by, owner] : cases) {
        Open("", "");
        Sell("w104", 2, "ann");
        Open(text, by);
        CHECK_MESSAGE(Owners("w204") == owner, by);
        CHECK(Owners("w105") == "");
    }
}

TEST_CASE_FIXTURE(MappedCity, "where somebody owns the same room in both of two houses that were one, each keeps one") {
    Open("", "");
    for (const int32_t floor : {1, 2}) {
        Sell("w104", floor, "bob");
        Sell("r90", floor, "ann");
    }
    Open("Shore Road", "Shore Lane");
    CHECK(Owners("w104") == "bob1 bob2 ann3 ann4 ");
    CHECK(Owners("r90") == "");
}
