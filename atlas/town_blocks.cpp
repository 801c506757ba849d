// What stands between the streets of the town. Every number in here fixes place ids or sizes: a change moves the houses
// from under their owners.
#include <cmath>

#include "atlas/town_plan.h"

namespace atlas {

namespace {

using glm::vec2;

constexpr float kVerge = 12;  // metres from the middle of a street to where one may build

struct Business {
    const char *usage, *name;
};
constexpr Business kBusinesses[] = {{"convenience", "Corner Shop"}, {"atm", "Cash Point"},    {"cafe", "Coffee House"},
                                    {"clothes", "Boutique"},        {"bank", "Savings Bank"}, {"restaurant", "Kitchen"},
                                    {"hospital", "Clinic"},         {"bar", "Tavern"},        {"hotel", "Hotel"}};

Ring Oval(vec2 middle, vec2 half, int corners) {
    Ring ring;
    for (int i = 0; i < corners; ++i) {
        const float angle = (static_cast<float>(i) + .5f) * 6.2831853f / static_cast<float>(corners);
        ring.push_back(middle + half * vec2(std::cos(angle), std::sin(angle)));
    }
    return ring;
}

Ring Box(vec2 middle, vec2 half) { return Block(middle, {1, 0}, half); }

Ring WithCutCorners(vec2 half, float cut) {
    const float x = half.x, y = half.y;
    return {{cut - x, -y}, {x - cut, -y}, {x, cut - y},  {x, y - cut},
            {x - cut, y},  {cut - x, y},  {-x, y - cut}, {-x, cut - y}};
}

class BlockBuilder {
public:
    BlockBuilder(TownPlan& plan, glm::ivec2 block)
        : plan_(plan),
          block_(block),
          streets_{{plan.StreetAt(0, block.x), plan.StreetAt(1, block.y)},
                   {plan.StreetAt(0, block.x + 1), plan.StreetAt(1, block.y + 1)}},
          lot_(streets_.Grown(-kVerge)),
          half_((lot_.high - lot_.low) / 2.f),
          seed_(SeedAt(plan.district * 64 + block, 9)) {}

    void Build() {
        const float taste = Draw(0, 1), density = plan_.DensityAt(lot_.Middle());
        if (plan_.IsAtRiver(lot_, 12)) return AddRiverside();
        if (taste < .08f) return AddPark();
        if (taste < .11f) return AddSchool();
        if (taste < .14f) return AddMarket();
        if (taste < .17f) return AddSquare();
        if (density > .68f) return AddTowers(density);
        if (density > .42f) return AddFlats(density);
        AddCottages();
    }

private:
    // Never two draws in one expression: compilers choose their order.
    float Draw(float low, float high) { return glm::mix(low, high, Chance(seed_ += 0x9e3779b9u)); }

    // The land bends under a house, but its walls stay square to each other.
    LandData::Building& AddHouse(vec2 middle, Ring shape, int levels, const char* usage) {
        const vec2 at = plan_.Bent(middle);
        const vec2 east = plan_.Bent(middle + vec2(8, 0)) - at, south = plan_.Bent(middle + vec2(0, 8)) - at;
        const vec2 along = glm::normalize(east + Left(south));
        for (vec2& p : shape) p = at + (along * p.x - Left(along) * p.y) / plan_.scale;
        LandData::Building& house = plan_.land.AddBuilding(std::move(shape), plan_.scale);
        house.id = "t" + std::to_string(plan_.district.x) + '-' + std::to_string(plan_.district.y) + '-' +
                   std::to_string(plan_.land.buildings.size());
        house.levels = levels;
        house.usage = usage;
        Address(house, middle);
        return house;
    }

    // By the nearest street; odd numbers on one side of it, even ones on the other.
    void Address(LandData::Building& house, vec2 middle) const {
        const vec2 gap = glm::min(middle - streets_.low, streets_.high - middle);
        const int axis = gap.x < gap.y ? 0 : 1, side = middle[axis] > streets_.Middle()[axis] ? 1 : 0;
        house.street = plan_.StreetName(axis, block_[axis] + side);
        house.number = std::to_string(static_cast<int>(middle[1 - axis] / 16) * 2 + 1 + side);
    }

    void MaybeOpenBusiness(LandData::Building& house) {
        if (Draw(0, 1) > .12f) return;
        const Business& business = Pick(kBusinesses, ++seed_);
        house.usage = business.usage;
        house.name = house.street.substr(0, house.street.find(' ') + 1) + business.name;
    }

    LandData::Land& AddLand(Ring ring, LandData::LandKind kind) {
        return plan_.land.AddLand(plan_.Bent(std::move(ring)), kind);
    }
    void AddPath(Ring line) { plan_.land.AddRoad(plan_.Bent(std::move(line))).usage = "footway"; }
    void AddSpot(LandData::SpotKind kind, vec2 at) { plan_.land.spots.push_back({kind, plan_.Bent(at)}); }
    std::string Named(const char* what) const { return Town::NameOf(plan_.district) + ' ' + what; }

    // Calls use(middle, half size) for houses of about `length` all around the block. Corners belong to the rows in
    // the north and the south.
    template <class Use> void Around(float length, float depth, float gap, float setback, Use use) {
        for (const int axis : {0, 1}) {
            const float reach = half_[axis] - (axis == 0 ? 0 : setback + depth + gap);
            const int count = static_cast<int>((2 * reach + gap) / (length + gap) + .35f);
            const float step = (2 * reach + gap) / static_cast<float>(std::max(count, 1));
            for (const float side : {-1.f, 1.f})
                for (int i = 0; i < count; ++i) {
                    vec2 at, half;
                    at[axis] = step * (static_cast<float>(i) + .5f) - reach - gap / 2;
                    at[1 - axis] = side * (half_[1 - axis] - setback - depth / 2);
                    half[axis] = (step - gap) / 2;
                    half[1 - axis] = depth / 2;
                    use(lot_.Middle() + at, half);
                }
        }
    }

    void AddCottages() {
        Around(12, 11, 12, 4, [&](vec2 middle, vec2 half) {
            if (Draw(0, 1) < .08f) return;
            half.x *= Draw(.75f, 1);
            half.y *= Draw(.75f, 1);
            AddHouse(middle, Box({}, half), Draw(0, 1) < .4f ? 1 : 2, "house");
        });
        AddLand(Oval(lot_.Middle(), half_ * .35f, 8), Draw(0, 1) < .5f ? LandData::kWood : LandData::kGrass);
    }

    void AddFlats(float density) {
        const float levels = 3 + (density - .42f) * 20, length = Draw(22, 40);
        Around(length, 13, 8, 1, [&](vec2 middle, vec2 half) {
            const auto own = static_cast<int>(levels + Draw(0, 2.5f));
            MaybeOpenBusiness(AddHouse(middle, Box({}, half), own, "apartments"));
        });
    }

    void AddTowers(float density) {
        for (const vec2 corner : {vec2(-1, -1), vec2(1, -1), vec2(-1, 1), vec2(1, 1)}) {
            const vec2 middle = lot_.Middle() + corner * half_ * .56f;
            vec2 half = glm::min(half_ * .36f, vec2(17));
            half.x *= Draw(.7f, 1);
            half.y *= Draw(.7f, 1);
            const float taste = Draw(0, 1);
            const auto levels = static_cast<int>(Draw(7, 13 + (density - .68f) * 70));
            Ring shape = taste < .5f    ? Box({}, half)
                         : taste < .85f ? WithCutCorners(half, 4)
                                        : Oval({}, half * 1.1f, 12);
            MaybeOpenBusiness(AddHouse(middle, std::move(shape), levels, taste < .5f ? "apartments" : "office"));
        }
        AddLand(Oval(lot_.Middle(), vec2(8), 12), LandData::kPlaza);
        AddSpot(LandData::kFountain, lot_.Middle());
    }

    void AddPark() {
        const vec2 middle = lot_.Middle();
        AddLand(Box(middle, half_ + 4.f), LandData::kPark).name = Named("Park");
        Ring round = Oval(middle, half_ * .62f, 16);
        AddPath({round[2], streets_.high});
        AddPath({round[6], {streets_.low.x, streets_.high.y}});
        AddPath({round[10], streets_.low});
        AddPath({round[14], {streets_.high.x, streets_.low.y}});
        round.push_back(round.front());
        AddPath(std::move(round));
        if (Draw(0, 1) < .6f) AddLand(Oval(middle, half_ * vec2(.45f, .36f), 18), LandData::kWater);
        else AddLand(Box(middle, {11, 8}), LandData::kPlayground);
    }

    void AddRiverside() { AddLand(Box(lot_.Middle(), half_ + kVerge), LandData::kPark).name = "Riverside Park"; }

    void AddSchool() {
        const vec2 middle = lot_.Middle();
        AddHouse(middle - vec2(0, half_.y - 10), Box({}, {half_.x * .7f, 8}), 3, "school").name = Named("School");
        const Ring pitch = Box(middle + vec2(0, half_.y * .32f), half_ * vec2(.72f, .48f));
        AddLand(pitch, LandData::kPitch).usage = "soccer";
    }

    void AddMarket() {
        const vec2 middle = lot_.Middle(), half = half_ * vec2(.72f, .38f), aside(0, half_.y * .52f);
        AddHouse(middle - aside, Box({}, half), 2, "supermarket").name = Named("Market");
        AddLand(Box(middle + aside, half), LandData::kParking);
    }

    void AddSquare() {
        const vec2 middle = lot_.Middle();
        AddLand(Box(middle, half_ * .86f), LandData::kPlaza).name = Named("Square");
        AddHouse(middle - vec2(0, half_.y * .5f), WithCutCorners({16, 11}, 3), 4, "museum").name = Named("Museum");
        AddSpot(LandData::kMonument, middle + vec2(0, half_.y * .1f));
        for (const float side : {-.45f, .45f}) AddSpot(LandData::kFountain, middle + half_ * vec2(side, .5f));
    }

    TownPlan& plan_;
    const glm::ivec2 block_;
    const Square streets_, lot_;
    const vec2 half_;  // of the lot
    std::uint32_t seed_;
};

}  // namespace

void FillBlock(TownPlan& plan, glm::ivec2 block) { BlockBuilder(plan, block).Build(); }

}  // namespace atlas
