/*
 * Decides from a building's map tags and ground area what it should look like and how many floors
 * to give it when that has to be guessed. LookOf asks for towers first, then for places of
 * worship, and otherwise settles on a plain house. GuessFloorsByKind takes the guess by area and
 * lowers it to what the look and the kind allow. Both depend on the order in which the values of
 * Look are declared, since they compare them with >= and max.
 */
#include "atlas/building_tags.h"

#include <algorithm>

namespace atlas {

namespace {

using Building = LandData::Building;
using Kinds = std::initializer_list<std::string_view>;

// Kinds may come from the shop, amenity and leisure tags too, not just from building, which is why
// supermarket and fuel are here.
constexpr Kinds kOfOneFloor = {
    "barn",        "boat",    "grandstand",  "houseboat",    "ship",        "boathouse",      "bungalow",
    "cabin",       "canopy",  "carport",     "conservatory", "cowshed",     "farm_auxiliary", "fuel",
    "garage",      "garages", "greenhouse",  "hangar",       "hut",         "industrial",     "kiosk",
    "riding_hall", "roof",    "service",     "shed",         "slurry_tank", "stable",         "static_caravan",
    "storage",     "sty",     "supermarket", "toilets",      "warehouse"};
constexpr Kinds kOfTwoFloors = {"detached",     "farm",    "farmhouse", "fire_station",       "house",
                                "kindergarten", "retail",  "school",    "semidetached_house", "sports_centre",
                                "sports_hall",  "stadium", "terrace",   "train_station",      "villa"};

// Compares whole words, and the order of a list does not matter. An empty tag matches nothing, as
// no list holds an empty word.
bool IsOneOf(std::string_view kind, Kinds kinds) { return std::ranges::count(kinds, kind) > 0; }

// What it was built as, or else what is in it.
std::string_view KindOf(const Tags& tags) {
    const std::string_view built = tags("building");
    // Only these general words send the search on: yes with shop=supermarket becomes supermarket,
    // but retail with the same shop stays retail.
    if (!IsOneOf(built, {"yes", "public", "commercial", "civic"})) return built;
    for (const char* key : {"shop", "amenity", "leisure"})
        if (const std::string_view kind = tags(key); !kind.empty()) return kind;
    return built;
}

// A chapel among flats is none.
bool IsForWorship(const Tags& tags) {
    const std::string_view built = tags("building");
    return IsOneOf(built, {"cathedral", "chapel", "church", "mosque", "pagoda", "religious", "shrine", "synagogue",
                           "temple"}) ||
           (tags("amenity") == "place_of_worship" && IsOneOf(built, {"yes", "public", "civic"}));
}

// The order decides when tags disagree: a church whose religion is muslim gets a mosque's look. A
// temple counts as such by its name only if no religion is given.
Building::Look WorshipLookOf(const Tags& tags) {
    const std::string_view built = tags("building"), religion = tags("religion");
    if (built == "mosque" || religion == "muslim") return Building::kMosque;
    if (built == "synagogue" || religion == "jewish") return Building::kSynagogue;
    if (IsOneOf(built, {"pagoda", "shrine"}) || IsOneOf(religion, {"buddhist", "hindu", "jain", "shinto", "taoist"}))
        return Building::kTemple;
    if (built == "temple" && religion.empty()) return Building::kTemple;
    // Matches the end of the word, so greek_orthodox and russian_orthodox count as well as
    // orthodox.
    return tags("denomination").ends_with("orthodox") ? Building::kOrthodox : Building::kChurch;
}

// A word that is not known, or an empty one, gives kHouse, which LookOf reads as no tower.
Building::Look TowerLookOf(std::string_view kind) {
    if (kind == "minaret") return Building::kMinaret;
    if (kind == "lighthouse") return Building::kLighthouse;
    if (IsOneOf(kind, {"chimney", "cooling_tower"})) return Building::kChimney;
    if (IsOneOf(kind, {"gasometer", "silo", "storage_tank"})) return Building::kTank;
    return IsOneOf(kind, {"bell_tower", "campanile", "clock_tower", "communications_tower", "tower",
                          "transformer_tower", "water_tower", "windmill"})
               ? Building::kTower
               : Building::kHouse;
}

}  // namespace

bool IsOpenRoof(const Tags& tags) { return IsOneOf(tags("building"), {"canopy", "roof"}); }

Building::Look LookOf(const Tags& tags, float area) {
    constexpr float kWidestTower = 400;  // square metres; some call a block of flats a tower, too
    constexpr float kThinnest = 70;      // for flats, even where land is dear
    constexpr int kMostFloors = 9;
    Building::Look tower = Building::kHouse;  // the most that any of them says
    for (const char* key : {"tower:type", "man_made", "building"}) tower = std::max(tower, TowerLookOf(tags(key)));
    const bool isSlender = area < kWidestTower && tags("building:levels").empty();
    // Looks from kChimney upward hold at any size. The others need less than 400 square metres and
    // no floor count, so a tower of 900 goes on to the tests below.
    if (tower >= Building::kChimney || (tower != Building::kHouse && isSlender)) return tower;
    // A tall, thin building without a house number, such as 50 square metres with 12 levels, is
    // drawn as a minaret. atoi gives 0 for a missing or unreadable count, which never passes 9.
    if (area < kThinnest && tags("addr:housenumber").empty() &&
        std::atoi(std::string(tags("building:levels")).c_str()) > kMostFloors)
        return Building::kMinaret;
    return IsForWorship(tags) ? WorshipLookOf(tags) : Building::kHouse;
}

// The guess does not simply grow with the area: 80 gives 1 floor, 100 gives 2, 500 gives 5, but
// 5000 gives 3. The tags are not used; the parameters match those of GuessFloorsByKind.
int GuessFloorsByArea(const Tags&, float area) { return area > 3000 ? 3 : area > 300 ? 5 : area > 90 ? 2 : 1; }

int GuessFloorsByKind(const Tags& tags, float area) {
    const Building::Look look = LookOf(tags, area);
    const std::string_view kind = KindOf(tags);
    // Towers and the kinds of one floor are tested first, so they win over the limit of two, which
    // also covers places of worship.
    const int most = look >= Building::kTower || IsOneOf(kind, kOfOneFloor)    ? 1
                     : look != Building::kHouse || IsOneOf(kind, kOfTwoFloors) ? 2
                                                                               : 5;
    // The kind can only lower the guess: a detached house of 500 square metres gets min(5, 2) = 2,
    // and one of 80 stays at 1.
    return std::min(GuessFloorsByArea(tags, area), most);
}

}  // namespace atlas
