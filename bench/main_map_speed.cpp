// Measures the whole game on its map at 720 x 1280, practice server and interface included, and prints name=value
// lines.
//     map_speed [start|frames|panels|moves ...] [LAT,LNG] [options of ./play]
// Without --data the server begins with an empty store. From `frames` on the streets are full (life_around.h).
#include <iostream>
#include <set>

#include "bench/life_around.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/open_panel.h"
#include "client/map/player/player_manager.h"
#include "client/map/player/position_controller.h"
#include "engine/busy.h"
#include "engine/picture_whole.h"

using namespace client;
using namespace engine;

namespace {

// The meaning goes on an indented line of its own, which leaves name=value alone on its line. The
// output is flushed each time, so finished measurements are seen even if a later one fails.
void Print(const std::string& name, double value, const char* meaning) {
    std::cout << name << '=' << value << "\n    " << meaning << std::endl;
}

// Of the CPU times the tenth that is least: other programs on the machine only add to them.
void Print(const std::string& name, const Frames& frames, const char* meaning) {
    constexpr double kAim = 16;
    std::cout << name << '=' << Quantile(frames.wall, .5) << "\n    " << meaning << "; worst "
              << Quantile(frames.wall, 1) << ", "
              << std::ranges::count_if(frames.wall, [](double t) { return t > kAim; }) << " of " << frames.wall.size()
              << " over " << kAim << ", main thread's work " << Quantile(frames.cpu, .1) << ", worst "
              << Quantile(frames.cpu, 1) << ", all threads' " << Quantile(frames.allCpu, .1) << std::endl;
}

// Goes through the start stage by stage. All times but the last count from the same `start`, so
// they add up: `shown_ms` contains `first_ms`, which contains `scene_ms`. It has to run first, as
// the other measurements need the scene that is there afterwards.
void MeasureStart(Game& game, double start) {
    Frames loading{game}, descent{game};
    loading.Until([] {
        AlertController::Instance().DismissAllAlerts();  // what a new player is told about the location
        return MainSceneController::instance.Exists();
    });
    Print("scene_ms", Now() - start, "from the start until the player is logged in");
    // The order of the tests matters: the camera may not exist yet and is asked only once it does.
    loading.Until([&] { return game.camera && game.camera->IsEnabled() && City().IsComplete() && IsPictureWhole(); });
    Print("first_ms", Now() - start,
          "until the map is complete, bound to its places and drawn behind the loading panel");
    loading.Until([] { return TheScene().flyin->IsFlying(); });
    Print("shown_ms", Now() - start, "until the loading panel has gone");
    // A tap takes two frames, one for the finger going down and one for its going up, both at the
    // same place.
    for (const auto phase : {Touch::Phase::Began, Touch::Phase::Ended})
        loading.Step({}, {.touches = {{0, phase, 360, 600}}});
    loading.Until([] { return TheScene().touches->isPassing; });
    Print("tappable_ms", Now() - start, "until taps count, for a player who cuts the descent short with a touch");

    // The touch has cut the descent short, so it is set back to the top and flown again, this time
    // whole and into frames of its own.
    TheScene().flyin->WaitAt(*CameraGroupManager::Instance()->UpperAnchor);
    TheScene().flyin->FlyIn();
    descent.Until([] { return !TheScene().flyin->IsShown(); });
    Print("descent_frame_ms", descent, "a frame of the descent");
}

// Of several turns the quickest look at each view, since other programs only ever add to it; and of those the slowest.
double SlowestView(const std::vector<double>& times, std::size_t views) {
    // Time i belongs to view i % views. With 2 views and the times 5, 9, 7, 6 the quickest are 5
    // and 6, so the result is 6. There must be at least as many times as views.
    double slowest = 0;
    for (std::size_t view = 0; view < views; ++view) {
        double quickest = times[view];
        for (std::size_t i = view; i < times.size(); i += views) quickest = std::min(quickest, times[i]);
        slowest = std::max(slowest, quickest);
    }
    return slowest;
}

// Measures six settings of hour and distance, and then the same turn undrawn. The settings build
// on each other: the wheel moves the camera from where the last one left it, so `near_ms` with 0
// notches is as close as `near_night_ms` before it. Changing their order changes what they
// measure.
void MeasureFrames(Game& game, LifeAround& life) {
    constexpr int kFrames = 120, kTurns = 3;
    Frames still{game}, logic{game};
    // 120 steps of 3 degrees are one full circle, so each turn ends where it began and frame i of
    // every turn has the same view. SlowestView depends on that.
    const auto turn = [&](Frames& frames) {
        for (int i = 0; i < kFrames; ++i) {
            TheScene().orbit->cameraHolder->rotation *= glm::angleAxis(glm::two_pi<float>() / kFrames, Vec3(0, 1, 0));
            life.Step();
            frames.Step(ScriptedPlayer::kFrame);
        }
    };
    const auto measure = [&](const std::string& name, float hour, float notches, const char* meaning) {
        Frames settling{game}, turning{game};
        // Hours become a part of the day: 14 is .583.
        TheScene().mapController->SunAndMoonController->StopAnimatingAt(hour / 24);
        // The camera gets to its new distance undrawn, which saves time. The frames of `settling`
        // are never printed.
        game.painter->drawsFrames = false;
        settling.Step(ScriptedPlayer::kFrame, {.wheel = notches, .wheelX = 360, .wheelY = 600});
        for (int i = 0; i < kFrames; ++i) settling.Step(ScriptedPlayer::kFrame);
        game.painter->drawsFrames = true;
        game.painter->renderer.Settle(*game.camera);
        settling.Step(ScriptedPlayer::kFrame);  // catches up with what was not drawn
        // Once is enough, and here the camera has just come to rest in its first setting.
        if (name == "frame_ms") {
            for (int i = 0; i < kFrames; ++i) still.Step();
            Print("still_ms", still, "the same view again and again");
        }
        for (int i = 0; i < kTurns; ++i) turn(turning);
        Print(name, turning, meaning);
        // Three turns of 120 frames give 360 times, of which numbers 0, 120 and 240 are the same
        // view.
        Print(name + "_slowest_view", SlowestView(turning.wall, kFrames), "the longest of all those views");
    };
    measure("frame_ms", 14, 0, "while the camera goes round");
    measure("night_ms", 0, 0, "the same at night");
    measure("near_night_ms", 0, 30, "as close as it gets");
    measure("near_ms", 14, 0, "the same by day");
    measure("far_ms", 14, -60, "from as far as it gets");
    measure("far_night_ms", 0, 0, "the same at night");
    game.painter->drawsFrames = false;
    turn(logic);
    // Must be on again, since the panels and moves measured after this are drawn.
    game.painter->drawsFrames = true;
    Print("logic_ms", logic, "without drawing");
}

// Compares a plain list that hides the city with the profile. The list is made of templates
// defined here, so it stays the same when the game's own panels change.
void MeasurePanels(Game& game) {
    constexpr int kOpening = 60, kFrames = 120;
    std::string rows;
    for (int row = 0; row < 5; ++row)
        rows += R"(<Row look="card" height="118" padding="card" gap="medium" align="middle">
            <Image picture="🏠" width="72" height="72"/><Label style="heading" grow="1">12 Harbour Street</Label>
            <Button kind="go" width="96" height="36">Collect</Button></Row>)";
    game.templates.Register<MenuPanel>("PlainPanel");
    game.templates.Define("CoveringList", R"(<PlainPanel><Animator motion="menu"/><Object look="background"/>
        <Column padding="listEdge listEdge 86 listEdge" gap="medium">)" +
                                              rows + R"(</Column>
        <Object look="head" left="0" right="0" top="-60" height="134"/></PlainPanel>)");
    Frames opening{game};  // and closing, of both
    // Opens a panel, measures it open and closes it. `open` is new for each call and returned,
    // while `opening` is shared and gathers the coming and going of both.
    const auto measure = [&](const std::string& name) {
        Frames open{game};
        MenuPanel* panel = OpenPanel(name);
        // At least 60 frames, and more for as long as anything is still being loaded, so that this
        // does not slip into the frames of the open panel.
        for (int i = 0; i < kOpening || Busy::IsAnybody(); ++i) opening.Step(ScriptedPlayer::kFrame);
        for (int i = 0; i < kFrames; ++i) open.Step(ScriptedPlayer::kFrame);
        panel->CloseMenu();
        // Lets the panel go before the next one opens.
        for (int i = 0; i < kOpening; ++i) opening.Step(ScriptedPlayer::kFrame);
        return open;
    };
    Print("covered_ms", measure("CoveringList"), "a frame of a list that covers the city");
    Print("profile_ms", measure("ProfileMenuPanel"), "a frame of the profile, with its live figure");
    // Comes last because both calls of `measure` have to fill `opening` first.
    Print("opening_ms", opening, "a frame while they come for the first time, and while they go");
}

// Measures two ways of getting on: five jumps, where the player is put at the goal at once, and
// one glide, where only the location changes and the figure follows by itself.
void MeasureMoves(Game& game) {
    Frames jumps{game}, glide{game};
    std::vector<double> moves;
    // Moves the reported location by `way` from where the camera is and returns the goal, so each
    // call goes on from the last place.
    const auto report = [&](Vec3 way) {
        const LatLng goal = City().ToLatLng(TheScene().cameraRig->position + way);
        game.location.PutAt(goal.latitude, goal.longitude);
        return goal;
    };
    // Each way is 500 m long, and the third longest of the five times is the median.
    for (const Vec3 way : {Vec3(0, 0, -500), Vec3(-500, 0, 0), Vec3(0, 0, -500), Vec3(500, 0, 0), Vec3(500, 0, 0)}) {
        const double start = Now();
        // The location is reported first, as an argument, and then the player is put to the same
        // goal, so the two agree and no glide follows.
        PlayerManager::Instance()->positionController->PutPlayerTo(report(way));
        for (int i = 0; i < 2; ++i) jumps.Step();  // only then has the camera followed, and the map been asked
        jumps.Until([] { return City().IsComplete(); });
        moves.push_back(Now() - start);
        const double rested = Now() + 1500;  // for the region's answer and the shadows, whose frames count, too
        jumps.Until([&] { return Now() > rested; });
    }
    Print("move_ms", Quantile(moves, .5), "500 m on at once, until the map is complete again");
    Print("move_frame_ms", jumps, "a frame meanwhile and after");

    // No PutPlayerTo here, which makes the figure glide.
    const LatLng goal = report({0, 0, 500});
    // Both must hold: the figure within 1 m of the goal, and the map complete around it.
    glide.Until(
        [&] { return glm::distance(TheScene().player->position, City().ToScene(goal)) < 1 && City().IsComplete(); });
    Print("glide_frame_ms", glide, "a frame while the figure glides 500 m to a new fix");
}

}  // namespace

int main(int count, char** words) try {
    // Taken before anything else, so that reading the options and making the game count as part of
    // the start.
    const double start = Now();
    std::vector<std::string> arguments(words + 1, words + count);
    std::set<std::string> wanted;
    // Leading words that begin with a letter name the parts; a position begins with a digit or a
    // minus sign and ends the loop.
    while (!arguments.empty() && std::isalpha(arguments.front().front())) {
        wanted.insert(arguments.front());
        arguments.erase(arguments.begin());
    }
    // What is left in front without "--" is the position and gets its option name. A southern one
    // such as -33.9,151.2 has only one minus sign and is recognized too.
    if (!arguments.empty() && !arguments.front().starts_with("--")) arguments.insert(arguments.begin(), "--position");
    // No words means all parts. The start is measured in any case, as the rest needs it, so
    // "start" alone just leaves out the others.
    const auto isWanted = [&](const char* part) { return wanted.empty() || wanted.contains(part); };
    ScriptedPlayer player(ReadOptions(arguments), true);
    Game& game = player.GetGame();
    game.world.logError = [](const std::string& message) { std::cerr << message << '\n'; };
    game.painter->drawsFrames = true;
    MeasureStart(game, start);
    player.Wait(3);  // the position is followed from then on
    // Fills the streets as it is made, so it needs the scene and the player's position.
    LifeAround life;
    Frames filling{game};
    for (int i = 0; i < 60; ++i) {
        life.Step();
        filling.Step();
    }
    Print("filling_ms", filling, "a frame while all that fills the streets appears at once");
    if (isWanted("frames")) MeasureFrames(game, life);
    if (isWanted("panels")) MeasurePanels(game);
    if (isWanted("moves")) MeasureMoves(game);
    // A peak over the whole run, so it depends on which parts were wanted.
    Print("peak_mb", Megabytes("VmHWM"), "resident, without the server");
} catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
}
