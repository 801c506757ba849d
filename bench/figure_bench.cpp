// What people cost, drawn, each beside the same frame without them. Counters are milliseconds.
#include <benchmark/benchmark.h>

#include "bench/map_frames.h"
#include "client/figure/cosmetic_character_controller.h"
#include "client/figure/poses.h"
#include "client/frame/rules.h"
#include "client/frame/widgets/live_view.h"
#include "client/net/sample_data.h"
#include "design/designs.h"
#include "engine/render/display.h"

using namespace client;
using namespace engine;

namespace {

// The design is dereferenced without a test, so the rules must hold this id.
void GiveBeard(CosmeticCharacterController& person) {
    person.ChangeSubTypeCosmeticStyle(game::SubCosmeticType::BeardStyle,
                                      *Rules().GetDesigns().cosmetics.FindById("beardstyle_full"));
}

// The upper half of the screen shows a figure, as in the editor.
struct FittingRoom {
    // Members are made in this order and destroyed in reverse, so the display is there before the
    // painter and outlasts it, and the game outlasts the painter and the frames that refer to it.
    std::unique_ptr<Display> display = Display::InMemory();
    Game game{{}};
    Painter painter{game, 720, 1280};
    Frames frames{game};
    // Points into the tree of `game`, which owns it.
    Studio* studio;

    FittingRoom() {
        UseSampleData();
        game.templates.Define("Room", R"(<Object><LiveView top="0" height="340"/></Object>)");
        studio = &game.templates.Create("Room", game.screen.Root())->FindInTree<LiveView>().front()->GetStudio();
    }
    // Steps frames until everything worn is there and returns the time that took. The frames it
    // steps are recorded in `frames` as well, which is why callers clear them or, in
    // TryingEverythingOn, read their worst.
    double Dressing(const CosmeticCharacterController& person) {
        const double start = Now();
        frames.Until([&] { return person.IsDressed(); });
        return Now() - start;
    }
};

// 0: nobody; 1: the whole figure is turned; 2: the jaw of a face that fills the view is dragged, with the
// beard that is built anew with it.
void FrameOfFittingRoom(benchmark::State& state) {
    FittingRoom room;
    auto& person = CosmeticCharacterController::AddModel(*room.studio->subject, "person");
    person.InitCharacter(game::GenderType::Male, nullptr, false);
    // Put on before Dressing, so that the wait covers the beard too.
    GiveBeard(person);
    room.Dressing(person);
    // Even for 0 the figure is made and dressed first and only then hidden, so the three cases
    // differ in what is shown and not in what was loaded.
    person.GetObject().SetActive(state.range(0) > 0);
    if (state.range(0) == 2) room.studio->Frame(models::kFace, .85f);
    // Drops the frames of dressing, which would otherwise count in the medians.
    room.frames.wall.clear();
    room.frames.cpu.clear();
    float turn = 0;
    // The clock of the whole process adds up all its threads, so `all_cores` also holds work that
    // the main thread hands to others.
    const double work = Milliseconds(CLOCK_PROCESS_CPUTIME_ID);
    for (auto _ : state) {
        turn += .03f;
        // At .03 radians a frame the 150 frames turn the figure by 4.5 radians, about 258 degrees.
        if (state.range(0) == 1) room.studio->subject->rotation = glm::angleAxis(turn, Vec3(0, 1, 0));
        // The sine is moved into 0 to 1. The value changes with each frame, so that the head has
        // to be shaped anew every time.
        if (state.range(0) == 2) person.CombineSingleBlendShape(.5f + .5f * std::sin(turn), 18, 19);
        room.frames.Step();
    }
    state.counters["all_cores"] =
        (Milliseconds(CLOCK_PROCESS_CPUTIME_ID) - work) / static_cast<double>(state.iterations());
    state.counters["frame_median"] = Quantile(room.frames.wall, .5);
    state.counters["cpu_median"] = Quantile(room.frames.cpu, .5);
    state.counters["triangles"] = static_cast<double>(room.painter.renderer.LastCounts().triangles);
}
// Runs the cases 0, 1 and 2, each in a fitting room of its own.
BENCHMARK(FrameOfFittingRoom)->DenseRange(0, 2)->Iterations(150)->Unit(benchmark::kMillisecond);

// Parts are kept, so this holds only for its first run in a program.
void TryingEverythingOn(benchmark::State& state) {
    FittingRoom room;
    auto& person = CosmeticCharacterController::AddModel(*room.studio->subject, "person");
    person.InitCharacter(game::GenderType::Male, nullptr, false);
    room.Dressing(person);
    room.frames.Step();
    // Only frames from here on count for `frame_worst`: those that Dressing steps while a new
    // piece is on its way.
    room.frames.wall.clear();
    std::vector<double> waits;
    for (auto _ : state)
        for (const auto& design : Rules().GetDesigns().cosmetics.FindAll(
                 [](const auto& each) { return each.cosmeticType != game::CosmeticType::Makeup; })) {
            // One design after the other, each awaited before the next, so a wait belongs to a
            // single piece. Makeup is left out by the filter above.
            person.ChangeCosmeticStyle(*design);
            waits.push_back(room.Dressing(person));
        }
    // Quantile .5 is the median and 1 the longest.
    state.counters["worn_median"] = Quantile(waits, .5);
    state.counters["worn_worst"] = Quantile(waits, 1);
    state.counters["frame_worst"] = Quantile(room.frames.wall, 1);
}
BENCHMARK(TryingEverythingOn)->Iterations(1)->Unit(benchmark::kMillisecond);

// Twenty looks, all in sight. Frames with and without them take turns, so that both meet the same load.
void TwentyPeopleOnTheMap(benchmark::State& state) {
    ScriptedPlayer player({.isFast = true}, true);
    player.Do("arrive on the map");
    player.WaitUntil("the city", [] { return City().IsComplete(); });
    Object& crowd = TheScene().rootGroup->AddChild("crowd");
    // From the camera towards the player, with the height taken out, so that the crowd stands in
    // the picture and on the ground. The camera must not be straight above the player, or there
    // would be no length left to normalize.
    const Vec3 ahead = glm::normalize((TheScene().player->position - TheScene().mainCamera->Eye()) * Vec3(1, 0, 1));
    for (std::uint32_t i = 0; i < 20; ++i) {
        auto& person = CosmeticCharacterController::AddModel(crowd, "person");
        person.InitCharacter(i % 2 ? game::GenderType::Female : game::GenderType::Male, nullptr, true);
        for (int type = 1; type <= 4; ++type) {
            // Each of the types 1 to 4 needs at least one design, since the index is taken modulo
            // their number. With 3 designs, persons 0, 3 and 6 wear the same one.
            const auto designs = game::ZVCosmeticDesign::FindByType(Rules(), game::CosmeticType(type));
            person.ChangeCosmeticStyle(*designs[i % designs.size()]);
        }
        if (i % 4 == 0) GiveBeard(person);
        // Seeds 20 to 39 here and 0 to 19 for the places below, so that face and place do not go
        // together.
        person.CombineSingleBlendShape(Chance(i + 20), 18, 19);  // a head of its own
        person.GetObject().scale = TheScene().brain->selectedCharacter->scale;
        // Person i stands 15 i ahead of the player, the last one at 285, and up to 25 to either
        // side.
        person.GetObject().position = TheScene().player->position + ahead * (15.f * static_cast<float>(i)) +
                                      glm::cross(ahead, Vec3(0, 1, 0)) * (Chance(i) - .5f) * 50.f;
    }
    // These seconds pass before the two sets of frames begin, so what happens in them is not
    // counted.
    player.Wait(4);
    player.GetGame().painter->drawsFrames = true;
    Frames with{player.GetGame()}, without{player.GetGame()};
    std::size_t triangles[2] = {};
    for (auto _ : state)
        for (const bool isShown : {false, true}) {
            // Each iteration steps one frame without the crowd and then one with it: 120 of each
            // in the end.
            crowd.SetActive(isShown);
            (isShown ? with : without).Step(ScriptedPlayer::kFrame);
            // The bool is the index: 0 without the crowd, 1 with it. Each step overwrites the
            // count, so the last pair is what gets reported.
            triangles[isShown] = player.GetGame().painter->renderer.LastCounts().triangles;
        }
    state.counters["without"] = Quantile(without.wall, .5);
    // A difference of two medians, not the median of the differences, so one slow frame on either
    // side hardly moves it.
    state.counters["added"] = Quantile(with.wall, .5) - Quantile(without.wall, .5);
    state.counters["cpu_added"] = Quantile(with.cpu, .5) - Quantile(without.cpu, .5);
    state.counters["triangles_added"] = static_cast<double>(triangles[1] - triangles[0]);
}
BENCHMARK(TwentyPeopleOnTheMap)->Iterations(120)->Unit(benchmark::kMillisecond);

}  // namespace
