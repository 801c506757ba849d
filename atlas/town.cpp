#include "atlas/town.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <numbers>

#include "atlas/town_plan.h"

namespace atlas {

namespace {

constexpr int kDistricts = static_cast<int>(Globe::kEquator / Town::kSide + .5);  // around the globe
using glm::vec2;

constexpr float kBlock = 118;   // metres from street to street, about
constexpr double kBend = .035;  // of a district's side
constexpr int kBends = 3;       // points of a street for each block

constexpr const char* kStreets[] = {"Alder",  "Anchor",  "Apple",   "Baker",  "Beacon", "Birch",  "Bramble", "Candle",
                                    "Cedar",  "Chapel",  "Cherry",  "Clover", "Copper", "Dove",   "Elm",     "Fern",
                                    "Ferry",  "Foundry", "Garden",  "Hazel",  "Heron",  "Holly",  "Juniper", "Lantern",
                                    "Lark",   "Linden",  "Maple",   "Market", "Meadow", "Mill",   "Orchard", "Otter",
                                    "Pepper", "Plum",    "Poppy",   "Potter", "Quarry", "Robin",  "Saffron", "Station",
                                    "Swan",   "Tailor",  "Thistle", "Violet", "Walnut", "Weaver", "Willow"};
constexpr const char* kNameStarts[] = {"Amber", "Ash",  "Bright", "Clear", "Elder", "Fair",   "Glen",  "Hart",
                                       "Kings", "Long", "Marl",   "Oak",   "Rose",  "Silver", "Stone", "Wren"};
constexpr const char* kDistrictEnds[] = {"field", "gate", "hill", "side", "wood", "mead", "cross", "green"};
constexpr const char* kCityEnds[] = {"bury", "ford", "haven", "minster", "port", "wick"};

double Wave(double turns) { return std::sin(2 * std::numbers::pi * turns); }

// Between -1 and 1; `at` and `length` in districts.
double Hills(glm::dvec2 at, double length) {
    const glm::dvec2 p = at / length, share = glm::smoothstep(0., 1., p - glm::floor(p));
    const glm::ivec2 corner(glm::floor(p));
    const auto height = [&](int x, int y) { return Chance(SeedAt(corner + glm::ivec2(x, y), 1)) * 2. - 1; };
    return glm::mix(glm::mix(height(0, 0), height(1, 0), share.x), glm::mix(height(0, 1), height(1, 1), share.x),
                    share.y);
}

// One block's length of the street `index`, from crossing `from` to the next.
void AddStreet(TownPlan& plan, int axis, int index, int from) {
    vec2 start, end;
    start[axis] = end[axis] = plan.StreetAt(axis, index);
    start[1 - axis] = plan.StreetAt(1 - axis, from);
    end[1 - axis] = plan.StreetAt(1 - axis, from + 1);
    const bool isAtRiver = plan.IsAtRiver({start, end}, axis == 0 ? 0.f : 14.f);
    if (isAtRiver && (axis == 1 || index % 3 != 0)) return;
    Ring line;
    for (int i = 0; i <= kBends; ++i) line.push_back(glm::mix(start, end, static_cast<float>(i) / kBends));
    LandData::Road& road = plan.land.AddRoad(plan.Bent(std::move(line)));
    road.rank = index == 0 ? LandData::kAvenue : LandData::kStreet;
    road.usage = index == 0 ? "primary" : "residential";
    road.name = plan.StreetName(axis, index);
    road.isBridge = isAtRiver;
    if (index > 0 || isAtRiver) return;
    if (from % 2 == 0) plan.land.spots.push_back({LandData::kSignals, plan.Bent(start + 6.f)});
    if (from % 3 == 1) plan.land.spots.push_back({LandData::kBusStop, plan.Bent((start + end) / 2.f + 6.f)});
}

// Its ends lie under the bridges of the avenues.
void AddRiver(TownPlan& plan) {
    constexpr int kPoints = 32;
    Ring north, south;
    for (int i = 0; i <= kPoints; ++i) {
        const float x = plan.side * static_cast<float>(i) / kPoints;
        north.emplace_back(x, plan.RiverAt(x) - TownPlan::kRiverWidth / 2);
        south.emplace_back(x, plan.RiverAt(x) + TownPlan::kRiverWidth / 2);
    }
    for (const auto& [bank, aside] : {std::pair(north, -9.f), std::pair(south, 9.f)}) {
        Ring path = bank;
        for (vec2& p : path) p.y += aside;
        plan.land.AddRoad(plan.Bent(std::move(path))).usage = "footway";
    }
    north.insert(north.end(), south.rbegin(), south.rend());
    plan.land.AddLand(plan.Bent(std::move(north)), LandData::kWater).name =
        std::string("River ") + Pick(kNameStarts, SeedAt({0, plan.district.y}, 2));
}

}  // namespace

TownPlan::TownPlan(glm::ivec2 place)
    : district(place),
      scale(static_cast<float>(Globe::ScaleAt((place.y + .5) * Town::kSide))),
      side(static_cast<float>(Town::kSide) * scale),
      blocks(std::max(1, static_cast<int>(side / kBlock))) {}

// A street goes on straight through the districts, so only its own axis may decide where it lies.
float TownPlan::StreetAt(int axis, int index) const {
    const float shift = index % blocks == 0 ? 0 : (Chance(SeedAt({district[axis], index}, 3 + axis)) - .5f) * .24f;
    return side * (static_cast<float>(index) + shift) / static_cast<float>(blocks);
}

std::string TownPlan::StreetName(int axis, int index) const {
    const auto number = static_cast<std::uint32_t>(district[axis] * blocks + index);
    const std::string name = kStreets[(number * 11 + axis * 23) % std::size(kStreets)];
    return name + (index % blocks == 0 ? " Avenue" : axis == 0 ? " Street" : " Road");
}

float TownPlan::RiverAt(float x) const {
    return side * static_cast<float>(.5 + .08 * Wave((district.x + double{x / side}) / 1.3 + district.y * .37));
}

bool TownPlan::IsAtRiver(const Square& area, float margin) const {
    if (!HasRiver()) return false;
    const float reach = kRiverWidth / 2 + margin;
    const auto [north, south] = std::minmax({RiverAt(area.low.x), RiverAt(area.Middle().x), RiverAt(area.high.x)});
    return area.low.y < south + reach && area.high.y > north - reach;
}

float TownPlan::DensityAt(vec2 point) const {
    const glm::dvec2 at = glm::dvec2(district) + glm::dvec2(point / side);
    return static_cast<float>(.5 + .22 * Hills(at, 1.4) + .34 * Hills(at, .4));
}

vec2 TownPlan::Bent(vec2 point) const {
    const glm::dvec2 inside(point / side), at = glm::dvec2(district) + inside;
    const glm::dvec2 bend(Wave(at.y / 1.7 + .2 * Wave(at.x / 3.1)), Wave(at.x / 1.9 + .2 * Wave(at.y / 2.7)));
    return (inside + bend * kBend) * Town::kSide;
}

Ring TownPlan::Bent(Ring ring) const {
    for (vec2& p : ring) p = Bent(p);
    return ring;
}

LandData Town::Make(glm::ivec2 district) {
    TownPlan plan(OnGlobe(district));
    for (int index = 0; index < plan.blocks; ++index)
        for (int from = 0; from < plan.blocks; ++from) {
            for (const int axis : {0, 1}) AddStreet(plan, axis, index, from);
            FillBlock(plan, {index, from});
        }
    if (plan.HasRiver()) AddRiver(plan);
    plan.land.corner = glm::dvec2(district) * kSide;
    return std::move(plan.land);
}

glm::ivec2 Town::OnGlobe(glm::ivec2 district) {
    return {(district.x % kDistricts + kDistricts) % kDistricts, district.y};
}

std::optional<glm::ivec2> Town::DistrictOf(const std::string& placeId) {
    glm::ivec2 district;
    if (std::sscanf(placeId.c_str(), "t%5d-%5d-", &district.x, &district.y) != 2) return {};
    const bool isOnGlobe = std::min(district.x, district.y) >= 0 && std::max(district.x, district.y) < kDistricts;
    return isOnGlobe ? std::optional(district) : std::nullopt;
}

std::string Town::NameOf(glm::ivec2 district) {
    return std::string(Pick(kNameStarts, SeedAt(district, 5))) + Pick(kDistrictEnds, SeedAt(district, 6));
}

std::string Town::CityOf(glm::ivec2 district) {
    return std::string(Pick(kNameStarts, SeedAt(district / 16, 7))) + Pick(kCityEnds, SeedAt(district / 16, 8));
}

}  // namespace atlas
