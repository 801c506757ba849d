// For measuring the running game on its map. Times are milliseconds.
#pragma once

#include <algorithm>
#include <ctime>
#include <fstream>

#include "client/app/script/scripted_player.h"
#include "client/map/main_scene_controller.h"
#include "client/map/map_scene.h"
#include "engine/painter.h"

namespace client {

inline double Milliseconds(clockid_t clock) {
    timespec time{};
    clock_gettime(clock, &time);
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}
inline double Now() { return Milliseconds(CLOCK_MONOTONIC); }

// Resident: "VmRSS" now, "VmHWM" at most so far.
inline double Megabytes(const std::string& name) {
    std::ifstream status("/proc/self/status");
    for (std::string line; std::getline(status, line);)
        if (line.starts_with(name)) return std::stod(line.substr(line.find(':') + 1)) / 1024;
    return 0;
}

// `share` of the times are no longer than the answer.
inline double Quantile(std::vector<double> times, double share) {
    std::ranges::sort(times);
    return times.at(static_cast<std::size_t>(static_cast<double>(times.size() - 1) * share));
}

inline MainScene& TheScene() { return *MainSceneController::instance->GetObject().Find<MainScene>(); }
inline engine::Map& City() { return *TheScene().mapController->mapService; }

// Steps the game and keeps how long each frame took.
struct Frames {
    Game& game;
    std::vector<double> wall, cpu;  // cpu: the main thread's own work, which other programs hardly change
    std::vector<double> allCpu;     // that of all threads; without a graphics chip it has the pixels, too

    // Without `seconds`, the game's clock keeps up with the real one.
    void Step(std::optional<double> seconds = {}, engine::Input input = {}) {
        const double start = Now(), work = Milliseconds(CLOCK_THREAD_CPUTIME_ID);
        const double allWork = Milliseconds(CLOCK_PROCESS_CPUTIME_ID);
        game.Step(seconds.value_or(wall.empty() ? ScriptedPlayer::kFrame : (start - lastStart) / 1000), input);
        if (game.painter && game.painter->drawsFrames) glFinish();
        wall.push_back(Now() - start);
        cpu.push_back(Milliseconds(CLOCK_THREAD_CPUTIME_ID) - work);
        allCpu.push_back(Milliseconds(CLOCK_PROCESS_CPUTIME_ID) - allWork);
        lastStart = start;
    }
    template <class Condition> void Until(Condition condition) {
        constexpr double kPatience = 120'000;
        for (const double end = Now() + kPatience; !condition(); Step())
            if (Now() > end) throw PlayFailure("the game does not go on");
    }

    double lastStart = 0;
};

}  // namespace client
