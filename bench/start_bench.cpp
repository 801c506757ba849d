// From nothing to the first picture, in real time.
#include <benchmark/benchmark.h>

#include <cstdlib>

#include "base/folders.h"
#include "base/testing/temp_folder.h"

namespace {

void Play(benchmark::State& state, const std::string& options) {
    const TempFolder folder;
    const std::string command =
        "cd '" + folder.path.string() + "' && '" + (base::ProgramFolder() / "play").string() + "' " + options;
    for (auto _ : state)
        if (std::system((command + " >/dev/null").c_str()) != 0) return state.SkipWithError("the game failed");
}

// Aim: under 0.5 s. A process of its own, with its server; writing the picture's file counts too.
void StartToFirstPicture(benchmark::State& state) { Play(state, "--picture first.png --after 0"); }
BENCHMARK(StartToFirstPicture)->UseRealTime()->Iterations(5)->Unit(benchmark::kMillisecond);

void Reference_StartAndPrintTheHelp(benchmark::State& state) { Play(state, "--help"); }
BENCHMARK(Reference_StartAndPrintTheHelp)->UseRealTime()->Iterations(5)->Unit(benchmark::kMillisecond);

}  // namespace
