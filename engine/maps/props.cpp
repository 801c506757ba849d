#include "engine/maps/props.h"

#include "engine/maps/site.h"
#include "engine/scene3d/props.h"

namespace engine {

namespace {

struct Kind {
    std::vector<Model::Level> levels;
    bool castsShadow = true;
};

Kind Tree(TreeKind kind) {
    return {{{MakeTree(kind, 3), 64},
             {MakeTree(kind, 2), 112},
             {MakeTree(kind, 1), 230},
             {MakeTree(kind, 0), GroundMesh::Crowd::kTreeReach}}};
}

Kind Car(Vec3 paint, CarKind kind = CarKind::kSaloon) {
    return {{{MakeCar(paint, kind), 190}, {MakeCar(paint, kind, true), GroundMesh::Crowd::kCarReach}}};
}

const Kind& KindOf(Prop prop) {
    // Never goes: workers may still read it while the program ends.
    static const auto& kinds = *new std::array<Kind, static_cast<std::size_t>(Prop::kCount)>{{
        Tree(TreeKind::kRound),
        Tree(TreeKind::kBroad),
        Tree(TreeKind::kSlim),
        Tree(TreeKind::kBirch),
        Tree(TreeKind::kBlossom),
        {{{MakeTree(TreeKind::kFir, 1), GroundMesh::Crowd::kTreeReach}}},
        Tree(TreeKind::kPine),
        {{{MakeBush(2), 50}, {MakeBush(1), 130}, {MakeBush(0), 320}}},
        {{{MakeFlowers(Rgb(0xf789a8)), 170}}, false},
        {{{MakeFlowers(Rgb(0xffd23e)), 170}}, false},
        {{{MakeFlowers(Rgb(0xffffff)), 170}}, false},
        {{{MakeHedge(), 260}}},
        {{{MakeFence(), 230}}},
        {{{MakeRailing(), 380}}},
        {{{MakeBench(), 200}}},
        {{{MakeBin(), 150}}, false},
        {{{MakeBusStop(), 330}}},
        {{{MakeSignals(), 260}}, false},
        {{{MakeKiosk(Rgb(0xeb6b4a)), 330}}},
        {{{MakeParasol(Rgb(0xf0685c)), 260}}},
        {{{MakeParasol(Rgb(0x4f9df0)), 260}}},
        {{{MakeFountain(), 420}}},
        {{{MakeMonument(), 500}}},
        {{{MakeSlide(), 260}}},
        {{{MakeSwing(), 260}}},
        {{{MakeSandpit(), 240}}},
        {{{MakeCarousel(), 240}}},
        {{{MakeGoal(), 260}}},
        {{{MakeHoop(), 260}}},
        Car(Rgb(0xf4f6f9)),
        Car(Rgb(0x4f8fdc), CarKind::kHatchback),
        Car(Rgb(0xe2574c), CarKind::kHatchback),
        Car(Rgb(0xb9c3cf)),
        Car(Rgb(0x58b08a)),
        Car(Rgb(0xffc94d), CarKind::kVan),
        {{{MakeBoat(Rgb(0xffffff)), 420}}},
    }};
    return kinds[static_cast<std::size_t>(prop)];
}

}  // namespace

void Props::Add(Prop prop, glm::vec2 at, glm::vec2 front, float size, Vec3 tint) {
    if (!square_.Contains(at)) return;
    Mat4 place = glm::translate(Mat4(1), {at.x, 0, at.y});
    place = glm::scale(glm::rotate(place, std::atan2(front.x, front.y), {0, 1, 0}), Vec3(size));
    all_[static_cast<std::size_t>(prop)].emplace_back(place, tint);
}

void Props::AddTree(Prop prop, glm::vec2 at, float size) {
    const std::uint32_t seed = SeedAt(at);
    const float turn = Chance(seed + 7) * 6.28f;
    const Vec3 tint = glm::mix(Vec3(.84f, .98f, .94f), Vec3(1.16f, 1.05f, .78f), Chance(seed + 2));
    Add(prop, at, {std::sin(turn), std::cos(turn)}, size, prop == Prop::kBlossomTree ? Vec3(.5f) : tint / 2.f);
}

void Props::AddCar(glm::vec2 at, glm::vec2 front) {
    constexpr Prop kCars[] = {Prop::kWhiteCar, Prop::kBlueCar,   Prop::kRedCar,    Prop::kSilverCar, Prop::kWhiteCar,
                              Prop::kGreenCar, Prop::kYellowVan, Prop::kSilverCar, Prop::kWhiteCar};
    const std::uint32_t seed = SeedAt(at) + 11;
    Add(kCars[static_cast<int>(Chance(seed) * 8.99f)], at, Chance(seed + 1) < .5f ? front : -front);
}

void Props::AddRow(Prop prop, glm::vec2 from, glm::vec2 to, float length, float size) {
    const float whole = glm::distance(from, to);
    const int count = static_cast<int>(whole / (length * size));
    const glm::vec2 along = (to - from) / std::max(whole, .01f);
    for (int i = 0; i < count; ++i)
        Add(prop, glm::mix(from, to, (static_cast<float>(i) + .5f) / static_cast<float>(count)), -Left(along), size);
}

std::vector<GroundMesh::Crowd> Props::Finish() {
    std::vector<GroundMesh::Crowd> crowds;
    for (std::size_t i = 0; i < all_.size(); ++i)
        if (!all_[i].empty()) {
            const Kind& kind = KindOf(static_cast<Prop>(i));
            all_[i].shrink_to_fit();  // of each square of the city
            crowds.push_back({kind.levels, std::move(all_[i]), kind.castsShadow});
        }
    return crowds;
}

}  // namespace engine
