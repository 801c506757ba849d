// Plays a day of game time, drawn, and prints what memory the game holds after each hour. It must not grow after the
// first.
//     day_memory [HOURS] [options of ./play]
// Each hour has a jump across the city, a ride, the big panels, and trips to the board and the globe; the rest of it
// passes quickly and undrawn.
#include <malloc.h>

#include <iostream>

#include "base/repeatable_run.h"
#include "bench/map_frames.h"
#include "client/app/script/script.h"
#include "client/app/script/steady_line.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/map/scene_transitions.h"
#include "engine/busy.h"

using namespace client;

namespace {

constexpr double kHour = 3600;  // seconds
constexpr int kInterval = 10;   // every tenth frame is drawn

constexpr const char* kRide = R"(
wait for 5 vehicles within 60
tap a taxi
wait for taxiControlPanel
wait 20
tap endFareButton
wait for not taxiControlPanel)";

constexpr const char* kPanels[] = {
    "tap profileButton\nwait 2\ntap researchTab\nwait 1\ntap closeProfile",
    "tap rentButton\nwait 2\ntap collectionTab\nwait 2\ntap closePortfolio",
    "tap marketButton\nwait for buyButton\nswipe scroller down\nwait 2\ntap closeMarket",
    "tap leaderboardButton\nwait for openProfile\ntap openProfile\nwait 2\npress Escape\nwait 1\ntap closeLeaderboard",
    "tap conglomerateButton\nwait 2\npress Escape",
    "tap chatBar\nwait 2\ntap closeChat",
    "tap topUpGems\nwait 2\npress Escape",
};

class Day {
public:
    explicit Day(const PlayOptions& options) : player_(options, true) {
        player_.measure = [&](const auto& step) {
            player_.GetGame().painter->drawsFrames = ++frames_ % interval_ == 0;
            step();
            glFinish();
        };
        Do("arrive on the map\nattend to what comes up from now on");
        start_ = player_.GetGame().location.LastFix();
    }

    void PassHour(int number) {
        const double end = GameTime() + kHour;
        const float angle = static_cast<float>(number) * 2.4f;
        Do(kRide);  // the traffic of an hour has come by; after a jump it would still be elsewhere
        StandAt(start_.latitude + .02 * std::cos(angle), start_.longitude + .03 * std::sin(angle));
        for (const char* panel : kPanels) Do(std::string(panel) + "\nwait for the map");
        for (const bool toGlobe : {false, true}) Travel(toGlobe);
        StandAt(start_.latitude, start_.longitude);  // so that all hours end with the same city
        while (GameTime() < end) Skip(1);
        interval_ = 1;
        Do("wait 2");
        AwaitOthers();  // an answer that is being read takes 30 MB
        interval_ = kInterval;
    }

private:
    void StandAt(double latitude, double longitude) {
        Do("stand at " + std::to_string(latitude) + ',' + std::to_string(longitude) + "\nwait 5\nwait for the map");
    }
    double GameTime() { return player_.GetGame().world.GetFrame().now; }

    // What a day's chance prevents is told, and the day goes on.
    void Do(const std::string& lines) {
        try {
            player_.Do(lines);
        } catch (const PlayFailure& failure) {
            std::cout << failure.what() << std::endl;
            player_.Press("Escape");
        }
    }

    void Travel(bool toGlobe) {
        SceneTransitions& transitions = *MainSceneController::instance->transitions;
        toGlobe ? transitions.FlyToEarth() : transitions.GotoBoardGameScene();
        player_.Wait(15);
        AlertController::Instance().HideAllAlerts();
        player_.Wait(1);  // or its "Ok" would still be seen, and be gone when it is to be tapped
        player_.GetGame().scenes.Load("MainScene");
        interval_ = 1;  // the first picture of a scene lets go of what only the last one needed
        player_.Wait(.1);
        interval_ = kInterval;
        Do("arrive on the map");
    }

    void Skip(double seconds) {
        player_.GetGame().painter->drawsFrames = false;
        player_.Line()->Carry(seconds);
        base::RepeatableRun::Current()->Pass(seconds);
        player_.GetGame().Step(seconds, {});
        AwaitOthers();
    }

    static void AwaitOthers() {
        while (engine::Busy::IsAnybody()) std::this_thread::yield();
    }

    ScriptedPlayer player_;
    engine::Fix start_;
    int frames_ = 0, interval_ = kInterval;
};

}  // namespace

int main(int count, char** words) try {
    std::vector<std::string> arguments(words + 1, words + count);
    int hours = 24;
    if (!arguments.empty() && std::isdigit(arguments.front().front())) {
        hours = std::stoi(arguments.front());
        arguments.erase(arguments.begin());
    }
    PlayOptions options = ReadOptions(arguments);
    options.isFast = true;
    options.seed = 1;
    if (options.player.empty()) options.player = PlayerFile("globetrotter");
    Day day(options);
    for (int hour = 1; hour <= hours; ++hour) {
        day.PassHour(hour);
        std::cout << "after hour " << hour << ": " << Megabytes("VmRSS") << " MB, at most " << Megabytes("VmHWM")
                  << " MB; in use on the heap "
                  << static_cast<double>(mallinfo2().uordblks + mallinfo2().hblkhd) / (1 << 20) << std::endl;
    }
} catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
}
