// Plays scripts with every third frame drawn, and tells which frames were long, in which lines, and what memory they
// took.
//     script_speed SCRIPT.play ... [options of ./play]
// Other programs hardly change the CPU time of the main thread, which counts here; the rest draws beside it.
// To see what a frame was long with, run it under `perf record -k CLOCK_MONOTONIC` and look at the times it gives.
#include <iomanip>
#include <iostream>

#include "bench/map_frames.h"
#include "client/app/run.h"
#include "client/app/script/script.h"

using namespace client;

namespace {

constexpr double kLong = 30;  // milliseconds

void Play(const std::string& file, const std::vector<std::string>& arguments) {
    const Script script = Script::FromFile(file);
    std::vector<std::string> options{"--script", file, "--fast"};
    options.insert(options.end(), arguments.begin(), arguments.end());
    ScriptedPlayer player(OptionsOf(script, options), true);
    std::cout << file << ":\n" << std::fixed;
    int frames = 0;
    player.measure = [&](const auto& step) {
        player.GetGame().painter->drawsFrames = frames++ % 3 == 0;
        const double work = Milliseconds(CLOCK_THREAD_CPUTIME_ID), all = Milliseconds(CLOCK_PROCESS_CPUTIME_ID);
        const double begin = Now();
        step();
        glFinish();
        const double took = Milliseconds(CLOCK_THREAD_CPUTIME_ID) - work;
        if (took <= kLong) return;
        std::cout << std::setprecision(0) << "    " << took << " ms, with all threads "
                  << Milliseconds(CLOCK_PROCESS_CPUTIME_ID) - all << std::setprecision(3) << ", from " << begin / 1e3
                  << " to " << Now() / 1e3 << " s: " << player.line << std::endl;
    };
    player.Frame();
    script.Play(player);
    std::cout << std::setprecision(0) << "    " << frames << " frames, " << Megabytes("VmRSS") << " MB, at most "
              << Megabytes("VmHWM") << " MB" << std::endl;
}

}  // namespace

int main(int count, char** words) try {
    std::vector<std::string> arguments(words + 1, words + count), scripts;
    while (!arguments.empty() && arguments.front().ends_with(".play")) {
        scripts.push_back(arguments.front());
        arguments.erase(arguments.begin());
    }
    for (const std::string& script : scripts) try {
            Play(script, arguments);
        } catch (const PlayFailure& failure) {
            std::cout << failure.what() << std::endl;
        }
} catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
}
