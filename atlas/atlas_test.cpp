/*
 * Tests the map code on four real places and on small made-up shapes. The first tests build towns
 * with Town::Make and count faults in them; the next ones read fetched tiles through Survey and
 * check ids, sizes and addresses; the last two check triangles and land cover against areas and
 * points worked out by hand. Loops add faults to a counter and check it once at the end, mostly
 * with a second check that there was something to test.
 */
#include <doctest/doctest.h>

#include <algorithm>
#include <set>

#include "atlas/chance.h"
#include "atlas/continents.h"
#include "atlas/firm_ground.h"
#include "atlas/nearest.h"
#include "atlas/outline.h"
#include "atlas/survey.h"
#include "atlas/tiles.h"
#include "atlas/town.h"
#include "base/folders.h"

using namespace atlas;

namespace {

// Spread over both hemispheres, with one place near the equator and one far north, so that signs
// and the map's scale vary between them.
constexpr LatLng kTowns[] = {{48.85, 2.35}, {-33.87, 151.2}, {1.3, 103.8}, {69.65, 18.96}};

// Rounds down and not toward zero, so that a place at -0.5 sides belongs to district -1 and not to
// 0.
glm::ivec2 DistrictAt(LatLng place) { return glm::floor(Globe::Unroll(place) / Town::kSide); }

// Looks for corners of one ring inside the other, in both directions: a small ring lying wholly
// within a large one contains none of the large one's corners.
bool Overlap(const Ring& a, const Ring& b) {
    const auto reaches = [](const Ring& from, const Ring& into) {
        return std::ranges::any_of(from, [&](glm::vec2 p) { return Contains(into, p); });
    };
    return reaches(a, b) || reaches(b, a);
}

}  // namespace

TEST_CASE("houses of the town keep clear of each other, of streets and of water") {
    for (const LatLng place : kTowns)
        for (int row = 0; row < 3; ++row) {  // one of three has a river
            const LandData land = Town::Make(DistrictAt(place) + glm::ivec2(0, row));
            int faults = 0;
            std::set<std::string> ids;
            for (const LandData::Building& house : land.buildings) {
                // The insertion reports false for an id already seen, which adds one fault.
                faults += !ids.insert(house.id).second;
                // Comparing addresses within the one vector tests each pair once and keeps a house
                // from being tested against itself.
                for (const auto& other : land.buildings) faults += &other < &house && Overlap(house.ring, other.ring);
                for (const auto& area : land.lands)
                    faults += area.kind == LandData::kWater && Overlap(house.ring, area.ring);
                for (const auto& road : land.roads)
                    Along(road.line, 8, 3 / house.scale,
                          [&](glm::vec2 p, glm::vec2, float) { faults += Contains(house.ring, p); });
            }
            CAPTURE(place.latitude);
            // Without houses there could be no faults either, so an empty district would pass the
            // next check.
            CHECK(ids.size() > 10);
            CHECK(faults == 0);
        }
}

TEST_CASE("nobody begins in a river or in a house of the town") {
    Tiles tiles([](int, int) { return std::string(); });
    int moved = 0, faults = 0;
    for (const LatLng place : kTowns)
        for (int i = 0; i < 60; ++i) {  // from north to south through three districts
            // The last step, i = 59, lies 413 units across and 3599 down the plane from the town's
            // own point.
            const glm::dvec2 asked = Globe::Unroll(place) + glm::dvec2(7, 61) * double(i);
            const glm::dvec2 point = Globe::Unroll(FirmGround(tiles, Globe::Roll(asked)));
            // The small tolerance lets rounding from rolling and unrolling the point pass as not
            // moved.
            moved += glm::distance(asked, point) > .01;
            // The distance on the plane is multiplied by the scale at that latitude, so one limit
            // of 60 serves all four towns.
            faults += glm::distance(asked, point) * Globe::ScaleAt(asked.y) > 60;
            // Uses the district of the point found, not of the one asked for, as a move may cross
            // a border. The rings are relative to the district's corner, so the point is shifted
            // to match before it is tested.
            const LandData land = Town::Make(glm::floor(point / Town::kSide));
            const glm::vec2 at(point - land.corner);
            // Standing within 3 units of a bridge's line counts as dry, even though the water's
            // ring runs beneath it.
            const bool isOnBridge = std::ranges::any_of(land.roads, [&](const LandData::Road& road) {
                return road.isBridge && glm::distance(NearestOn(road.line, at), at) < 3;
            });
            for (const auto& area : land.lands)
                faults += area.kind == LandData::kWater && Contains(area.ring, at) && !isOnBridge;
            for (const auto& house : land.buildings) faults += Contains(house.ring, at);
        }
    // Shows that some of the points really began on bad ground; otherwise the test would prove
    // little.
    CHECK(moved > 10);
    CHECK(faults == 0);
}

TEST_CASE("streets go on from one district into the next") {
    const glm::ivec2 district = DistrictAt(kTowns[0]);
    const LandData west = Town::Make(district), east = Town::Make(district + glm::ivec2(1, 0));
    std::set<std::string> joined;
    for (const auto& from : west.roads)
        for (const auto& to : east.roads) {
            // Shifts the western end into the eastern district's coordinates. A street ending at
            // (kSide, 40) and one starting at (0, 40) leave a gap of (0, 0).
            const glm::vec2 gap = from.line.back() - glm::vec2(Town::kSide, 0) - to.line.front();
            if (glm::length(gap) < .01f && !from.name.empty() && from.name == to.name) joined.insert(from.name);
        }
    // The set holds names, so a street that joins twice counts once.
    CHECK(joined.size() >= 4);
}

// Players own rooms in these. Whoever makes this test fail takes them away.
TEST_CASE("place ids and sizes never change") {
    Survey survey(base::FetchedFolder() / "tiles");
    const struct {
        LatLng at;
        std::size_t count;
        std::uint32_t sum;
    } cases[] = {{{51.1759, 71.4386}, 715, 865221422}, {kTowns[0], 274, 3558765146}, {kTowns[1], 497, 379401588}};
    for (const auto& known : cases) {
        const std::vector<Property> found = survey.Within(known.at, 500);
        std::uint32_t sum = 0;
        for (const Property& property : found) {
            // Cuts the size down to whole numbers: 12.7 by 8.2 by 3 becomes 12 + 800 + 30000 =
            // 30812, which is then multiplied by the id's seed. The sum wraps round at 32 bits and
            // does not depend on the order in which places are found.
            const glm::uvec3 size(property.size);
            sum += SeedOf(property.placeId) * (size.x + 100 * size.y + 10'000 * size.z);
        }
        CHECK(found.size() == known.count);
        CHECK(sum == known.sum);
    }
}

TEST_CASE("a place is found by its id, whole") {
    Survey survey(base::FetchedFolder() / "tiles");
    const auto cut = survey.Find("w241090064");  // by the edge of a tile
    REQUIRE(cut);
    CHECK(cut->pieces == 2);
    // doctest takes the tolerance relative to the value, so about 2.3 either way is accepted; half
    // a building would fall outside.
    CHECK(cut->size.x == doctest::Approx(76).epsilon(.03));

    // 180 and -180 are the same meridian, so these two searches reach across the date line from
    // either side.
    for (const LatLng place : {kTowns[1], LatLng{0, 180}, LatLng{0, -180}}) {
        const auto houses = survey.Within(place, 300);
        // Takes copies of the westernmost and easternmost house, and needs at least one house to
        // be found.
        const auto [west, east] = std::ranges::minmax(houses, {}, [](auto& one) { return one.position.longitude; });
        // The inner parentheses are needed, since doctest cannot take apart an expression with &&
        // in it.
        CHECK((west.position.longitude >= -180 && east.position.longitude <= 180));
        for (const Property& house : {west, east}) {
            const auto again = survey.Find(house.placeId);
            REQUIRE(again);
            CHECK(again->size == house.size);
            CHECK(again->position.latitude == house.position.latitude);
            CHECK(again->position.longitude == doctest::Approx(house.position.longitude).epsilon(1e-12));
        }
    }

    // Empty, unknown and malformed ids, with negative or huge numbers or a path in them, must give
    // no result instead of an error.
    for (const char* id : {"", "w1", "t1-2-99999", "t-5--7-1", "t99999-3-1", "../t"}) CHECK_FALSE(survey.Find(id));
}

TEST_CASE("every point has an address, and venues have theirs") {
    Survey survey(base::FetchedFolder() / "tiles");
    // The first field is the suburb; where there is none, the city's name takes its place.
    CHECK(survey.AddressAt({51.1759, 71.4386}) == Address{"Astana", "Astana", "Kazakhstan"});  // no suburb is named
    CHECK(survey.AddressAt({51.1615, 71.4505}) == Address{"микрорайон Алатау", "Astana", "Kazakhstan"});
    // The poles and the date line are the outermost points there are, and still need a suburb that
    // is not empty.
    for (const LatLng place : {kTowns[0], LatLng{90, 180}, LatLng{-90, -180}})
        CHECK(survey.AddressAt(place).suburb != "");

    for (const LatLng place : {LatLng{51.1759, 71.4386}, kTowns[0]}) {
        const std::vector<Venue> venues = survey.VenuesWithin(place, 1000);
        const auto shop = std::ranges::find(venues, "convenience", &Venue::usage);
        // Ends the test here if there is no shop, before the iterator is used below.
        REQUIRE(shop != venues.end());
        CHECK(shop->address.city == survey.AddressAt(place).city);
        CHECK(shop->street != "");
    }
}

TEST_CASE("the triangles of a jagged shore with an island cover it once, however it is cut") {
    for (std::uint32_t seed = 0; seed < 40; ++seed) {
        Ring shore;
        for (std::uint32_t i = 0; i < 60; ++i) {
            // Sixty steps of .1047 make one full turn, and the minus sign makes it clockwise. The
            // changing radius gives the shore its teeth.
            const float angle = static_cast<float>(i) * -.1047f;
            shore.push_back(glm::vec2(std::cos(angle), std::sin(angle)) * (30 + 70 * Chance(seed * 60 + i)));
        }
        // The cell's first corner moves from x = -30 at seed 0 to 48 at seed 39. The island begins
        // at -15, so it is first whole, then cut, then left outside.
        const Square cell{{static_cast<float>(seed) * 2 - 30, -60}, {70, 50}};
        const Ring water = CutRing(shore, cell), island = CutRing(RingOf({{-15, -15}, {15, 15}}), cell);
        const std::vector<glm::vec2> points = TrianglesOf({water, island});
        float area = 0;
        // Each three points are a triangle. Those wound the wrong way count as nothing and leave
        // the sum too small, while overlapping ones make it too large.
        for (std::size_t i = 0; i < points.size(); i += 3)
            area += std::max(0.f, -SignedArea({&points[i], &points[i] + 3}));
        // Both rings have negative areas here: water of -5000 with a whole island of -900 should
        // give 4100.
        CHECK(area == doctest::Approx(SignedArea(island) - SignedArea(water)).epsilon(1e-3));
    }
}

// Arcs are stored as a first point and then steps: [350,90] with the translation is longitude 170,
// latitude 0. The arc index -2 means arc 1 backwards, the lake from 175 to 178 degrees east and 10
// to 20 north. The third arc runs all round at latitude -70 and closes over the pole.
TEST_CASE("land is filled across the date line and round a pole, but not where there is a lake") {
    // A square from 170 to -170 degrees with a lake, and an outline all round the south.
    const auto outlines = ReadContinents(R"({"type":"Topology","transform":{"scale":[1,1],"translate":[-180,-90]},
        "objects":{"land":{"type":"GeometryCollection","geometries":[
            {"type":"MultiPolygon","arcs":[[[0],[-2]],[[2]]]}]}},
        "arcs":[[[350,90],[0,30],[-340,0],[0,-30],[340,0]],
                [[355,100],[0,10],[3,0],[0,-10],[-3,0]],
                [[0,20],[120,0],[120,0],[120,0]]]})");
    const std::vector<float> land = LandCover(outlines, 180);
    // One row of 360 cells per degree, from the north down: latitude 5, longitude 175 is 85 * 360
    // + 355 = 30955.
    const auto at = [&](int latitude, int longitude) { return land[(90 - latitude) * 360 + longitude + 180]; };
    CHECK(at(5, 175) == 1);
    CHECK(at(5, -175) == 1);
    CHECK(at(5, 165) == 0);
    CHECK(at(15, 176) == 0);
    // Lies in the wide gap that would be filled if the square were taken the long way round, from
    // -170 to 170.
    CHECK(at(5, 0) == 0);
    CHECK(at(-80, 0) == 1);
    CHECK(at(-60, 0) == 0);
    CHECK_THROWS(ReadContinents("{"));
    // The polygon asks for arc 7 from an empty list, which must throw and not read past the end.
    CHECK_THROWS(ReadContinents(R"({"transform":{"scale":[1,1],"translate":[0,0]},"arcs":[],
        "objects":{"land":{"type":"Polygon","arcs":[[7]]}}})"));
}
