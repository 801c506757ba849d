#include "atlas/extract/import.h"

#include <doctest/doctest.h>

#include <algorithm>
#include <osmium/io/pbf_output.hpp>
#include <osmium/io/xml_input.hpp>

#include "atlas/extract/extract.h"
#include "atlas/firm_ground.h"
#include "atlas/survey.h"
#include "base/files.h"
#include "base/folders.h"
#include "base/testing/temp_folder.h"
#include "base/texts.h"

using namespace atlas;

namespace {

const std::filesystem::path kSeaby = base::HomeFolder() / "tests/maps/seaby.osm";

LatLng At(double east, double north) { return {60 + north / 111'320, 20 + east / 55'660}; }  // metres

struct Seaby {
    TempFolder folder;
    const std::filesystem::path map = folder.path / "map.db", source = folder.path / "download";

    Seaby() { Import(kSeaby, map); }
    Survey NewSurvey() const { return Survey(folder.path, map); }
    // Takes in the same town with another text in place of the first.
    void Change(const std::string& text, const std::string& by) {
        base::WriteFile(source, base::Replaced(*base::ReadFile(kSeaby), text, by));
        Import(source, map);
    }

    // As .osm.pbf, whose texts can still be read.
    std::string Packed() const {
        const std::string file = folder.path / "packed";
        osmium::io::Reader reader(kSeaby.string());
        osmium::io::Writer writer(osmium::io::File(file, "pbf,pbf_compression=none"), reader.header(),
                                  osmium::io::overwrite::allow);
        while (osmium::memory::Buffer buffer = reader.read()) writer(std::move(buffer));
        writer.close();
        return *base::ReadFile(file);
    }

    // What a bird sees there.
    std::string Sight(LatLng place) const {
        Tiles tiles([](int, int) { return std::string(); });
        tiles.Use(Extract::Open(map));
        const glm::dvec2 point = Globe::Unroll(place);
        for (const auto& land : tiles.Around(point, point)) {
            for (const auto& house : land->buildings)
                if (Contains(WithHoles(house.ring, house.courtyards), point - land->corner)) return house.id;
            for (const auto& area : land->lands)
                if (area.kind == LandData::kWater && Contains(WithHoles(area.ring, area.holes), point - land->corner))
                    return "water";
        }
        return "land";
    }
};

}  // namespace

TEST_CASE_FIXTURE(Seaby, "courtyards are open, the sea is water, and what is cut does no harm") {
    const struct {
        double east, north;
        std::string sight;
    } cases[] = {{-72, 45, "r104"},    {-50, 45, "land"},     {20, 17, "w104"},     {0, -15, "land"},
                 {0, -40, "water"},    {-290, -290, "water"}, {297, -100, "water"}, {0, -100, "land"},  // the island
                 {-280, 280, "water"}, {-150, 200, "land"},   {283, 62, "land"}};  // cut lake and house
    for (const auto& [east, north, sight] : cases) CHECK_MESSAGE(Sight(At(east, north)) == sight, east, ", ", north);
}

TEST_CASE_FIXTURE(Seaby, "as far as one sees from the last house there is sea and bare land, but no other town") {
    const std::string spit = R"(
        <node id="50" lat="59.9989" lon="20.0053"/><node id="51" lat="59.9989" lon="20.0036"/>
        <node id="52" lat="59.9978" lon="20.0036"/><node id="53" lat="59.9978" lon="20.0053"/>
        <way id="150"><nd ref="50"/><nd ref="51"/><nd ref="52"/><nd ref="53"/><tag k="natural" v="coastline"/></way></osm>)";
    for (const char* bounds : {"bounds", "note"}) {
        std::string text = base::Replaced(*base::ReadFile(kSeaby), "</osm>", spit);
        base::WriteFile(source, base::Replaced(text, "<bounds", std::string("<") + bounds));
        Import(source, map);
        CHECK(Sight(At(250, -180)) == "land");
        for (const float east : {-900, 0, 900}) {
            CHECK_MESSAGE(Sight(At(east, -800)) == "water", bounds, ", ", east);
            CHECK_MESSAGE(Sight(At(east, 800)) == "land", bounds, ", ", east);
        }
        CHECK(Sight(At(600, -180)) == "water");  // the spit ends
        CHECK(NewSurvey().Within(At(0, 0), 950).size() == 4);
    }
}

TEST_CASE_FIXTURE(Seaby, "an extract of a part of Astana leaves the rest as it is") {
    base::WriteFile(source, R"(<osm version="0.6"><node id="1" lat="51.1759" lon="71.4386"/>
        <node id="2" lat="51.176" lon="71.4386"/><node id="3" lat="51.176" lon="71.4388"/>
        <way id="1"><nd ref="1"/><nd ref="2"/><nd ref="3"/><nd ref="1"/><tag k="building" v="yes"/></way></osm>)");
    Import(source, map);
    CHECK(Survey(base::FetchedFolder() / "tiles", map).Within({51.1759, 71.4386}, 400).size() > 50);
}

TEST_CASE_FIXTURE(Seaby, "a boathouse does not dry up the sea") {
    base::WriteFile(source, base::Replaced(*base::ReadFile(kSeaby), "</osm>", R"(
        <node id="50" lat="59.999" lon="20.002"/><node id="51" lat="59.999" lon="20.0023"/>
        <node id="52" lat="59.9992" lon="20.002"/>
        <way id="150"><nd ref="50"/><nd ref="51"/><nd ref="52"/><nd ref="50"/><tag k="building" v="yes"/></way></osm>)"));
    Import(source, map);
    CHECK(Sight(At(0, -40)) == "water");
    CHECK(Sight(At(0, -15)) == "land");
}

TEST_CASE_FIXTURE(Seaby, "a shore goes straight on where the way to the nearest edge leads through the houses") {
    std::string text = base::Replaced(*base::ReadFile(kSeaby), "maxlat=\"60.002695", "maxlat=\"60.0007");
    text = base::Replaced(text, R"(lat="59.999371" lon="20.001617")", R"(lat="59.99973" lon="20.00063")");
    base::WriteFile(source, base::Replaced(text, R"(<nd ref="38"/>)", ""));
    Import(source, map);
    CHECK(Sight(At(200, -100)) == "water");
    CHECK(Sight(At(0, -15)) == "land");
}

TEST_CASE_FIXTURE(Seaby, "addresses and venues come from the extract, and the town goes on beyond its edge") {
    Survey survey = NewSurvey();
    CHECK(survey.Within(At(0, 0), 300).size() == 4);
    const auto house = survey.Find("w105");
    REQUIRE(house);
    CHECK(house->street == "Shore Road");
    CHECK(house->address == Address{"Westhill", "Seaby", "Finland"});
    CHECK(survey.AddressAt(At(110, 200)).suburb == "Eastquay");
    CHECK(survey.AddressAt(At(-280, 280)).suburb == "Lakeside");  // known by a piece of its border alone

    const auto venues = survey.VenuesWithin(At(0, 0), 300);
    for (const char* usage : {"atm", "hairdresser"}) CHECK(std::ranges::count(venues, usage, &Venue::usage) == 1);

    const auto beyond = survey.Within(At(0, 1300), 140);
    REQUIRE_FALSE(beyond.empty());
    CHECK(beyond[0].placeId[0] == 't');
    CHECK(survey.AddressAt(At(0, 1300)).country == "Velmora");
}

TEST_CASE_FIXTURE(Seaby, "a house without an address has that of its door, else the nearest real street") {
    const auto door = NewSurvey().Find("r104").value();
    CHECK(door.street + ' ' + door.number == "Yard Lane 7");
    CHECK(NewSurvey().Find("w106").value().street == "Shore Road");  // not the tunnel under it

    // With the edge close behind the houses, the town's streets are the only ones with names.
    const std::string nameless = base::Replaced(*base::ReadFile(kSeaby), "v=\"Shore Road\"", "v=\"\"");
    base::WriteFile(source, base::Replaced(nameless, "maxlat=\"60.002695", "maxlat=\"60.0005"));
    Import(source, map);
    CHECK(NewSurvey().Find("w106").value().street == "");
}

TEST_CASE_FIXTURE(Seaby, "floors follow from the height where that is all that is known") {
    const struct {
        std::string tags;
        int floors;
    } cases[] = {{R"(<tag k="height" v="324"/>)", 60},
                 {R"(<tag k="height" v="31.5 m"/>)", 10},
                 {R"(<tag k="height" v="100'"/>)", 10},
                 {R"(<tag k="height" v="99"/><tag k="building:levels" v="7"/>)", 7},
                 {R"(<tag k="height" v="99"/><tag k="amenity" v="place_of_worship"/>)", 2},  // the steeple
                 {R"(<tag k="height" v="?"/>)", 2}};
    for (const auto& [tags, floors] : cases) {
        Change(R"(<tag k="shop" v="hairdresser"/>)", tags);
        CHECK_MESSAGE(static_cast<int>(NewSurvey().Find("w106").value().size.y) == floors * 3, tags);
    }
}

TEST_CASE_FIXTURE(Seaby, "a barn is no block of flats, and a tower no office, however high") {
    // The block, which would have three floors by its size.
    const std::string block = R"(<tag k="building" v="apartments"/><tag k="building:levels" v="4"/>)";
    const struct {
        std::string building, more;
        int floors;
    } cases[] = {{"yes", "", 3},
                 {"barn", "", 1},
                 {"yes", R"(<tag k="shop" v="supermarket"/>)", 1},
                 {"school", "", 2},
                 {"barn", R"(<tag k="building:levels" v="3"/>)", 3},
                 {"church", R"(<tag k="height" v="99"/>)", 2},
                 {"apartments", R"(<tag k="height" v="30"/><tag k="amenity" v="place_of_worship"/>)", 10},
                 {"silo", R"(<tag k="height" v="60"/>)", 1}};
    for (const auto& [building, more, floors] : cases) {
        Change(block, R"(<tag k="building" v=")" + building + "\"/>" + more);
        CHECK_MESSAGE(static_cast<int>(NewSurvey().Find("r104").value().size.y) == floors * 3, building, more);
    }
    Change(block, R"(<tag k="building" v="roof"/>)");
    CHECK(Sight(At(-72, 45)) == "land");
}

TEST_CASE_FIXTURE(Seaby, "a building has its mapped colours and is what any of its tags says") {
    Change(R"(<tag k="shop" v="hairdresser"/>)", R"(<tag k="building:colour" v="#ffeedd"/><tag k="man_made" v="tower"/>
        <tag k="roof:colour" v="#b4c9b3"/><tag k="tower:type" v="minaret"/><tag k="height" v="60"/>)");
    Tiles tiles([](int, int) { return std::string(); });
    tiles.Use(Extract::Open(map));
    const glm::dvec2 point = Globe::Unroll(At(206, 17));
    int found = 0;
    for (const auto& land : tiles.Around(point, point))
        for (const LandData::Building& house : land->buildings)
            found += house.id == "w106" && house.wall == 0xffeedd && house.roof == 0xb4c9b3 && house.height == 60 &&
                     house.look == LandData::Building::kMinaret;
    CHECK(found == 1);
}

TEST_CASE_FIXTURE(Seaby, "a house that is mapped twice is one, which knows what is said of either") {
    Change("</osm>", R"(<way id="150"><nd ref="15"/><nd ref="16"/><nd ref="13"/><nd ref="14"/><nd ref="15"/></way>
        <relation id="90"><member type="way" ref="150" role="outer"/><tag k="type" v="multipolygon"/>
        <tag k="building" v="yes"/><tag k="name" v="Old Customs House"/></relation></osm>)");
    CHECK(NewSurvey().Within(At(0, 0), 300).size() == 4);
    CHECK_FALSE(NewSurvey().Find("w104"));
    const auto house = NewSurvey().Find("r90").value();
    CHECK(house.name + ", " + house.street + ' ' + house.number == "Old Customs House, Shore Road 4");
    CHECK(static_cast<int>(house.size.y) == 6);  // two floors, as the other says
}

TEST_CASE_FIXTURE(Seaby, "what lies below the streets is not seen, and what is said not to does not") {
    Change(R"(k="tunnel" v="yes")", R"(k="tunnel" v="no")");
    CHECK(NewSurvey().Find("w106").value().street == "Underpass");
    Change(R"(<tag k="shop" v="hairdresser"/>)", R"(<tag k="layer" v="-1"/>)");
    CHECK(Sight(At(206, 17)) == "land");
    Change(R"(<tag k="building:levels" v="2"/>)", R"(<tag k="layer" v="-1"/><tag k="building:levels" v="2"/>)");
    CHECK(Sight(At(20, 17)) == "w104");  // on a slope
}

TEST_CASE_FIXTURE(Seaby, "one begins on a way among the houses, and wherever one asks, on firm ground beside") {
    const auto start = [&] { return Extract::Open(map)->about.middle.latitude; };
    CHECK(start() == doctest::Approx(60).epsilon(1e-8));  // Shore Road, whose next point is 20 m away
    Change(R"(v="residential")", R"(v="footway")");
    CHECK(start() == doctest::Approx(60).epsilon(1e-8));

    Tiles tiles([](int, int) { return std::string(); });
    tiles.Use(Extract::Open(map));
    const struct {
        LatLng wanted;
        double farthest;
    } cases[] = {{At(0, 5), 0}, {At(20, 17), 9}, {At(0, -40), 20}, {At(-100, -200), 220}, {At(0, -100), 0}};
    for (const auto& [wanted, farthest] : cases) {
        const LatLng place = FirmGround(tiles, wanted);
        CHECK(Sight(place) == "land");
        const double metres =
            std::hypot((place.latitude - wanted.latitude) * 111'320, (place.longitude - wanted.longitude) * 55'660);
        CHECK_MESSAGE(metres <= farthest, wanted.latitude, ", ", wanted.longitude);
    }
}

TEST_CASE_FIXTURE(Seaby, "a town across the date line stays one") {
    std::string text = *base::ReadFile(kSeaby);
    for (std::size_t at = 0; (at = text.find("lon=\"", at)) != text.npos;) {
        at += 5;
        const std::size_t length = text.find('"', at) - at;
        text.replace(at, length, std::to_string(std::remainder(std::stod(text.substr(at, length)) + 160, 360)));
    }
    base::WriteFile(source, text);
    Import(source, map);
    Survey survey = NewSurvey();
    const auto isReal = [](const Property& house) { return house.placeId[0] != 't'; };
    CHECK(std::ranges::count_if(survey.Within({60, 180}, 300), isReal) == 4);
    for (const char* house : {"r104", "w106"}) CHECK(survey.Find(house).value().address.city == "Seaby");
    CHECK(std::abs(Extract::Open(map)->about.middle.longitude) > 179.99);
}

TEST_CASE_FIXTURE(Seaby, "a packed extract gives the same city, and half of one is refused") {
    base::WriteFile(source, Packed());
    std::filesystem::remove(map);
    Import(source, map);
    CHECK(NewSurvey().Within(At(0, 0), 300).size() == 4);
    CHECK(Sight(At(0, -40)) == "water");

    std::filesystem::resize_file(source, std::filesystem::file_size(source) - 20);
    CHECK_THROWS_WITH(Import(source, map), doctest::Contains(" is damaged"));
}

TEST_CASE_FIXTURE(Seaby, "a newer extract with other bounds keeps every room") {
    const std::vector<Property> before = NewSurvey().Within(At(0, 0), 300);
    base::WriteFile(source, base::Replaced(*base::ReadFile(kSeaby), "maxlat=\"60.00", "maxlat=\"60.03"));
    Import(source, map);
    Survey survey = NewSurvey();
    CHECK(survey.AddressAt(At(0, 350)).city == "Seaby");
    for (const Property& old : before) CHECK(survey.Find(old.placeId).value().size == old.size);
}

TEST_CASE_FIXTURE(Seaby, "a file that cannot be taken in is named, and the map stays") {
    using namespace std::string_literals;
    const std::string good = *base::ReadFile(kSeaby), before = *base::ReadFile(map);
    const struct {
        std::optional<std::string> content;
        std::string complaint;
        std::size_t memory = 1 << 20;
    } cases[] = {{{}, " is missing"},
                 {"", " is no OpenStreetMap extract"},
                 {"<html></html>", " is no OpenStreetMap extract"},
                 {good.substr(0, good.size() - 200), " is damaged"},
                 {"\0\0\0\x0d\x0a\x09OSMHeader\x18\x7f"s, " is damaged"},
                 {base::Replaced(Packed(), "building:levels", "building\0levels"s), " is damaged"},
                 {base::Replaced(good, R"(<way id="104")", R"(<way id="104" user=")" + std::string(65535, 'u') + '"'),
                  " is damaged"},
                 {base::Replaced(good, "k=\"building\"", "k=\"ruin\""), " has no buildings"},
                 {good, " is too large", 5000}};
    for (const auto& [content, complaint, memory] : cases) {
        if (content) base::WriteFile(source, *content);
        const std::string sentence = source.string() + complaint;
        CHECK_THROWS_WITH(Import(source, map, [](double) {}, memory), doctest::Contains(sentence.c_str()));
        CHECK(base::ReadFile(map) == before);
    }
}

TEST_CASE_FIXTURE(Seaby, "the same file is taken in once, unless its map is damaged") {
    Import(kSeaby, map, [](double) { FAIL("it was read again"); });
    base::WriteFile(map, "damaged");
    CHECK_THROWS_WITH(Extract::Open(map), doctest::Contains("--map"));
    Import(kSeaby, map);
    CHECK(Sight(At(20, 17)) == "w104");
}

TEST_CASE("land that cannot be read is named") {
    const TempFolder folder;
    const std::string torn = "\x1a\x7f";  // tells of a longer layer than there is
    Extract::Write(folder.path / "map.db", {.about = {"city.osm", {0, 0}, {9000, 9000}}, .pieces = {{{0, 0}, torn}}});
    CHECK_THROWS_WITH(Extract::Open(folder.path / "map.db")->Piece({0, 0}), doctest::Contains("map.db is damaged"));
    Tiles tiles([&](int, int) { return torn; });
    CHECK_THROWS_WITH(tiles.Tile({2860, 1368}), doctest::Contains("12-2860-1368.mvt is damaged"));
}
